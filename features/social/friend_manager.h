#pragma once
#include <map>

#include "engine/singleton.h"
#include "player/friend_data.h"
#include "player/item.h"
#include "player/soldier_data_base.h"
#include "protocol/errors.h"
#include "protocol/records.h"

namespace Common {
enum class eFriendType { MyFriend, Recommend, Request };
}
enum class eFriendTapType { GameFriend, SerchFriend, ChackFriend, Max };  // friends; players to ask; requests to answer
enum class eFriendSerchType { Recommend, Serch, Max };                    // players to ask: suggested, or found by name

// The player's friends, requests and suggested friends, and the other player whose soldiers are being viewed.
class CFriendManager : public CSingleton<CFriendManager> {
public:
    // Each list is in the server's order, without duplicates.
    using Users = std::vector<CMyFriendData>;
    const Users& GetMyFriendList() const { return MemMyFriendList; }
    const Users& GetRequestFriendList() const { return MemRequestFriendList; }
    const Users& GetReCommendFriendList() const { return MemReCommendFriendList; }
    const Users& GetSerchFriendList() const { return MemSerchFriendList; }
    CMyFriendData* myFriend(std::int64_t pk);  // null: not a friend

    void MyFriendListServerDataSetting(const std::vector<SAcceptFriend>& list);
    void RequestFriendListServerDataSetting(const std::vector<SRequestFriend>& list);
    void ReCommendFriendListServerDataSetting(const std::vector<SRecommendFriend>& list);  // also clears search results
    void SerchFriendListServdrDataSetting(const std::vector<SRecommendFriend>& list);
    void MyFriendAdd(const SAcceptFriend& record);  // adds or updates a friend
    void RemoveFriend(Common::eFriendType type, std::int64_t pk);

    // The players who were last asked and last accepted, since not all responses name them.
    std::int64_t requestedPK = 0, acceptedPK = 0;

    int MyFriendNavi = 0, ReQuestFriendNavi = 0;  // new friends; new requests
    int FriendDeleteCount = 0;                    // friends deleted today; at present, nothing reads it
    eFriendTapType FriendLastTap{};               // the tab of the friends' window
    eFriendSerchType LastType{};
    bool ChackNew() const;  // there are new friends, requests or rewards for invitations

    // The player being viewed. Their name is set first, and the server's response adds their soldiers.
    void SaveInfoUser(eFriendTapType tab, std::int64_t pk);
    void SiegeTouchSaveData(const SiegeData& entry);
    void GuildMemeberDataSetting(const SGuildMember& member);
    void GuildOtherMemberSetting(std::string nickname);
    void FriendInfoDataSetting(const C2G_FRIEND_SEARCH_DETAIL_ACK& ack);
    void SiegeInfoDataSetting(const C2G_SIEGE_SEARCH_DETAIL_ACK& ack);

    std::map<std::int64_t, SoldierPtr> MemFriendSoldier;
    std::map<std::int64_t, WornItems> MemFriendItem;  // by soldier
    CFriendData MemSaveInfoData;
    std::int64_t MemFriendPK = 0;  // the soldier that the inventory selects first
    const CFriendData& GetFriendInfoData() const { return MemSaveInfoData; }
    SoldierPtr soldier(std::int64_t pk) const;
    WornItems GetChrEquipItemData(std::int64_t soldier) const;

    // Not called by the game, where ServerManager::ErrorPopup explains all refusals:
    static void ErrorPopup(ERR_CODE code);

private:
    void setViewed(const std::vector<SSoldierData>& soldiers, const std::vector<SItemData>& items);

    Users MemMyFriendList, MemRequestFriendList, MemReCommendFriendList, MemSerchFriendList;
};
inline CFriendManager& friends() { return CFriendManager::GetInst(); }

// The six rewards for inviting players, counted from 1.
namespace Invites {
inline constexpr int steps = 6;
std::optional<int> needed(int step);  // how many players must have accepted an invitation
bool claimed(int step);
bool claimable(int step);
}

// Not used by the game: a soldier of another player, in short.
struct CFriendSoldierData {
    std::int64_t SoldierPK = 0;
    std::int32_t SoldierCode = 0, SoldierLevel = 0, SoldierExp = 0;
    std::int32_t SoldierEnchant = 0, SoldierEnchantExp = 0, SoldierTranscend = 0;
    std::array<std::int64_t, 5> ItemSlot{};
};
