#pragma once
#include "../types.h"
#include "account.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Requests all of the player's data
struct C2G_USER_DATA_REQ {
    std::uint8_t Type = 0;         // usually 1; when logging in again during a battle: 2 dungeon, 3 arena, 4 siege
    std::int32_t RepeatCount = 0;  // number of logins on this device that found no user
    std::uint8_t Check = 0;        // the game sends 1
};

// All of the player's data. They are sent in the five parts below, which have field numbers of their own.
struct C2G_USER_DATA_ACK {
    std::uint16_t Result = 0;
    SUserData UserData{};
    std::vector<SDestinyTower> DestinyTowerList{};            // cleared tower floors
    std::vector<SClearDungoenData> DungeonDataList{};         // cleared dungeon stages
    std::vector<SItemCollection> ItemCollectionList{};        // item collection book
    std::vector<SSoldierCollection> SoldierCollectionList{};  // soldier collection book
    std::vector<SAchievement> AchievementList{};
    DateTime ServerTime{};                            // the client sets its clock by it
    std::vector<SRequestFriend> RequestFriendList{};  // friend requests received
    std::vector<SAcceptFriend> AcceptFriendList{};
    SiegeDefence SiegeDefenceData{};  // the player's own town
    ArenaDefence ArenaDefenceData{};  // the player's arena defence; its soldiers and items follow below
    std::vector<SMailBox> MailBoxDataList{};
    std::vector<SKeyData> KeyDataList{};
    std::int8_t Siege_MatchCount = 0;                     // not 0 if there are new siege records
    std::int8_t Arena_MatchCount = 0;                     // not 0 if there are new arena records
    std::vector<SShopData> ShopList{};                    // purchases of shop offers
    std::vector<SRecommendFriend> RecommendFriendList{};  // suggested friends
    std::int32_t DeleteCount = 0;                         // friend deletions today
    std::int32_t Friend_Request_Count = 0;                // number of new friend requests, for the badge
    std::int32_t Friend_Count = 0;                        // number of new friends, for the badge
    std::int8_t Arena_AtkCount = 0;                       // arena challenges left today
    DateTime Arena_AtkStartTime{};
    std::vector<SSiegeAtkWeapon> SiegeAtkWeaponList{};  // upgrades of the attack weapons
    std::vector<SSiegeDefWeapon> SiegeDefWeaponList{};  // upgrades of the defence weapons
    SStar StarData{};
    std::vector<SStarCondition> StarConditionList{};
    DateTime StarInitTime{};
    SPanterData PanterData{};
    std::int32_t Siege_AtkCount = 0;  // never sent: none of the parts has this field
    DateTime MonthPaymentDay{};       // end of the monthly package
    STR_AccessTime TR_AccessTime{};   // progress through the rewards for time spent online
    STR_KeyReward Tr_KeyReward{};     // progress through the keys that are given out over time
    SShopTimeBuy ShopTimeBuy{};       // when free purchases are possible again
    DateTime NextDefaultTime{};       // when the next day starts
    std::vector<SSoldierData> SoldierDataList{};
    std::vector<SItemData> ItemDataList{};
    std::vector<SMaterialItemData> MaterialItemDataList{};
    std::vector<SQuest> QuestList{};
    std::int32_t HellInitSpend = 0;  // price of the next hell dungeon reset
    std::int32_t HellInitCount = 0;  // hell dungeon resets today
    DateTime ExpPortionEndTime{};    // end of the experience potion
    std::int32_t CaratAccrue = 0;    // crystals bought so far
    std::int64_t Carat_Reward = 0;   // claimed rewards for crystals bought; one bit each
    SGuild GuildInfo{};              // no guild if guild_pk is 0
    std::vector<SGuildMember> GuildMemberList{};
    std::int32_t EXPPackageCount = 0;                              // how often the experience package can be bought
    DateTime NextSiegeTime{};                                      // end of the current siege season
    std::vector<Defence_SoldierData> ArenaDefenceData_Soldier{};   // soldiers of the player's arena defence
    std::vector<Defence_SoldierItemData> ArenaDefenceData_Item{};  // items of those soldiers
    DateTime NextArenaTime{};                                      // end of the current arena season
    std::int8_t CheckWeek = 0;                                     // kind of the siege week: 0 attack, 1 defence
};

struct C2G_USER_DATA_ACK1 {
    std::uint16_t Result = 0;
    SUserData UserData{};
    std::vector<SDestinyTower> DestinyTowerList{};
    std::vector<SClearDungoenData> DungeonDataList{};
    std::vector<SItemCollection> ItemCollectionList{};
    std::vector<SSoldierCollection> SoldierCollectionList{};
    std::vector<SAchievement> AchievementList{};
    DateTime ServerTime{};
    std::vector<SRequestFriend> RequestFriendList{};
    std::vector<SAcceptFriend> AcceptFriendList{};
    SiegeDefence SiegeDefenceData{};
    ArenaDefence ArenaDefenceData{};
    std::vector<SMailBox> MailBoxDataList{};
    std::vector<SKeyData> KeyDataList{};
    std::int8_t Siege_MatchCount = 0;
    std::vector<Defence_SoldierData> ArenaDefenceData_Soldier{};
    std::vector<Defence_SoldierItemData> ArenaDefenceData_Item{};
};

struct C2G_USER_DATA_ACK2 {
    std::int8_t Arena_MatchCount = 0;
    std::vector<SShopData> ShopList{};
    std::vector<SRecommendFriend> RecommendFriendList{};
    std::int32_t DeleteCount = 0;
    std::int32_t Friend_Request_Count = 0;
    std::int32_t Friend_Count = 0;
    std::int8_t Arena_AtkCount = 0;
    DateTime Arena_AtkStartTime{};
    std::vector<SSiegeAtkWeapon> SiegeAtkWeaponList{};
    std::vector<SSiegeDefWeapon> SiegeDefWeaponList{};
    SStar StarData{};
    std::vector<SStarCondition> StarConditionList{};
    DateTime StarInitTime{};
    SPanterData PanterData{};
    DateTime MonthPaymentDay{};
    STR_AccessTime TR_AccessTime{};
    STR_KeyReward Tr_KeyReward{};
    SShopTimeBuy ShopTimeBuy{};
    DateTime NextDefaultTime{};
    std::int32_t HellInitSpend = 0;
    std::int32_t HellInitCount = 0;
    DateTime ExpPortionEndTime{};
    std::int32_t CaratAccrue = 0;
    std::int64_t CaratReward = 0;
    std::int32_t EXPPackageCount = 0;
    DateTime NextSiegeTime{};
    DateTime NextArenaTime{};
    std::int8_t CheckWeek = 0;
};

struct C2G_USER_DATA_ACK3 {
    std::vector<SSoldierData> SoldierDataList{};
};

struct C2G_USER_DATA_ACK4 {
    std::vector<SItemData> ItemDataList{};
    std::vector<SMaterialItemData> MaterialItemDataList{};
};

// The last part. The client handles the data once it has arrived.
struct C2G_USER_DATA_ACK5 {
    std::vector<SQuest> QuestList{};
    SGuild GuildInfo{};
    std::vector<SGuildMember> GuildMemberList{};
};

}  // namespace ServerNet::Protocol::Tcp
