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

// What the inventory's windows share. Whatever changes it draws those of them anew that are open.
class CInventoryMngr : public CSingleton<CInventoryMngr> {
public:
    bool MemFriend = false;                                      // they show another player's soldiers
    Common::INVEN_SORT MemSortType = Common::INVEN_SORT::eRANK;  // of lists of soldiers
    std::vector<SoldierPtr> MemSoldierDataList;                  // as the list shows them
    std::vector<ItemPtr> MemItemDataList;                        // of the bag, under the current tab

    void SetSoldierInven();        // the soldiers have changed
    void SetFriendSoldierInven();  // a visit begins, to the player whom CFriendManager looks at
    void SetEquipItemDataList(Common::eEquipTap type);
    void SoldiersUpdate();  // SetSoldierInven, and the list shows it
    void EquipUpdate();     // the items have changed

    // What is selected: a soldier, an item of the bag (0: none), and one of the soldier's five slots (-1: none).
    std::int64_t MemSelectID() const { return selectID; }
    void MemSelectID(std::int64_t soldier);
    std::int64_t MemSelectItem() const { return selectItem; }
    void MemSelectItem(std::int64_t item) { selectItem = item; }
    int MemSelectEquipItem() const { return selectEquipItem; }
    void MemSelectEquipItem(int slot);
    SoldierPtr selectedSoldier() const;  // the player's, or on a visit the other player's; null: nobody
    WornItems selectedWears() const;

    // The popups of items: 0 is that of the worn one, 1 that of the bag's.
    void PopupInit(Object& root, int popupIdx);
    void PopupOpen(int popupIdx, const ItemPtr& item);
    void PopupClose(int popupIdx);

    bool OpenIventory(bool open);  // the soldier makes way for the bag, or comes back; false: it is still on its way
    void EndMoveModel();

    void ItemSale_Ack(const C2G_ITEM_SALE_ACK& ack);
    void ItemSaleNULTI_Ack(const C2G_ITEM_SALE_MULTI_ACK& ack);
    void ItemSale_Bazzo(std::int64_t itemPK);  // it has gone to the outside market
    void SoliderSela_Ack(const C2G_SOLDIER_SALE_ACK& ack);
    void SoliderSela_Ack(const C2G_SOLDIER_SALE_MULTI_ACK& ack);

    // Soldiers that the player doesn't want to lose. Only this device knows them.
    std::set<std::int64_t> MemLockList;
    void SoldierLock(std::int64_t pk);
    void SoldierUnlock(std::int64_t pk);
    void LoadSoldierLock();

private:
    void itemsGone(const std::vector<std::int64_t>& items);
    void soldiersSold(const std::vector<DELETE_SOLDIER>& sold, std::int32_t gold, std::int32_t light);
    void saveLocks() const;

    std::array<std::shared_ptr<CEquipPopupObj>, 3> MemEquipPopup;
    std::int64_t selectID = 0, selectItem = 0;
    int selectEquipItem = -1;
};
inline CInventoryMngr& inventory() { return CInventoryMngr::GetInst(); }
