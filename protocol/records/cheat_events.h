#pragma once
#include "../types.h"
#include "account.h"
#include "core.h"
#include "play_event.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// 0x4321
struct C2G_CHEAT_PLAY_EVENT_REQ {
    std::int32_t type = 0;   // cheat kind, see the table below
    std::int32_t value = 0;  // the kind's amount or switch
};

// 0x4322
struct C2G_CHEAT_PLAY_EVENT_ACK {
    std::uint16_t Result = 0;
    SPlayEventRoulette Roulette{};  // the roulette event's counts after the change
    SPlayEventAurelPiece Piece{};   // the Aurel piece event's counts after the change
};

// 0x4323
struct C2G_CHEAT_CARAT_ACCRUE_REQ {
    std::int32_t AccrueCarat = 0;  // the accumulated premium-currency purchase amount to set
};

// 0x4324
struct C2G_CHEAT_CARAT_ACCRUE_ACK {
    std::uint16_t Result = 0;
    std::int32_t AccrueCarat = 0;  // accumulated premium-currency purchase points
};

// 0x4325
struct C2G_CHEAT_SIEGEKEY_RESET_REQ {
    std::uint8_t Check = 0;  // the client always sends 1
};

// 0x4326
struct C2G_CHEAT_SIEGEKEY_RESET_ACK {
    std::uint16_t Result = 0;
    SKeyData KeyData{};
};

// 0x4327
struct C2G_CHEAT_GUILD_UPDATE_REQ {
    std::int8_t Type = 0;    // 1 set the guild's level, 2 set the guild's points
    std::int32_t Value = 0;  // the level or the points
    std::int32_t Check = 0;  // the client always sends 0, so this field is never on the wire
};

// 0x4328
struct C2G_CHEAT_GUILD_UPDATE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Type = 0;    // not read by the client
    std::int32_t Level = 0;  // the guild's level after the change
    std::int32_t Exp = 0;    // the guild's experience after the change
    std::int32_t Coin = 0;   // the player's gallon after the change
    std::int32_t Check = 0;  // not read by the client
};

// 0x4329
struct C2G_CHEAT_SOLDIER_DELETE_REQ {
    std::int8_t Check = 0;  // the client always sends 1
};

// 0x432A
struct C2G_CHEAT_SOLDIER_DELETE_ACK {
    std::uint16_t Result = 0;
    std::vector<std::int64_t> SoldierList{};  // server ids of the soldiers the player keeps
};

// 0x432D
struct C2G_CHEAT_SIEGE_BATTLESTART_REQ {
    String Nickname{};                               // nickname of the player whose town is attacked
    std::int8_t BoardType = 0;                       // formation board of the player's town-attack formation
    std::vector<std::int64_t> Soldier_PK_List{};     // server ids of the soldiers in the town-attack formation
    std::vector<std::int8_t> Soldier_Place_List{};   // each of those soldiers' formation slot
    std::vector<std::int8_t> DefWeapon_CodeList{};   // codes of the weapons in the town's occupied defence unit slots
    std::vector<std::int8_t> DefWeapon_PlaceList{};  // each of those weapons' slot
    std::vector<std::int8_t> AtkWeapon_CodeList{};   // codes of the weapons in the town's occupied attack unit slots
    std::vector<std::int8_t> AtkWeapon_PlaceList{};  // each of those weapons' slot
};

// 0x432E
struct C2G_CHEAT_SIEGE_BATTLESTART_ACK {
    std::uint16_t Result = 0;
    SiegeDefence MatchUser_Defence{};  // the attacked player and the town's weapons (record of Part 5.102)
    std::vector<Defence_SoldierData> MatchUser_Soldier{};          // the attacked player's defending soldiers
    std::vector<Defence_SoldierItemData> MatchUser_SoldierItem{};  // the equipped items of those soldiers
    std::int64_t MatchUser_Rank = 0;                               // the attacked player's rank
    SClientCorrect mydata{};                                       // the player's own side (record of Part 5.102)
    SClientCorrect enemydata{};                                    // the opponent's side
    SClientCorrect mydweaponata{};                                 // the player's own weapons
    SClientCorrect enemyweapondata{};                              // the opponent's weapons
    static constexpr std::uint32_t numbers[] = {1, 5, 6, 7, 8, 9, 10, 11, 12};
};

}  // namespace ServerNet::Protocol::Tcp
