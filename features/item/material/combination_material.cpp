#include "features/item/material/combination_material.h"

#include "data/string_manager.h"
#include "data/tables.h"
#include "features/item/requests.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/get_item_popup.h"
#include "ui/navi_popup_manager.h"

namespace {
const WindowClass<NGUICombinationMaterial> known{"NGUICombinationMaterial"};

constexpr int grades = 4;
constexpr std::uint32_t firstIron = 50001, firstInk = 50011;

const CItemData* materialOf(int slot) {
    return tables().GetItemData((slot < grades ? firstIron : firstInk) + slot % grades);
}

// The highest grade is only available together with skill books.
int gradesOpen() {
    return CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::SkillBook) ? grades : grades - 1;
}
}

void NGUICombinationMaterial::Init() {
    closeOn(at("TopBar/Btn_Close"));
    for (int i = 0; i < m_Slot.size(); ++i) {
        m_Slot[i].onClick(unlessAnimating([this, i] { SlotPush(i); }));
        m_Slot[i].show(i % grades < gradesOpen());
    }
    grid->arrange();
    at("Synthesis/Button")->onClick(unlessAnimating([this] { CombinationButton(); }));
}

void NGUICombinationMaterial::Open() {
    m_MatEffect->show(false);
    ReFresh();
}

void NGUICombinationMaterial::LanguageSetting() {
    for (int i = 0; i < m_Slot.size(); ++i) {
        if (const auto* kind = materialOf(i)) m_Slot[i].m_SlotName->text(kind->Name.localized());
        m_Slot[i].m_SlotInfo->text(GetString(i < grades ? 96215 : 96216));  // what the material is for
    }
}

void NGUICombinationMaterial::ReFresh() {
    chosen = nullptr;
    ClearInfo();
    CombinationInit();
}

void NGUICombinationMaterial::CombinationInit() {
    for (int i = 0; i < m_Slot.size(); ++i)
        if (const auto* kind = materialOf(i)) {
            m_Slot[i].card.set(*kind);
            m_Slot[i].card.amount->text(ownItems().GetStoneItemCount(kind->Code));
        }
}

void NGUICombinationMaterial::ClearInfo() {
    m_Material.setEmpty("place_stone");
    m_Result.setEmpty("place_stone");
    showReady(*at("Synthesis/Button"), false);
    m_MaterialText->text("");
    m_ResultText->text("");
    m_NeedGold.set(Price::gold, 0);
    mark(-1);
}

void NGUICombinationMaterial::mark(int slot) {
    for (int i = 0; i < m_Slot.size(); ++i) m_Slot[i].m_SlotSelectCover->show(i == slot);
}

void NGUICombinationMaterial::SetRefresh(bool State) {
    if (!State && chosen) m_NeedGold.set(Price::gold, chosen->UpGradeGold, affordable(chosen->UpGradeGold));
}

void NGUICombinationMaterial::SlotPush(int slot) {
    mark(-1);
    if (slot % grades + 1 >= gradesOpen() || !materialOf(slot) || !materialOf(slot + 1))
        return void(notice(1065, 1084));  // there is no higher grade
    chosen = materialOf(slot);
    m_Material.set(*chosen);
    m_Result.set(*materialOf(slot + 1));
    m_MaterialText->text(ownItems().GetStoneItemCount(chosen->Code) < chosen->UpGradeValue ? "[FF0000]" : "",
                         chosen->UpGradeValue);
    m_ResultText->text(1);
    mark(slot);
    showReady(*at("Synthesis/Button"), ownItems().GetStoneItemCount(chosen->Code) >= chosen->UpGradeValue);
    SetRefresh(false);
}

void NGUICombinationMaterial::CombinationButton() {
    using enum Common::eNaviWinType;
    if (!chosen)
        notice(1065, 1074);  // choose one first
    else if (ownItems().GetStoneItemCount(chosen->Code) < chosen->UpGradeValue)
        navi().NaviPopupOpen(chosen->Code >= firstInk ? eSoldierGrow : eItemGrow);
    else if (!affordable(chosen->UpGradeGold))
        navi().PopupOpen(Common::eNaviPopUpType::Glod);
    else
        SendCombinationMat(chosen->Code);
}

void NGUICombinationMaterial::CombinationCompleteAck(std::int32_t itemcode) {
    effect.play(*MemWin, EffectPlay(itemcode));
}

Routine NGUICombinationMaterial::EffectPlay(std::int32_t made) {
    m_Material.setEmpty();
    m_MaterialText->text("");
    co_await playToEnd(*m_MatEffect);
    m_MatEffect->show(false);
    ReFresh();
    CNGUIGetItemPopup::show(CNGUIGetItemPopup::Material, made);
    effect.end();
}
