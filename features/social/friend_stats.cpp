// What the soldiers of the player who is looked at are worth.
#include "features/social/friend_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

using Soldiers = CSoldierDataManager;

static SoldierPtr friendly(std::int64_t pk) { return CFriendManager::GetInst().soldier(pk); }

float Soldiers::GetFriendSoldierAttack(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) {
    return attackOf(friendly(serPK), lv, lv2, rank);
}
float Soldiers::GetFriendSoldierDefence(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) {
    return defenceOf(friendly(serPK), lv, lv2, rank);
}
float Soldiers::GetFriendSoldierMaxHp(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) {
    return hpOf(friendly(serPK), lv, lv2, rank);
}

CItemInventoryDataMgr::Stats CItemInventoryDataMgr::FriendSoliderEquipItemStatValue(std::int64_t soliderpk) {
    return sumsOf(CFriendManager::GetInst().GetChrEquipItemData(soliderpk));
}
