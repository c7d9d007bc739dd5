#pragma once
#include "engine/log.h"
#include "engine/ordered_map.h"
#include "engine/singleton.h"
#include "features/social/friend_data.h"
#include "player/item.h"
#include "player/soldier_data_base.h"
#include "protocol/records.h"

class CFriendManager : public CSingleton<CFriendManager> {
public:
    OrderedMap<std::int64_t, CMyFriendData>& GetMyFriendList() { return MemMyFriendList; }  // by their user keys
    std::vector<SRecommendFriend> recommended;
    std::vector<SRequestFriend> requests;
    void MyFriendListServerDataSetting(const std::vector<SAcceptFriend>& list);
    void ReCommendFriendListServerDataSetting(const std::vector<SRecommendFriend>& list) {
        recommended = list;
        notBuiltYet("recommended friends");
    }
    void RequestFriendListServerDataSetting(const std::vector<SRequestFriend>& list) {
        requests = list;
        notBuiltYet("requests of friends");
    }
    int MyFriendNavi = 0, ReQuestFriendNavi = 0;  // how many are new
    int FriendDeleteCount = 0;                    // today
    int FriendLastTap = 0;                        // of the friends' window
    bool ChackNew() const;                        // a friend, a request, or a reward for invitations waits

    // The player who is looked at
    std::map<std::int64_t, SoldierPtr> MemFriendSoldier;
    std::map<std::int64_t, WornItems> MemFriendItem;  // by soldier
    CFriendData MemSaveInfoData;
    std::int64_t MemFriendPK = 0;  // the soldier that the inventory selects first
    const CFriendData& GetFriendInfoData() const { return MemSaveInfoData; }
    SoldierPtr soldier(std::int64_t pk) const {
        const auto found = MemFriendSoldier.find(pk);
        return found == MemFriendSoldier.end() ? nullptr : found->second;
    }
    WornItems GetChrEquipItemData(std::int64_t soldier) const {
        const auto found = MemFriendItem.find(soldier);
        return found == MemFriendItem.end() ? WornItems{} : found->second;
    }

private:
    OrderedMap<std::int64_t, CMyFriendData> MemMyFriendList;
};
