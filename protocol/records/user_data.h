#pragma once
#include "../types.h"
#include "account.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Asks for the player's whole state
struct C2G_USER_DATA_REQ {
    std::uint8_t Type = 0;         // 1, or when logging in again in the middle of a battle: 2 dungeon, 3 arena, 4 siege
    std::int32_t RepeatCount = 0;  // how many logins on this device found no user
    std::uint8_t Check = 0;        // always 1
};

// The player's whole state. It travels in the five parts below, which number its fields anew.
struct C2G_USER_DATA_ACK {
    std::uint16_t Result = 0;
    SUserData UserData{};                                     // the player's own record
    std::vector<SDestinyTower> DestinyTowerList{};            // cleared tower floors
    std::vector<SClearDungoenData> DungeonDataList{};         // cleared dungeon stages
    std::vector<SItemCollection> ItemCollectionList{};        // item collection book
    std::vector<SSoldierCollection> SoldierCollectionList{};  // soldier collection book
    std::vector<SAchievement> AchievementList{};              // achievements with their progress
    DateTime ServerTime{};                                    // the server's time; the client sets its clock from it
    std::vector<SRequestFriend> RequestFriendList{};          // friend requests the player has received
    std::vector<SAcceptFriend> AcceptFriendList{};
    SiegeDefence SiegeDefenceData{};  // the player's own town as a siege defence
    ArenaDefence ArenaDefenceData{};  // owner and board of the player's arena defence formation
    std::vector<SMailBox> MailBoxDataList{};
    std::vector<SKeyData> KeyDataList{};                  // key and siege-key counts with their refill times
    std::int8_t Siege_MatchCount = 0;                     // not 0: there are new siege records
    std::int8_t Arena_MatchCount = 0;                     // not 0: there are new arena records
    std::vector<SShopData> ShopList{};                    // purchase counts of shop offers
    std::vector<SRecommendFriend> RecommendFriendList{};  // recommended friend candidates
    std::int32_t DeleteCount = 0;                         // friend deletion count
    std::int32_t Friend_Request_Count = 0;                // number of new friend requests (badge)
    std::int32_t Friend_Count = 0;                        // number of new friends (badge)
    std::int8_t Arena_AtkCount = 0;                       // arena challenges left today
    DateTime Arena_AtkStartTime{};                        // arena attack start time
    std::vector<SSiegeAtkWeapon> SiegeAtkWeaponList{};    // upgrade state of the attack weapon kinds
    std::vector<SSiegeDefWeapon> SiegeDefWeaponList{};    // upgrade state of the defence weapon kinds
    SStar StarData{};                                     // star counts
    std::vector<SStarCondition> StarConditionList{};      // star conditions with their state
    DateTime StarInitTime{};                              // reset time of the star data
    SPanterData PanterData{};                             // the panther hall's reward timer
    std::int32_t Siege_AtkCount = 0;                      // siege attack count; carried by no part
    DateTime MonthPaymentDay{};                           // end of the monthly package's buff
    STR_AccessTime TR_AccessTime{};                       // connection-time rewards received
    STR_KeyReward Tr_KeyReward{};                         // progress through the time-key rewards
    SShopTimeBuy ShopTimeBuy{};                           // free-buy timers of the shop
    DateTime NextDefaultTime{};                           // next daily reset
    std::vector<SSoldierData> SoldierDataList{};          // the soldier roster
    std::vector<SItemData> ItemDataList{};                // the item inventory
    std::vector<SMaterialItemData> MaterialItemDataList{};
    std::vector<SQuest> QuestList{};  // accepted quests with their progress
    std::int32_t HellInitSpend = 0;   // price of a hell dungeon reset
    std::int32_t HellInitCount = 0;   // number of hell dungeon resets
    DateTime ExpPortionEndTime{};     // end time of the experience potion
    std::int32_t CaratAccrue = 0;     // accumulated premium-currency purchase points
    std::int64_t Carat_Reward = 0;    // accumulated-purchase reward state
    SGuild GuildInfo{};               // the player's guild (a guild_pk of 0: no guild)
    std::vector<SGuildMember> GuildMemberList{};
    std::int32_t EXPPackageCount = 0;                              // maximum count of the experience package
    DateTime NextSiegeTime{};                                      // end of the current siege period
    std::vector<Defence_SoldierData> ArenaDefenceData_Soldier{};   // the player's arena defence formation
    std::vector<Defence_SoldierItemData> ArenaDefenceData_Item{};  // items of those soldiers
    DateTime NextArenaTime{};                                      // end of the current arena period
    std::int8_t CheckWeek = 0;                                     // the siege week kind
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

// The last part completes the answer
struct C2G_USER_DATA_ACK5 {
    std::vector<SQuest> QuestList{};
    SGuild GuildInfo{};
    std::vector<SGuildMember> GuildMemberList{};
};

}  // namespace ServerNet::Protocol::Tcp
