#include "features/item/inventory/equip_popup_obj.h"

#include "app/sound_manager.h"
#include "data/unequip_cost.h"
#include "features/item/growth/craft_skill_book.h"
#include "features/item/growth/item_upgrade.h"
#include "features/item/inventory/sell_each_popup.h"
#include "features/item/inventory_mngr.h"
#include "features/item/requests.h"
#include "features/market/market.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"

namespace {
constexpr int equipSound = 6008, highestPromotable = 5;
constexpr int unequipOffset = 10;  // added to the slot's number in a request to take an item off

int equipPartOf(const CItem& item) { return static_cast<int>(item.BaseItem->Type) + 1; }

// The item of the same type that the selected soldier wears; null: none.
ItemPtr wornItemOfSameType(const CItem& item) {
    for (auto& worn : inventory().selectedSoldierItems())
        if (worn && worn->BaseItem && worn->BaseItem->Type == item.BaseItem->Type) return worn;
    return nullptr;
}

void closeItemPopups() {
    inventory().PopupClose(CEquipPopupObj::worn);
    inventory().PopupClose(CEquipPopupObj::picked);
}
}

void CEquipPopupObj::Init(Object& win, int i) {
    MemPopupIndex = i;
    put(win.child(fmt::format("InvenEquip/ItemPopups/EquipPopup_{}", i)));
    at("Button")->onClick([i] { inventory().PopupClose(i); });
    if (i == compact) return;

    // MemItemData is empty once the item has been taken off; taps are ignored then.
    const auto bind = [this](const char* button, void (CEquipPopupObj::*operation)()) {
        at(button)->onClick([this, operation] {
            if (MemItemData) (this->*operation)();
        });
    };
    bind("Btn_Upgrade", &CEquipPopupObj::UpgradeBtn);
    bind("Btn_Equip", &CEquipPopupObj::EquipBtn);
    if (i != picked) return;
    bind("Btn_Sale", &CEquipPopupObj::SaleEquipBtn);
    bind("Btn_Bazzo", &CEquipPopupObj::BazzoDepositBtn);
    at("Btn_Bazzo")->show(server().m_bazzoCheckFlag == 1);
}

void CEquipPopupObj::Open(ItemPtr data) {
    if (!data || !data->BaseItem) return;
    MemItemData = std::move(data);
    show();

    const auto& item = *MemItemData;
    const auto& kind = *item.BaseItem;
    MemEquipImg.set(item);
    MemNameText->text(kind.Name.localized());
    options.show(kind.IsEquip());
    MemSkillInfo->text(kind.IsSkillBook() ? COtherConverter::GetPasSkillInfo(kind.StatValue3) : "");
    if (kind.IsEquip()) {
        options.set(item);
        std::string difference;
        options.comparison->tint(Colour::hex(AddOneOption(item, difference) ? 0xB5FF62 : 0xFF0000));
        options.comparison->text(difference);
    }
    if (MemPopupIndex == compact) return;
    const bool complete = kind.IsSkillBook() || (kind.LimitEnchant > 0 && item.Level >= kind.LimitEnchant);
    MemRankText->text(GetString(kind.Grade > 6 ? 144 : 143));     // rare, common
    MemUpgradeText->showText(complete ? 150 : 145);               // promote, strengthen
    MemTxtBtnEquip->showText(MemPopupIndex == worn ? 147 : 146);  // take off, put on
    showReady(*at("Btn_Equip"), MemPopupIndex == worn || kind.LimitEnchant > 0);
}

bool CEquipPopupObj::AddOneOption(const CItem& data, std::string& value) const {
    value.clear();
    const auto wornItem = MemPopupIndex == picked ? wornItemOfSameType(data) : nullptr;
    const int gain = wornItem ? mainStatOf(data) - mainStatOf(*wornItem) : 0;
    if (gain) value = (gain > 0 ? "▲" : "▼") + grouped(std::abs(gain));
    return gain >= 0;
}

// Putting on and taking off

void CEquipPopupObj::EquipBtn() {
    if (MemPopupIndex == worn) return askToUnequip();
    if (MemItemData->BaseItem->IsEquip()) return askToEquip();
    notice(42, 3138);  // books can't be put on
}

void CEquipPopupObj::askToEquip() {
    if (MemItemData->BaseItem->LimitEnchant == 0) return void(notice(42, 2109));  // it is only a material
    if (!wornItemOfSameType(*MemItemData)) return equip();
    question(854, GetString(884), 836, [this] { equip(); });  // the item worn now will be lost
}

void CEquipPopupObj::equip() {
    SendItemEquip(inventory().MemSelectID(), MemItemData->ItemPk, equipPartOf(*MemItemData));
    FModManager::GetInst().PlaySoundUI(equipSound);
    closeItemPopups();
}

void CEquipPopupObj::askToUnequip() {
    if (std::cmp_greater_equal(ownItems().MemItemDataList.size(), ownItems().ItemInvenCount))
        return void(notice(854, 887));  // the bag is full
    question(854, fmt::format("{}{}{}", GetString(3902), grouped(unequipCost(*MemItemData->BaseItem)), GetString(3903)),
             886, [this] { ItemUnEquipOkBtn(); });
}

void CEquipPopupObj::ItemUnEquipOkBtn() {
    FModManager::GetInst().PlaySoundUI(equipSound);
    const auto item = MemItemData;
    if (!item || !(item->BaseItem->IsEquip() || item->IsSkillBook())) return;
    if (player().AurelLight < unequipCost(*item->BaseItem)) return void(notice(3921, 3904));  // not enough Aurel light
    SendItemEquip(item->EquipPk, item->ItemPk, item->EquipPart + unequipOffset);
    closeItemPopups();
    MemItemData.reset();
}

// Selling and upgrading

void CEquipPopupObj::SaleEquipBtn() {
    using Sale = CGUIInvensoldiersell_each_popup;
    Sale::ask(Sale::Items, 0, MemItemData->BaseItem->SellGold, [this] { ItemSaleOkBtn(); });
}

void CEquipPopupObj::ItemSaleOkBtn() {
    SendItmSale(MemItemData->ItemPk);
    inventory().PopupClose(picked);
    CGUIInvensoldiersell_each_popup::dismiss();
}

// Both popups close, since the upgrade window may change or use up the item in either.
void CEquipPopupObj::UpgradeBtn() {
    const auto& kind = *MemItemData->BaseItem;
    if (kind.IsSkillBook()) {
        NGUIItemCraftSkillBook::open(*MemItemData);
        return closeItemPopups();
    }
    auto* growth = windows().find<NGUIItemUpgrade>("NGUIItemUpgrade");
    if (!growth || !kind.IsEquip()) return;
    const bool canGrow = kind.LimitEnchant > 0;
    const bool promotion = canGrow && MemItemData->Level >= kind.LimitEnchant && kind.Grade <= highestPromotable;
    if (promotion)
        growth->SetPromotionItemSelect(MemItemData->ItemPk);
    else if (canGrow)
        growth->SetStrengthenItemSelect(MemItemData->ItemPk);
    // The window's tabs: three types of equipment to strengthen, then promotion.
    windows().OpenWindow("NGUIItemUpgrade", static_cast<eItemUpgradeTab>(promotion ? 3 : static_cast<int>(kind.Type)));
    closeItemPopups();
}

void CEquipPopupObj::BazzoDepositBtn() { Market::offerDeposit(MemItemData); }
