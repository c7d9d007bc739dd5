#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

struct C2G_DUNGEON_ENTER_REQ {
    std::int32_t DungeonID = 0;  // dungeon (stage) to enter
    std::int64_t FriendPK = 0;   // user id of the friend whose soldier is borrowed; 0 when none
    std::int64_t LeaderPK = 0;
    std::int8_t Check = 0;                       // always 1
    std::vector<std::int64_t> EnterSoldierPK{};  // server ids of the soldiers in the formation
};

// The gold that one monster drops
struct DROP_GOLD_INFO {
    std::int32_t wave = 0;        // wave of the monster
    std::int32_t MonsterPos = 0;  // the monster's position in its wave
    std::int32_t Gold = 0;        // gold it drops
};

// The rewards of a run, fixed when it starts
struct DUNGEON_ENTER_INFO {
    std::int32_t MapID = 0;                      // map (dungeon) id of the run
    std::int32_t TotalMonsterDropGold = 0;       // gold all monsters of the run drop together
    std::vector<DROP_GOLD_INFO> DropGoldInfo{};  // gold per dropping monster
    std::int32_t RewardType = 0;                 // kind of the reward fixed for the run
    std::int32_t RewardValue = 0;                // the reward's code; for kinds 0 and 12 its amount
    std::int32_t RewardCount = 0;     // the reward's amount for kind 3; the number of dungeon tickets for kind 14
    std::int32_t DropMonsterPos = 0;  // cell (row × 3 + column) of the monster that carries the reward
    std::int32_t DungeonExp = 0;      // experience the run gives
    std::int8_t DungeonType = 0;
    std::int32_t AurelPiece = 0;  // Aurel pieces the run awards
};

struct C2G_DUNGEON_ENTER_ACK {
    std::uint16_t Result = 0;
    DUNGEON_ENTER_INFO EnterInfo{};           // rewards the server fixed for this run
    std::vector<SItemData> FriendItemList{};  // items the client adds to the item inventory as new equipment
    std::int8_t Check = 0;
};

// Reports the end of a dungeon battle, won or lost
struct C2G_REWARD_DUNGEON_CLEAR_REQ {
    std::int32_t MapID = 0;                          // dungeon id of the run
    std::int8_t Star = 0;                            // stars earned, 1 to 3 on a win; 0 on a loss
    std::int16_t ClearTimetick = 0;                  // battle duration in whole seconds
    std::int64_t FriendPK = 0;                       // user id of the borrowed friend; 0 when none
    std::vector<std::int64_t> EnterSoldierPKList{};  // server ids of the soldiers in the formation
    std::int8_t Result = 0;                          // 1 won, 2 lost; no result code
};

// A raid boss and the players who fight it
struct SRaidRoomInfo {
    String BN{};
    std::int32_t BC = 0;             // code of the boss; its last two digits are the level
    std::int32_t LV = 0;             // boss level
    std::int32_t Hp = 0;             // the boss's remaining hit points
    std::int32_t MH = 0;             // the boss's maximum hit points
    DateTime ET{};                   // time the room ends
    std::int64_t UP = 0;             // the room's number
    std::int32_t UL = 0;             // level of the player who found the boss
    String UN{};                     // name of the player who found the boss
    std::vector<std::int64_t> UC{};  // user ids of the players who have entered
    std::uint8_t RN = 0;
    std::uint8_t RS = 0;             // 0 boss alive, 1 boss killed
    std::vector<std::int64_t> PL{};  // user ids of the players who have taken their reward
    std::uint8_t NK = 0;             // keys a player needs to attack
    std::uint8_t MJ = 0;             // most attacks one player may make
    std::uint8_t MU = 0;             // most players who may join the room
    DateTime ST{};
};

// The reward, and the player's totals after it
struct C2G_REWARD_DUNGEON_CLEAR_ACK {
    std::uint16_t Result = 0;
    std::int32_t MapID = 0;          // dungeon id of the run
    std::int8_t Star = 0;            // stars of the clear
    std::int16_t ClearTimetick = 0;  // battle duration in seconds
    std::int32_t RewardGold = 0;
    std::int32_t RewardType = 0;                   // kind of the reward granted
    std::int32_t Value = 0;                        // the reward's code or amount
    SSoldierData Soldier{};                        // soldier granted
    SItemData ItemData{};                          // item granted
    SMaterialItemData MaterialItem{};              // material item granted
    std::vector<SSoldierData> EnterSoldierList{};  // the formation's soldiers with their new level and experience
    SClearDungoenData ClearDungeon{};
    std::int64_t Friend_PK = 0;    // user id of the borrowed friend; 0 when none
    DateTime NextTime{};           // time from which that friend's soldier can be borrowed again
    std::int32_t UserLevel = 0;    // the player's level after the clear
    std::int32_t UserExp = 0;      // the player's experience after the clear
    std::int32_t Star_Count = 0;   // the player's total of dungeon stars
    std::uint8_t RaidCreate = 0;   // 1 when the clear found a raid boss
    SRaidRoomInfo RaidRoomInfo{};  // the raid room of that boss
    std::int32_t DG_Ticket = 0;    // the player's dungeon tickets; applied only when 1 or more
};

// Sent unasked when a new day starts
struct C2G_DAILY_CLEAR_INFO_ACK {
    bool Clear = false;
    std::vector<SAchievement> AchievementList{};  // daily achievements after the reset
    DateTime NextTime{};                          // time of the next daily reset
    std::int32_t HellInitSpend = 0;               // price of a hell dungeon reset
    std::int32_t HellInitCount = 0;               // hell dungeon reset count
    DateTime NextSiegeTime{};                     // end time of the current siege period
    DateTime NextArenaTime{};                     // end time of the current arena period
};

struct C2G_DESINTY_TOWER_ENTER_REQ {
    std::int32_t DungeonID = 0;  // the tower floor's dungeon id
};

struct C2G_DESINTY_TOWER_ENTER_ACK {
    std::uint16_t Result = 0;
    DUNGEON_ENTER_INFO Info{};  // rewards the server fixed for the floor
};

// Reports the end of a tower battle, won or lost
struct C2G_DESTINYTOWER_CLEAR_REQ {
    bool win = false;                                // true when the floor was won
    std::vector<std::int64_t> EnterSoldierPKList{};  // server ids of the soldiers in the formation
    std::int16_t ClearTimetick = 0;                  // battle duration in whole seconds
};

struct C2G_DESTINYTOWER_CLEAR_ACK {
    std::uint16_t Result = 0;
    SDestinyTower DastinyTowerData{};  // the cleared floor's record
    SSoldierData SoldierData{};        // soldier granted, for kinds 1 and 11
    SItemData ItemData{};              // item granted, for kinds 2 and 13
    // 1 and 11 soldier, 2 and 13 item, 3 material item, 4 gold, 5 honor, 6 free premium currency
    std::int32_t Type = 0;
    std::int32_t Value = 0;                        // for kinds 4 to 6, the player's new total of that currency
    std::vector<SSoldierData> EnterSoldierList{};  // the formation's soldiers with their new level and experience
    std::int32_t UserLevel = 0;                    // the player's level after the clear
    std::int32_t UserExp = 0;                      // the player's experience after the clear
    SMaterialItemData MaterialItem{};              // material item granted, for kind 3
};

// Claims the reward of a reached star goal
struct C2G_STAR_REWARD_REQ {
    std::int32_t Code = 0;  // code of the star goal
};

struct C2G_STAR_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t Code = 0;  // code of the star goal rewarded
};

}  // namespace ServerNet::Protocol::Tcp
