#include "features/item/inventory_mngr.h"

#include <algorithm>
#include <sstream>

#include "engine/number.h"
#include "engine/prefs.h"
#include "features/item/inventory/equip_popup_obj.h"
#include "features/item/inventory/inven_char_scroll_ui.h"
#include "features/item/inventory/inven_equip_ui.h"
#include "features/item/inventory/inventory_win.h"
#include "features/item/inventory/soldier_sell_popup.h"
#include "features/item/inventory/sort_orders.h"
#include "features/social/friend_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"

namespace {
CGUIInventoryWin* inventoryWindow() { return findOpenWindow<CGUIInventoryWin>("CGUIInventoryWin"); }
CGUIInvenEquipUI* equipmentPanel() { return findOpenWindow<CGUIInvenEquipUI>("CGUIInvenEquipUI"); }

std::string keyOfLocks() { return std::to_string(player().userpk) + "_SoldierLock"; }
}

// Lists

void CInventoryMngr::SetSoldierInven() {
    MemSoldierDataList.clear();
    for (auto& [pk, soldier] : roster().MemSoldierData) MemSoldierDataList.push_back(soldier);
    if (MemSortType == Common::INVEN_SORT::eLEVEL)
        std::ranges::sort(MemSoldierDataList, Common::SoldierLevelDownSort{});
    else
        std::ranges::sort(MemSoldierDataList, Common::SoldierRankDownSort{});
    if (auto* window = inventoryWindow()) window->TitleUpdate();
}

void CInventoryMngr::SetFriendSoldierInven() {
    MemFriend = true;
    MemSoldierDataList.clear();
    for (auto& [pk, soldier] : friends().MemFriendSoldier)
        if (pk > 0) MemSoldierDataList.push_back(soldier);
    std::ranges::sort(MemSoldierDataList, Common::SoldierRankDownSort{});
    friends().MemFriendPK = MemSoldierDataList.empty() ? 0 : MemSoldierDataList.front()->MemServerId;
}

void CInventoryMngr::SetEquipItemDataList(Common::eEquipTap type) {
    MemItemDataList.clear();
    for (auto& [pk, item] : ownItems().MemItemDataList)
        if (item->BaseItem &&
            (type == Common::eEquipTap::ALL || item->BaseItem->Type == static_cast<Common::eItemType>(type)))
            MemItemDataList.push_back(item);
    std::ranges::sort(MemItemDataList, Common::CItemSort{});
}

void CInventoryMngr::SoldiersUpdate() {
    SetSoldierInven();
    if (auto* list = findOpenWindow<CGUIInvenCharScrollUI>("CGUIInvenCharScrollUI")) list->UpdateScroll();
    if (auto* window = inventoryWindow()) window->showButtons();
}

void CSoldierDataManager::MainInvenChangeLeader(std::int64_t pk) {
    ChangeLeader(pk);
    inventory().SoldiersUpdate();
}

void CInventoryMngr::EquipUpdate() {
    if (auto* panel = equipmentPanel()) {
        panel->EquipItemUpdate();
        panel->EquipScrollUpdate();
    }
    if (auto* window = inventoryWindow()) window->SettingInfo();
}

// The selection

void CInventoryMngr::MemSelectID(std::int64_t soldier) {
    if (!windows().find("CGUIInventoryWin")) return;
    auto* window = inventoryWindow();
    if (window) window->DeleteChr(soldier);
    selectID = soldier;
    if (window) window->SettingInfo();
    if (auto* panel = equipmentPanel()) panel->EquipItemUpdate();
}

void CInventoryMngr::MemSelectEquipItem(int slot) {
    selectEquipItem = slot;
    if (MemFriend) return;
    const auto worn = selectedSoldierItems();
    const auto item = slot >= 0 && slot < std::ssize(worn) ? worn[slot] : nullptr;
    if (auto* panel = equipmentPanel())
        for (int i = 0; i < std::ssize(worn); ++i) panel->SetActiveEquipCover(i, item && i == slot);
    if (item) PopupOpen(0, item);
}

SoldierPtr CInventoryMngr::selectedSoldier() const {
    return MemFriend ? friends().soldier(selectID) : roster().FindSoldierPKData(selectID);
}

WornItems CInventoryMngr::selectedSoldierItems() const {
    return MemFriend ? friends().GetChrEquipItemData(selectID) : ownItems().GetChrEquipItemData(selectID);
}

// The popups belong to the tree of the equipment panel, which is destroyed with the scene. So they are only used while
// the panel is open.

void CInventoryMngr::PopupInit(Object& root, int popupIdx) {
    MemEquipPopup.at(popupIdx) = std::make_shared<CEquipPopupObj>();
    MemEquipPopup[popupIdx]->Init(root, popupIdx);
}

void CInventoryMngr::PopupOpen(int popupIdx, const ItemPtr& item) {
    if (equipmentPanel() && MemEquipPopup.at(popupIdx)) MemEquipPopup[popupIdx]->Open(item);
}

void CInventoryMngr::PopupClose(int popupIdx) {
    if (popupIdx == 0) MemSelectEquipItem(-1);
    if (popupIdx == 1) {
        selectItem = 0;
        EquipUpdate();
    }
    if (equipmentPanel() && MemEquipPopup.at(popupIdx)) MemEquipPopup[popupIdx]->Close();
}

bool CInventoryMngr::OpenIventory(bool open) {
    const bool moves = inventoryWindow() && inventoryWindow()->MoveModelPos(open);
    if (!open)
        for (int i = 0; i < std::ssize(MemEquipPopup); ++i) PopupClose(i);
    return moves;
}

void CInventoryMngr::EndMoveModel() {
    if (auto* panel = equipmentPanel()) panel->EndMoveModel();
}

// Sales

void CInventoryMngr::ItemSale_Ack(const C2G_ITEM_SALE_ACK& ack) {
    CPlayerManager::GetInst().PlayerGold(ack.ChangeMoney);
    removeItems({ack.SaleItemPK});
}

void CInventoryMngr::ItemSaleNULTI_Ack(const C2G_ITEM_SALE_MULTI_ACK& ack) {
    CPlayerManager::GetInst().PlayerGold(ack.ChangeMoney);
    removeItems(ack.SaleItemPK);
    if (auto* popup = findOpenWindow<CInvenSoldierSell_Popup>("CInvenSoldierSell_Popup")) popup->ReUpdate();
}

void CInventoryMngr::ItemSale_Bazzo(std::int64_t itemPK) { removeItems({itemPK}); }

void CInventoryMngr::removeItems(const std::vector<std::int64_t>& items) {
    for (auto item : items) ownItems().DeleteItem(item);
    SoldiersUpdate();
    PopupClose(1);
}

void CInventoryMngr::SoliderSela_Ack(const C2G_SOLDIER_SALE_ACK& ack) {
    applySoldierSale(ack.SaleSoldierList, ack.ChangeMoney, ack.ChangeAurelLight);
}

void CInventoryMngr::SoliderSela_Ack(const C2G_SOLDIER_SALE_MULTI_ACK& ack) {
    applySoldierSale(ack.SaleSoldierList, ack.ChangeMoney, ack.ChangeAurelLight);
    if (auto* popup = findOpenWindow<CInvenSoldierSell_Popup>("CInvenSoldierSell_Popup")) popup->ReUpdate();
}

// A soldier is sold together with the items that it wears.
void CInventoryMngr::applySoldierSale(const std::vector<DELETE_SOLDIER>& sold, std::int32_t gold, std::int32_t light) {
    if (sold.empty()) return;
    for (auto& [pk, items] : sold) {
        roster().Delete(pk);
        for (auto item : items) ownItems().DeleteEquipItem(pk, item);
        if (pk != selectID) continue;
        MemSelectID(roster().MemLeaderServerID);
        PopupClose(0);
    }
    CPlayerManager::GetInst().PlayerGold(gold);
    CPlayerManager::GetInst().PlayerAurelLight(light);
    SoldiersUpdate();
}

// Locks

void CInventoryMngr::SoldierLock(std::int64_t pk) {
    MemLockList.insert(pk);
    saveLocks();
}

void CInventoryMngr::SoldierUnlock(std::int64_t pk) {
    if (MemLockList.erase(pk)) saveLocks();
}

void CInventoryMngr::saveLocks() const {
    std::string keys;
    for (auto pk : MemLockList) keys += std::to_string(pk) + ",";
    Prefs::set(keyOfLocks(), keys);
    if (auto* window = inventoryWindow()) window->showButtons();
}

void CInventoryMngr::LoadSoldierLock() {
    std::istringstream keys(Prefs::get(keyOfLocks(), ""));
    for (std::string key; std::getline(keys, key, ',');)
        if (const auto pk = parseNumber<std::int64_t>(key)) MemLockList.insert(*pk);
}
