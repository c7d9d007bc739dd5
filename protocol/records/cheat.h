#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

struct C2G_CHEAT_SOLDIER_REQ {
    std::int32_t SoldierCode = 0;
    std::int32_t SoldierLevel = 0;
    std::int8_t SoldierEnchant = 0;
};

struct C2G_CHEAT_SOLDIER_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};
};

struct C2G_CHEAT_ITEM_REQ {
    std::int32_t ItemCode = 0;
    std::int32_t ItemEnchant = 0;
    std::int32_t ItemMainOption = 0;
    std::int32_t ItemMainValue = 0;
    std::int32_t ItemSub1Option = 0;
    std::int32_t ItemSub1Value = 0;
    std::int32_t ItemSub2Option = 0;
    std::int32_t ItemSub2Value = 0;
    std::int32_t ItemCount = 0;
    std::int8_t ItemType = 0;  // 1 for equipment and skill books, 0 for materials
    std::int8_t Check = 0;     // the game sends 1
};

struct C2G_CHEAT_ITEM_ACK {
    std::uint16_t Result = 0;
    SItemData ItemData{};
    SMaterialItemData MaterialItemData{};
};

struct C2G_CHEAT_MONEY_REQ {
    // 1 gold, 2 honor, 3 free crystals, 4 keys, 5 soldier inventory, 6 item inventory, 7 bought crystals,
    // 8 arena points, 9 siege trophies, 10 Aurel light
    std::int8_t MoneyType = 0;
    std::int32_t Money = 0;  // the amount; for the two inventories the cheat window always sends 5
    std::int8_t Check = 0;   // the game sends 1
};

struct C2G_CHEAT_MONEY_ACK {
    std::uint16_t Result = 0;
    std::int8_t MoneyType = 0;  // as in the request
    std::int32_t Money = 0;     // the player's new total
    std::int8_t Check = 0;
};

struct C2G_CHEAT_ACHIEVEMENT_REQ {
    std::int32_t AchievementCode = 0;
};

struct C2G_CHEAT_ACHIEVEMENT_ACK {
    std::uint16_t Result = 0;
    std::int8_t Type = 0;
    std::int32_t Code = 0;
    std::vector<SAchievement> NextAchievementList{};  // the achievements that follow
    std::vector<SSoldierData> SoldierList{};
    std::vector<SItemData> ItemList{};
    std::int64_t Achievement_PK = 0;
};

struct C2G_CHEAT_LEVEL_REQ {
    std::int32_t Level = 0;
};

struct C2G_CHEAT_LEVEL_ACK {
    std::uint16_t Result = 0;
    std::int32_t Level = 0;
    std::int32_t Exp = 0;
};

// Marks a dungeon as cleared
struct C2G_CHEAT_DUNGEON_REQ {
    std::int32_t DungeonID = 0;
};

struct C2G_CHEAT_DUNGEON_ACK {
    std::uint16_t Result = 0;
    SClearDungoenData DungeonData{};
};

struct C2G_CHEAT_VIP_LEVEL_REQ {
    std::int8_t Level = 0;
};

struct C2G_CHEAT_VIP_LEVEL_ACK {
    std::uint16_t Result = 0;
    std::int8_t Level = 0;
    std::int64_t Exp = 0;
    DateTime KeyMaxtime{};  // when the keys are full again at the new level
};

struct C2G_CHEAT_DAILY_DUNGEON_REQ {
    std::uint8_t Cheat = 0;  // 2 opens all weekly dungeons until midnight; 1 and 3 close those that were opened
};

struct C2G_CHEAT_DAILY_DUNGEON_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Cheat = 0;  // as in the request
};

struct C2G_CHEAT_ARENAMATCH_RESET_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_CHEAT_ARENAMATCH_RESET_ACK {
    std::uint16_t Result = 0;
    std::int8_t Arena_AtkCount = 0;
    DateTime Arena_AtkStartTime{};
};

struct C2G_CHEAT_HELLDUNGEON_RESET_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_CHEAT_HELLDUNGEON_RESET_ACK {
    std::uint16_t Result = 0;
    std::vector<SClearDungoenData> ClearList{};  // cleared-dungeon entries after the reset
};

// Sets one siege weapon of the player's town
struct C2G_CHEAT_TOWNWEAPON_REQ {
    std::int8_t UnitCode = 0;  // as in SSiegeAtkWeapon and SSiegeDefWeapon
    std::int8_t UnitType = 0;  // 1 attack weapon, 2 defence weapon
    std::int8_t ChangeEnchant = 0;
    std::int8_t ChangeRank = 0;
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_CHEAT_TOWNWEAPON_ACK {
    std::uint16_t Result = 0;
    std::int8_t UnitCode = 0;
    std::int8_t UnitType = 0;
    std::int8_t ChangeEnchant = 0;
    std::int8_t ChangeRank = 0;
    std::int8_t Check = 0;
};

// Starts an arena battle against a chosen player
struct C2G_CHEAT_ARENA_BATTLESTART_REQ {
    std::int64_t MatchPK = 0;                      // the opponent's place on the arena's ladder, counted from 1
    std::vector<std::int64_t> Soldier_PKList{};    // server ids of the attack formation's soldiers, in slot order
    std::vector<std::int8_t> Soldier_PlaceList{};  // slot of each soldier, counted from 0, same order
};

struct C2G_CHEAT_ARENA_BATTLESTART_ACK {
    std::uint16_t Result = 0;
    ArenaDefence MatchUserData{};                              // the opponent's defence formation
    std::vector<Defence_SoldierData> MatchUserSoldierList{};   // the opponent's soldiers
    std::vector<Defence_SoldierItemData> MatchUserItemList{};  // the items of the opponent's soldiers
    SClientCorrect mydata{};                                   // stat values of the player's side
    SClientCorrect enemydata{};                                // stat values of the opponent's side
};

}  // namespace ServerNet::Protocol::Tcp
