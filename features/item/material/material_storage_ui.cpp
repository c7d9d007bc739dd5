#include "features/item/material/material_storage_ui.h"

#include "data/tables.h"
#include "features/item/requests.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/get_item_popup.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
const WindowClass<CUIMaterialStorageUI> known{"CUIMaterialStorageUI"};

constexpr eMercenaryType MemMerType[] = {eMercenaryType::Balance, eMercenaryType::Dealer, eMercenaryType::Tanker,
                                         eMercenaryType::Supporter};
constexpr int helpTopic = 49;

void draw(ItemCard& card, const CItemData* kind) {
    if (!kind) return card.setEmpty("place_stone");
    card.set(*kind);
    card.icon->cell(kind->IconNumber + 20);  // the number of a material's icon in this window (content/art.txt)
}
}

const CItemData* CUIMaterialStorageUI::material(int place, int gradesAbove) {
    if (place == none) return nullptr;
    return tables().GetMatrialItem(MemMerType[place / grades])[place % grades + gradesAbove];
}

void CUIMaterialStorageUI::Init() {
    for (int place = 0; place < shelves.size() * grades; ++place)
        card(place).onClick([this, place] { SelectMatBtn(place); });
    at("Left_Mix/Button")->onClick([this] { return CombinationButton(); });
    at("Help_Btn")->onClick(opens("CGUIHelp", helpTopic));
    closeOn(at("TopBar/Btn_Close"));
}

void CUIMaterialStorageUI::Open() {
    MemSelectID = none;
    UpdateMaterial();
}

void CUIMaterialStorageUI::UpdateMaterial() {
    for (int place = 0; place < shelves.size() * grades; ++place) {
        const auto* kind = material(place);
        draw(card(place), kind);
        if (!kind) continue;
        card(place).amount->text(ownItems().GetStoneItemCount(kind->Code));
        card(place).dim(ownItems().GetStoneItemCount(kind->Code) == 0 && place != MemSelectID);
    }
    showRecipe();
}

void CUIMaterialStorageUI::SelectMatBtn(int place) {
    const auto* kind = material(place);
    MemSelectID = kind && kind->UpGradeValue >= 1 && material(place, 1) ? place : none;
    UpdateMaterial();
}

void CUIMaterialStorageUI::showRecipe() {
    for (int i = 0; i < MemSelectIcon.size(); ++i) {
        const auto* kind = material(MemSelectID, i);
        draw(MemSelectIcon[i], kind);
        names[i]->text(kind ? kind->Name.localized() : "");
        MemSelIconNum[i]->text("");
    }
    const auto* selected = material(MemSelectID);
    MemGoldTxt.set(Price::gold, selected ? selected->UpGradeGold : 0, !selected || affordable(selected->UpGradeGold));
    showReady(*at("Left_Mix/Button"),
              selected && ownItems().GetStoneItemCount(selected->Code) >= selected->UpGradeValue);
    if (!selected) return;
    card(MemSelectID).chosen->show();
    MemSelIconNum[0]->text(ownItems().GetStoneItemCount(selected->Code) < selected->UpGradeValue ? "[FF3333]" : "",
                           selected->UpGradeValue);
    MemSelIconNum[1]->text(1);
}

Click CUIMaterialStorageUI::CombinationButton() {
    const auto* selected = material(MemSelectID);
    if (!selected)
        notice(1065, 1074);  // choose one first
    else if (!affordable(selected->UpGradeGold))
        navi().PopupOpen(Common::eNaviPopUpType::Glod);
    else if (ownItems().GetStoneItemCount(selected->Code) < selected->UpGradeValue)
        navi().NaviPopupOpen(Common::eNaviWinType::eSoldierGrow);
    else
        SendCombinationMat(selected->Code);
    return Click::Done;
}

void CUIMaterialStorageUI::CompleteMaterial(std::int32_t itemCode) {
    UpdateMaterial();
    CNGUIGetItemPopup::show(CNGUIGetItemPopup::Material, itemCode);
}
