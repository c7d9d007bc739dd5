// The player being viewed, with the stats and equipment of their soldiers.
#include "data/tables.h"
#include "features/social/friend_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

using Soldiers = CSoldierDataManager;

void CFriendManager::SiegeTouchSaveData(const SiegeData& entry) {
    MemSaveInfoData = {.UserPK = entry.UserPK,
                       .FriendUserPK = MemSaveInfoData.FriendUserPK,
                       .NicName = entry.Name.value_or(""),
                       .UserLevel = entry.Level,
                       .LeaderCode = entry.LeaderSoldier_Code,
                       .LeaderLevel = entry.LeaderSoldier_Enchant,
                       .LeaderLevel2 = entry.LeaderSoldier_Level};
}

void CFriendManager::GuildMemeberDataSetting(const SGuildMember& member) {
    GuildOtherMemberSetting(member.nickname.value_or(""));
    MemSaveInfoData.UserPK = member.user_pk;
    MemSaveInfoData.UserLevel = member.level;
    MemSaveInfoData.LeaderCode = member.leadersoldier_code;
}

void CFriendManager::GuildOtherMemberSetting(std::string nickname) {
    MemSaveInfoData = {.NicName = std::move(nickname), .LeaderLevel2 = MemSaveInfoData.LeaderLevel2};
}

void CFriendManager::FriendInfoDataSetting(const C2G_FRIEND_SEARCH_DETAIL_ACK& ack) {
    MemFriendPK = 0;
    setViewed(ack.SoldierdataList, ack.ItemdataList);
}

void CFriendManager::SiegeInfoDataSetting(const C2G_SIEGE_SEARCH_DETAIL_ACK& ack) {
    setViewed(ack.SoldierdataList, ack.ItemdataList);
}

// Soldiers and items that no table knows are left out.
void CFriendManager::setViewed(const std::vector<SSoldierData>& soldiers, const std::vector<SItemData>& items) {
    MemFriendSoldier.clear();
    for (auto& record : soldiers)
        if (tables().GetMercenaryData(record.soldier_code))
            MemFriendSoldier.try_emplace(record.soldier_pk, Soldiers::ServerSoldierDataPasing(record, false));
    MemFriendItem.clear();
    for (auto& record : items) {
        if (record.equiped_type < 1 || record.equiped_type > 5) continue;
        if (auto item = CItemInventoryDataMgr::ServerItemDataPasing(record, false); item && item->BaseItem)
            MemFriendItem[record.equiped_soldier][record.equiped_type - 1] = std::move(item);
    }
}

SoldierPtr CFriendManager::soldier(std::int64_t pk) const {
    const auto found = MemFriendSoldier.find(pk);
    return found == MemFriendSoldier.end() ? nullptr : found->second;
}

WornItems CFriendManager::GetChrEquipItemData(std::int64_t soldier) const {
    const auto found = MemFriendItem.find(soldier);
    return found == MemFriendItem.end() ? WornItems{} : found->second;
}

CItemInventoryDataMgr::Stats CItemInventoryDataMgr::FriendSoliderEquipItemStatValue(std::int64_t soliderpk) {
    return sumsOf(friends().GetChrEquipItemData(soliderpk));
}

// Not called by the game

static SoldierPtr friendSoldier(std::int64_t pk) { return friends().soldier(pk); }

float Soldiers::GetFriendSoldierAttack(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) {
    return attackOf(friendSoldier(serPK), lv, lv2, rank);
}
float Soldiers::GetFriendSoldierDefence(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) {
    return defenceOf(friendSoldier(serPK), lv, lv2, rank);
}
float Soldiers::GetFriendSoldierMaxHp(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) {
    return hpOf(friendSoldier(serPK), lv, lv2, rank);
}
