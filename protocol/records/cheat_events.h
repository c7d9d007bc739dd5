#pragma once
#include "../types.h"
#include "account.h"
#include "core.h"
#include "play_event.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Changes one value of the play events
struct C2G_CHEAT_PLAY_EVENT_REQ {
    // 1 resets the roulette, 2 sets its points, 3 sets the Aurel pieces, 4 sets the plays of the event dungeon, 5
    // resets that dungeon, 6 resets the raid bosses, 7 switches the siege score cheat
    std::int32_t type = 0;
    std::int32_t value = 0;  // the new amount; for the switch 1 is on and 0 off
};

struct C2G_CHEAT_PLAY_EVENT_ACK {
    std::uint16_t Result = 0;
    SPlayEventRoulette Roulette{};
    SPlayEventAurelPiece Piece{};
};

struct C2G_CHEAT_CARAT_ACCRUE_REQ {
    std::int32_t AccrueCarat = 0;  // the total of crystals bought so far
};

struct C2G_CHEAT_CARAT_ACCRUE_ACK {
    std::uint16_t Result = 0;
    std::int32_t AccrueCarat = 0;  // the total of crystals bought so far
};

struct C2G_CHEAT_SIEGEKEY_RESET_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_CHEAT_SIEGEKEY_RESET_ACK {
    std::uint16_t Result = 0;
    SKeyData KeyData{};  // the player's keys after the reset
};

struct C2G_CHEAT_GUILD_UPDATE_REQ {
    std::int8_t Type = 0;    // 1 sets the guild's level, 2 the player's gallons
    std::int32_t Value = 0;  // the new level or number of gallons
    std::int32_t Check = 0;  // always 0
};

struct C2G_CHEAT_GUILD_UPDATE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Type = 0;    // not read by the client
    std::int32_t Level = 0;  // the guild's level after the change
    std::int32_t Exp = 0;    // the guild's experience after the change
    std::int32_t Coin = 0;   // the player's gallons after the change
    std::int32_t Check = 0;  // not read by the client
};

// Deletes the player's soldiers
struct C2G_CHEAT_SOLDIER_DELETE_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_CHEAT_SOLDIER_DELETE_ACK {
    std::uint16_t Result = 0;
    std::vector<std::int64_t> SoldierList{};  // server ids of the soldiers the player keeps
};

// Starts a siege against a chosen player
struct C2G_CHEAT_SIEGE_BATTLESTART_REQ {
    String Nickname{};                               // nickname of the player whose town is attacked
    std::int8_t BoardType = 0;                       // formation board of the player's town-attack formation
    std::vector<std::int64_t> Soldier_PK_List{};     // server ids of the soldiers in the town-attack formation
    std::vector<std::int8_t> Soldier_Place_List{};   // each of those soldiers' formation slot
    std::vector<std::int8_t> DefWeapon_CodeList{};   // the placed defence weapons, in slot order
    std::vector<std::int8_t> DefWeapon_PlaceList{};  // each of those weapons' slot
    std::vector<std::int8_t> AtkWeapon_CodeList{};   // the placed attack weapons, in slot order
    std::vector<std::int8_t> AtkWeapon_PlaceList{};  // each of those weapons' slot
};

// The field numbers are those of C2G_SIEGE_STARTBATTLE_ACK, which also has fields for crystals
struct C2G_CHEAT_SIEGE_BATTLESTART_ACK {
    std::uint16_t Result = 0;
    SiegeDefence MatchUser_Defence{};  // the attacked player and the town's weapons
    std::vector<Defence_SoldierData> MatchUser_Soldier{};
    std::vector<Defence_SoldierItemData> MatchUser_SoldierItem{};
    std::int64_t MatchUser_Rank = 0;
    SClientCorrect mydata{};           // stat values of the player's side
    SClientCorrect enemydata{};        // stat values of the opponent's side
    SClientCorrect mydweaponata{};     // stat values of the player's siege weapons
    SClientCorrect enemyweapondata{};  // stat values of the opponent's siege weapons
    static constexpr std::uint32_t numbers[] = {1, 5, 6, 7, 8, 9, 10, 11, 12};
};

}  // namespace ServerNet::Protocol::Tcp
