#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

struct C2G_DUNGEON_ENTER_REQ {
    std::int32_t DungeonID = 0;  // the dungeon or stage to enter
    std::int64_t FriendPK = 0;   // user id of the friend who lends a soldier; 0 for none, −1 for the sample friend
    std::int64_t LeaderPK = 0;
    std::int8_t Check = 0;                       // the game sends 1
    std::vector<std::int64_t> EnterSoldierPK{};  // server ids of the soldiers in the formation
};

// The gold that one monster drops
struct DROP_GOLD_INFO {
    std::int32_t wave = 0;
    std::int32_t MonsterPos = 0;
    std::int32_t Gold = 0;
};

// The rewards of a run. The server determines them when the run starts.
struct DUNGEON_ENTER_INFO {
    std::int32_t MapID = 0;                 // the dungeon's id
    std::int32_t TotalMonsterDropGold = 0;  // gold dropped by all monsters together
    std::vector<DROP_GOLD_INFO> DropGoldInfo{};
    // 1 and 11 soldier, 2 and 13 item, 3 material item, 0 and 12 gold, 5 honor, 6 crystals, 14 dungeon tickets
    std::int32_t RewardType = 0;
    std::int32_t RewardValue = 0;     // the reward's code; for gold, honor and crystals, the amount
    std::int32_t RewardCount = 0;     // the reward's amount for kind 3, number of dungeon tickets for kind 14
    std::int32_t DropMonsterPos = 0;  // cell (row × 3 + column) of the monster that carries the reward
    std::int32_t DungeonExp = 0;
    std::int8_t DungeonType = 0;
    std::int32_t AurelPiece = 0;
};

struct C2G_DUNGEON_ENTER_ACK {
    std::uint16_t Result = 0;
    DUNGEON_ENTER_INFO EnterInfo{};
    std::vector<SItemData> FriendItemList{};  // the items that the borrowed soldier wears
    std::int8_t Check = 0;
};

// Reports the end of a dungeon battle, won or lost
struct C2G_REWARD_DUNGEON_CLEAR_REQ {
    std::int32_t MapID = 0;                          // the dungeon's id
    std::int8_t Star = 0;                            // stars earned, 1 to 3 on a win; 0 on a loss
    std::int16_t ClearTimetick = 0;                  // duration of the battle in seconds
    std::int64_t FriendPK = 0;                       // as in C2G_DUNGEON_ENTER_REQ
    std::vector<std::int64_t> EnterSoldierPKList{};  // server ids of the soldiers in the formation
    std::int8_t Result = 0;                          // 1 won, 2 lost; not a result code
};

// A raid boss and the players who fight it
struct SRaidRoomInfo {
    String BN{};
    std::int32_t BC = 0;             // the boss's code; its last two digits are the level
    std::int32_t LV = 0;             // boss level
    std::int32_t Hp = 0;             // remaining hit points
    std::int32_t MH = 0;             // maximum hit points
    DateTime ET{};                   // when the room closes
    std::int64_t UP = 0;             // id of the room
    std::int32_t UL = 0;             // level of the player who found the boss
    String UN{};                     // name of the player who found the boss
    std::vector<std::int64_t> UC{};  // user ids of the players who have joined
    std::uint8_t RN = 0;
    std::uint8_t RS = 0;             // 0 boss alive, 1 boss killed
    std::vector<std::int64_t> PL{};  // user ids of the players who have claimed their reward
    std::uint8_t NK = 0;             // keys that an attack costs
    std::uint8_t MJ = 0;             // maximum number of attacks per player
    std::uint8_t MU = 0;             // maximum number of players
    DateTime ST{};
};

// The reward of a run, and the player's new totals
struct C2G_REWARD_DUNGEON_CLEAR_ACK {
    std::uint16_t Result = 0;
    std::int32_t MapID = 0;  // the dungeon's id
    std::int8_t Star = 0;
    std::int16_t ClearTimetick = 0;  // duration of the battle in seconds
    std::int32_t RewardGold = 0;
    std::int32_t RewardType = 0;
    std::int32_t Value = 0;  // the reward's code or amount
    SSoldierData Soldier{};
    SItemData ItemData{};
    SMaterialItemData MaterialItem{};
    std::vector<SSoldierData> EnterSoldierList{};  // the soldiers of the formation with their new level and experience
    SClearDungoenData ClearDungeon{};
    std::int64_t Friend_PK = 0;  // user id of the friend whose soldier was borrowed; 0 for none
    DateTime NextTime{};         // when that friend's soldier can be borrowed again
    std::int32_t UserLevel = 0;
    std::int32_t UserExp = 0;
    std::int32_t Star_Count = 0;   // the player's total of dungeon stars
    std::uint8_t RaidCreate = 0;   // 1 if a raid boss was found
    SRaidRoomInfo RaidRoomInfo{};  // the boss's raid room
    std::int32_t DG_Ticket = 0;    // the player's dungeon tickets; ignored if 0
};

// Pushed by the server when a new day starts
struct C2G_DAILY_CLEAR_INFO_ACK {
    bool Clear = false;
    std::vector<SAchievement> AchievementList{};
    DateTime NextTime{};             // when the next day starts
    std::int32_t HellInitSpend = 0;  // price of a hell dungeon reset
    std::int32_t HellInitCount = 0;  // hell dungeon resets today
    DateTime NextSiegeTime{};        // end of the current siege season
    DateTime NextArenaTime{};        // end of the current arena season
};

struct C2G_DESINTY_TOWER_ENTER_REQ {
    std::int32_t DungeonID = 0;  // dungeon id of the floor
};

struct C2G_DESINTY_TOWER_ENTER_ACK {
    std::uint16_t Result = 0;
    DUNGEON_ENTER_INFO Info{};
};

// Reports the end of a tower battle, won or lost
struct C2G_DESTINYTOWER_CLEAR_REQ {
    bool win = false;
    std::vector<std::int64_t> EnterSoldierPKList{};  // server ids of the soldiers in the formation
    std::int16_t ClearTimetick = 0;                  // duration of the battle in seconds
};

struct C2G_DESTINYTOWER_CLEAR_ACK {
    std::uint16_t Result = 0;
    SDestinyTower DastinyTowerData{};
    SSoldierData SoldierData{};  // for types 1 and 11
    SItemData ItemData{};        // for types 2 and 13
    // 1 and 11 soldier, 2 and 13 item, 3 material item, 4 gold, 5 honor, 6 free crystals
    std::int32_t Type = 0;
    std::int32_t Value = 0;                        // for types 4 to 6, the player's new total of that currency
    std::vector<SSoldierData> EnterSoldierList{};  // the soldiers of the formation with their new level and experience
    std::int32_t UserLevel = 0;
    std::int32_t UserExp = 0;
    SMaterialItemData MaterialItem{};  // for type 3
};

// Claims the reward of a star goal that was reached
struct C2G_STAR_REWARD_REQ {
    std::int32_t Code = 0;  // code of the star goal
};

struct C2G_STAR_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int32_t Code = 0;
};

}  // namespace ServerNet::Protocol::Tcp
