#pragma once
#include "../types.h"
#include "account.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// 0x2005
struct C2G_USER_DATA_REQ {
    std::uint8_t Type = 0;  // which load is asked for: 1 the ordinary load
    std::int32_t RepeatCount = 0;
    std::uint8_t Check = 0;  // the client always sends 1
};

// 0x2006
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
    std::vector<SAcceptFriend> AcceptFriendList{};            // the player's friends
    SiegeDefence SiegeDefenceData{};                          // the player's own town as a siege defence
    ArenaDefence ArenaDefenceData{};                          // owner and board of the player's arena defence formation
    std::vector<SMailBox> MailBoxDataList{};                  // mails in the mail box
    std::vector<SKeyData> KeyDataList{};                      // key and siege-key counts with their refill times
    std::int8_t Siege_MatchCount = 0;   // siege battle count; non-zero sets the client's new-siege-record mark
    std::int8_t Arena_MatchCount = 0;   // arena battle count; non-zero sets the client's new-arena-record mark
    std::vector<SShopData> ShopList{};  // purchase counts of shop offers
    std::vector<SRecommendFriend> RecommendFriendList{};           // recommended friend candidates
    std::int32_t DeleteCount = 0;                                  // friend deletion count
    std::int32_t Friend_Request_Count = 0;                         // number of new friend requests (badge)
    std::int32_t Friend_Count = 0;                                 // number of new friends (badge)
    std::int8_t Arena_AtkCount = 0;                                // arena challenges left today
    DateTime Arena_AtkStartTime{};                                 // arena attack start time
    std::vector<SSiegeAtkWeapon> SiegeAtkWeaponList{};             // upgrade state of the attack weapon kinds
    std::vector<SSiegeDefWeapon> SiegeDefWeaponList{};             // upgrade state of the defence weapon kinds
    SStar StarData{};                                              // star counts
    std::vector<SStarCondition> StarConditionList{};               // star conditions with their state
    DateTime StarInitTime{};                                       // reset time of the star data
    SPanterData PanterData{};                                      // the panther hall's reward timer
    std::int32_t Siege_AtkCount = 0;                               // siege attack count; carried by no part
    DateTime MonthPaymentDay{};                                    // end of the monthly package's buff
    STR_AccessTime TR_AccessTime{};                                // connection-time rewards received
    STR_KeyReward Tr_KeyReward{};                                  // progress through the time-key rewards
    SShopTimeBuy ShopTimeBuy{};                                    // free-buy timers of the shop
    DateTime NextDefaultTime{};                                    // next daily reset
    std::vector<SSoldierData> SoldierDataList{};                   // the soldier roster
    std::vector<SItemData> ItemDataList{};                         // the item inventory
    std::vector<SMaterialItemData> MaterialItemDataList{};         // the material items
    std::vector<SQuest> QuestList{};                               // accepted quests with their progress
    std::int32_t HellInitSpend = 0;                                // price of a hell dungeon reset
    std::int32_t HellInitCount = 0;                                // number of hell dungeon resets
    DateTime ExpPortionEndTime{};                                  // end time of the experience potion
    std::int32_t CaratAccrue = 0;                                  // accumulated premium-currency purchase points
    std::int64_t Carat_Reward = 0;                                 // accumulated-purchase reward state
    SGuild GuildInfo{};                                            // the player's guild (a guild_pk of 0: no guild)
    std::vector<SGuildMember> GuildMemberList{};                   // members of the player's guild
    std::int32_t EXPPackageCount = 0;                              // maximum count of the experience package
    DateTime NextSiegeTime{};                                      // end of the current siege period
    std::vector<Defence_SoldierData> ArenaDefenceData_Soldier{};   // soldiers of the player's arena defence formation
    std::vector<Defence_SoldierItemData> ArenaDefenceData_Item{};  // items of those soldiers
    DateTime NextArenaTime{};                                      // end of the current arena period
    std::int8_t CheckWeek = 0;                                     // the siege week kind
};

// 0x2007
struct C2G_USER_DATA_ACK1 {
    std::uint16_t Result = 0;
    SUserData UserData{};                                          // full record's field 2
    std::vector<SDestinyTower> DestinyTowerList{};                 // full record's field 3
    std::vector<SClearDungoenData> DungeonDataList{};              // full record's field 4
    std::vector<SItemCollection> ItemCollectionList{};             // full record's field 5
    std::vector<SSoldierCollection> SoldierCollectionList{};       // full record's field 6
    std::vector<SAchievement> AchievementList{};                   // full record's field 7
    DateTime ServerTime{};                                         // full record's field 8
    std::vector<SRequestFriend> RequestFriendList{};               // full record's field 9
    std::vector<SAcceptFriend> AcceptFriendList{};                 // full record's field 10
    SiegeDefence SiegeDefenceData{};                               // full record's field 11
    ArenaDefence ArenaDefenceData{};                               // full record's field 12
    std::vector<SMailBox> MailBoxDataList{};                       // full record's field 13
    std::vector<SKeyData> KeyDataList{};                           // full record's field 14
    std::int8_t Siege_MatchCount = 0;                              // full record's field 15
    std::vector<Defence_SoldierData> ArenaDefenceData_Soldier{};   // full record's field 49
    std::vector<Defence_SoldierItemData> ArenaDefenceData_Item{};  // full record's field 50
};

// 0x2008
struct C2G_USER_DATA_ACK2 {
    std::int8_t Arena_MatchCount = 0;                     // full record's field 16
    std::vector<SShopData> ShopList{};                    // full record's field 17
    std::vector<SRecommendFriend> RecommendFriendList{};  // full record's field 18
    std::int32_t DeleteCount = 0;                         // full record's field 19
    std::int32_t Friend_Request_Count = 0;                // full record's field 20
    std::int32_t Friend_Count = 0;                        // full record's field 21
    std::int8_t Arena_AtkCount = 0;                       // full record's field 22
    DateTime Arena_AtkStartTime{};                        // full record's field 23
    std::vector<SSiegeAtkWeapon> SiegeAtkWeaponList{};    // full record's field 24
    std::vector<SSiegeDefWeapon> SiegeDefWeaponList{};    // full record's field 25
    SStar StarData{};                                     // full record's field 26
    std::vector<SStarCondition> StarConditionList{};      // full record's field 27
    DateTime StarInitTime{};                              // full record's field 28
    SPanterData PanterData{};                             // full record's field 29
    DateTime MonthPaymentDay{};                           // full record's field 31
    STR_AccessTime TR_AccessTime{};                       // full record's field 32
    STR_KeyReward Tr_KeyReward{};                         // full record's field 33
    SShopTimeBuy ShopTimeBuy{};                           // full record's field 34
    DateTime NextDefaultTime{};                           // full record's field 35
    std::int32_t HellInitSpend = 0;                       // full record's field 40
    std::int32_t HellInitCount = 0;                       // full record's field 41
    DateTime ExpPortionEndTime{};                         // full record's field 42
    std::int32_t CaratAccrue = 0;                         // full record's field 43
    std::int64_t CaratReward = 0;                         // full record's field 44 (named Carat_Reward there)
    std::int32_t EXPPackageCount = 0;                     // full record's field 47
    DateTime NextSiegeTime{};                             // full record's field 48
    DateTime NextArenaTime{};                             // full record's field 51
    std::int8_t CheckWeek = 0;                            // full record's field 52
};

// 0x2009
struct C2G_USER_DATA_ACK3 {
    std::vector<SSoldierData> SoldierDataList{};  // full record's field 36
};

// 0x200A
struct C2G_USER_DATA_ACK4 {
    std::vector<SItemData> ItemDataList{};                  // full record's field 37
    std::vector<SMaterialItemData> MaterialItemDataList{};  // full record's field 38
};

// 0x200B
struct C2G_USER_DATA_ACK5 {
    std::vector<SQuest> QuestList{};              // full record's field 39
    SGuild GuildInfo{};                           // full record's field 45
    std::vector<SGuildMember> GuildMemberList{};  // full record's field 46
};

}  // namespace ServerNet::Protocol::Tcp
