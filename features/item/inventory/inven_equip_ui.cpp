#include "features/item/inventory/inven_equip_ui.h"

#include "engine/tween.h"
#include "features/item/inventory/equip_popup_obj.h"
#include "features/item/inventory/inven_char_scroll_ui.h"
#include "features/item/inventory/slot_purchase.h"
#include "features/item/inventory_mngr.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "ui/position_follow.h"

using enum CEquipPopupObj::Index;

namespace {
const WindowClass<CGUIInvenEquipUI> known{"CGUIInvenEquipUI"};

constexpr int firstBookSlot = 3, cellsPerLine = 4;
constexpr const char* emptySlots[] = {"slot_weapon", "slot_armour", "slot_accessory", "slot_book", "slot_book"};

Common::eEquipTap equipTabOf(int tab) { return tab ? static_cast<Common::eEquipTap>(tab - 1) : Common::eEquipTap::ALL; }
bool isOnTab(int tab, const CItem& item) {
    return !tab || (item.BaseItem && static_cast<int>(item.BaseItem->Type) == tab - 1);
}

// Rewards can overfill the bag, and the surplus items are listed too.
int cells() { return std::max<int>(SlotPurchase::items.cells(cellsPerLine), inventory().MemItemDataList.size()); }
}

void CGUIInvenEquipUI::Init() {
    if (auto* window = findBuiltWindow<INGUIWin>("CGUIInventoryWin"))
        at("InvenEquip")->add<CPositionFollow>().SetFollow(window->at("InvenBG/Char_Pos"));
    MemBtnOnoff->onClick([this] { OpenBtn(); });
    lockButton->onClick([this] { SoldierLockBtn(); });
    for (int slot = 0; slot < MemEquipPart.size(); ++slot) MemEquipPart[slot].onClick([this, slot] { ItemBtn(slot); });
    for (int popup : {worn, picked, compact}) inventory().PopupInit(*MemWin, popup);
    craftButton->onClick(opens("NGUIItemCraftSkillBook"));
    MemEqiupTap.Init({96201, 96202, 96203, 96204, 96205}, [this](int tab) { ChangeTap(tab); });
    MemScrollView.Init(0, [this](CNGUIInvenEquip_Bar& row, int i) {
        const auto& items = inventory().MemItemDataList;
        const auto item = i < std::ssize(items) ? items[i] : nullptr;
        row.SetData(
            item, [this, item, i] { ScrollBtn(item, i); }, i);
    });
}

void CGUIInvenEquipUI::Open() {
    MemOpenWin = false;
    toggleIcon->name("bag_closed");
    bag->show(false);
    for (int popup : {worn, picked, compact}) inventory().PopupClose(popup);
    ChangeTap(0);
    EquipItemUpdate();
    MemBtnOnoff->show(!inventory().MemFriend);
    if (!inventory().MemFriend) OpenBtn();
}

void CGUIInvenEquipUI::HideWindow(bool hidden) {
    if (hidden || !MemOpen) return;
    EquipItemUpdate();
    EquipScrollUpdate();
}

// Worn items

void CGUIInvenEquipUI::EquipItemUpdate() {
    const bool soldierChanged = std::exchange(soldierShown, inventory().MemSelectID()) != inventory().MemSelectID();
    if (soldierChanged) {
        // The open popups refer to the soldier that was selected before.
        inventory().PopupClose(worn);
        if (const auto item = ownItems().GetItem(inventory().MemSelectItem())) inventory().PopupOpen(picked, item);
    }
    lockButton->show(!inventory().MemFriend);
    MemLockImg->name(inventory().MemLockList.contains(soldierShown) ? "soldier_locked" : "soldier_free");
    const auto items = inventory().selectedSoldierItems();
    for (int slot = 0; slot < MemEquipPart.size(); ++slot) {
        auto& card = MemEquipPart[slot];
        items[slot] ? card.set(*items[slot]) : card.setEmpty(emptySlots[slot]);
        const auto key = items[slot] ? items[slot]->ItemPk : 0;
        if (std::exchange(itemsShown[slot], key) != key && key && !soldierChanged) {  // it has just been put on
            card.object().scale(vec3(1.4f));
            tween(card.object()).scale(vec3(1), 0.25f).ease(quadOut);
        }
        SetActiveEquipCover(slot, items[slot] && !inventory().MemFriend && slot == inventory().MemSelectEquipItem());
    }
}

void CGUIInvenEquipUI::SetActiveEquipCover(int num, bool active) { MemEquipPart[num].chosen->show(active); }

void CGUIInvenEquipUI::ItemBtn(int slot) {
    const auto item = inventory().selectedSoldierItems()[slot];
    if (!item) inventory().PopupClose(worn);
    inventory().MemSelectEquipItem(slot);
    if (inventory().MemFriend) {
        if (item) windows().OpenWindow("NGUIItemUpgradePopup", item);
    } else if (slot >= firstBookSlot)
        notice(42, 3138);  // books can't be put on
    else {
        if (!MemOpenWin) slideBag(true);
        ChangeTap(slot + 1);
    }
}

void CGUIInvenEquipUI::SoldierLockBtn() {
    if (inventory().MemLockList.contains(inventory().MemSelectID()))
        inventory().SoldierUnlock(inventory().MemSelectID());
    else
        inventory().SoldierLock(inventory().MemSelectID());
    EquipItemUpdate();
    if (auto* list = findBuiltWindow<CGUIInvenCharScrollUI>("CGUIInvenCharScrollUI")) list->UpdateScroll();
}

// The bag

void CGUIInvenEquipUI::slideBag(bool out) {
    if (inventory().OpenIventory(out)) MemOpenWin = out;
    toggleIcon->name(MemOpenWin ? "bag_open" : "bag_closed");
    if (MemOpenWin) bag->show();
}

void CGUIInvenEquipUI::EndMoveModel() {
    bag->show(MemOpenWin);
    EquipScrollUpdate();
}

void CGUIInvenEquipUI::OpenBtn() {
    slideBag(!MemOpenWin);
    if (!MemOpenWin) inventory().MemSelectEquipItem(-1);
    ChangeTap(0);
}

void CGUIInvenEquipUI::ChangeTap(int tab) {
    MemEqiupTap.choose(tab);
    const bool books = equipTabOf(tab) == Common::eEquipTap::eSkillBook;
    craftButton->show(books);
    unequipHint->show(!books);
    if (const auto item = ownItems().GetItem(inventory().MemSelectItem()); !item || !isOnTab(tab, *item))
        inventory().PopupClose(picked);
    if (const int slot = inventory().MemSelectEquipItem(); slot >= 0)
        if (const auto item = inventory().selectedSoldierItems()[slot]; item && !isOnTab(tab, *item))
            inventory().PopupClose(worn);
    EquipScrollUpdate();
    MemScrollView.show(0);
}

void CGUIInvenEquipUI::EquipScrollUpdate() {
    inventory().SetEquipItemDataList(equipTabOf(MemEqiupTap.chosen()));
    MemScrollView.ReSelectDataSavePos(cells());
    bagCount->text(ownItems().MemItemDataList.size(), " / ", ownItems().ItemInvenCount);
}

void CGUIInvenEquipUI::ScrollBtn(ItemPtr item, int index) {
    if (!item) {
        if (index >= ownItems().ItemInvenCount) SlotPurchase::items.offer();
        return;
    }
    const auto soldierItems = inventory().selectedSoldierItems();
    const auto slot = std::ranges::find_if(
        soldierItems, [&](auto& one) { return one && one->BaseItem && one->BaseItem->Type == item->BaseItem->Type; });
    if (slot != soldierItems.end()) inventory().MemSelectEquipItem(static_cast<int>(slot - soldierItems.begin()));
    inventory().MemSelectItem(item->ItemPk);
    inventory().PopupOpen(picked, item);
    MemScrollView.ReSelectDataSavePos(cells());
}
