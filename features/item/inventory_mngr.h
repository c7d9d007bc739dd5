#pragma once
#include <array>
#include <set>

#include "engine/singleton.h"
#include "player/item.h"
#include "player/soldier_data_base.h"
#include "protocol/records.h"
#include "ui/open_window.h"

class CEquipPopupObj;

namespace Common {
enum class INVEN_SORT { eRANK, eLEVEL };
enum class eEquipTap { eWeapon, eArmor, eAccessory, eSkillBook, ALL };
}

// State that the inventory's windows share. Most functions that change it also redraw those windows that are open.
class CInventoryMngr : public CSingleton<CInventoryMngr> {
public:
    bool MemFriend = false;                                      // the windows show another player's soldiers
    Common::INVEN_SORT MemSortType = Common::INVEN_SORT::eRANK;  // order of the lists of soldiers
    std::vector<SoldierPtr> MemSoldierDataList;                  // in the order in which the list shows them
    std::vector<ItemPtr> MemItemDataList;                        // the items in the bag that belong to the current tab

    void SetSoldierInven();        // lists the player's soldiers
    void SetFriendSoldierInven();  // lists another player's soldiers, from CFriendManager, and sets MemFriend
    void SetEquipItemDataList(Common::eEquipTap type);
    void SoldiersUpdate();  // SetSoldierInven, then redraws the list
    void EquipUpdate();     // redraws everything that shows items

    // The selection: a soldier, an item in the bag (0: none) and one of the soldier's five equipment slots (-1: none).
    std::int64_t MemSelectID() const { return selectID; }
    void MemSelectID(std::int64_t soldier);
    std::int64_t MemSelectItem() const { return selectItem; }
    void MemSelectItem(std::int64_t item) { selectItem = item; }
    int MemSelectEquipItem() const { return selectEquipItem; }
    void MemSelectEquipItem(int slot);
    SoldierPtr selectedSoldier() const;  // one of the player's, or with MemFriend one of the other player's; null: none
    WornItems selectedSoldierItems() const;

    // Item popups, by CEquipPopupObj::Index: 0 shows the worn item, 1 the one selected in the bag.
    void PopupInit(Object& root, int popupIdx);
    void PopupOpen(int popupIdx, const ItemPtr& item);
    void PopupClose(int popupIdx);

    bool OpenIventory(bool open);  // slides the soldier's figure aside for the bag, or back; false: it is still sliding
    void EndMoveModel();           // called when the figure has finished sliding

    void ItemSale_Ack(const C2G_ITEM_SALE_ACK& ack);
    void ItemSaleNULTI_Ack(const C2G_ITEM_SALE_MULTI_ACK& ack);
    void ItemSale_Bazzo(std::int64_t itemPK);  // the item has been deposited in the outside item market
    void SoliderSela_Ack(const C2G_SOLDIER_SALE_ACK& ack);
    void SoliderSela_Ack(const C2G_SOLDIER_SALE_MULTI_ACK& ack);

    // Soldiers that the player has locked, so that they can't be sold or used up. Stored on this device only.
    std::set<std::int64_t> MemLockList;
    void SoldierLock(std::int64_t pk);
    void SoldierUnlock(std::int64_t pk);
    void LoadSoldierLock();

private:
    void removeItems(const std::vector<std::int64_t>& items);
    void applySoldierSale(const std::vector<DELETE_SOLDIER>& sold, std::int32_t gold, std::int32_t light);
    void saveLocks() const;

    std::array<std::shared_ptr<CEquipPopupObj>, 3> MemEquipPopup;
    std::int64_t selectID = 0, selectItem = 0;
    int selectEquipItem = -1;
};
inline CInventoryMngr& inventory() { return CInventoryMngr::GetInst(); }
