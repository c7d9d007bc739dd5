#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// The time of the guild battle
struct C2G_GUILD_BATTLE_TIME_NTF {
    DateTime BattleTime{};
    DateTime BattleEndTime{};
    std::uint8_t Check = 0;  // not read by the client
};

// Saves the player's defence formation for the guild battle
struct C2G_GUILD_BATTLE_DEFENCE_SETTING_REQ {
    std::int8_t BoardType = 0;                     // formation board chosen for the guild battle defence formation
    std::vector<std::int64_t> Soldier_PKList{};    // the formation's soldiers, in slot order
    std::vector<std::int8_t> Soldier_PlaceList{};  // slot of each soldier, counted from 0
    std::vector<std::int32_t> Hp_List{};           // the client sends 1 for each soldier
};

struct C2G_GUILD_BATTLE_DEFENCE_SETTING_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_GUILD_BATTLE_INFO_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

// One of the two guilds of a guild battle
struct SGuildBattleInfo {
    std::int64_t guild_pk = 0;
    String name{};
    std::int8_t emblem = 0;
    std::int16_t level = 0;
    std::int32_t win = 0;   // guild battles won
    std::int32_t lose = 0;  // guild battles lost
    std::int32_t draw = 0;  // guild battles drawn
    std::int32_t totalscore = 0;
    std::int32_t rank = 0;
    std::uint8_t battle_result = 0;  // the guild's last battle: 0 none, 1 lost, 2 won, 3 drawn
    std::int32_t score = 0;          // the guild's score in its last battle
};

// A member who takes part in the guild battle
struct SGuildBattleJoinMember {
    std::int64_t user_pk = 0;
    String nickname{};
    std::int32_t level = 0;
    std::int32_t leadersoldier_code = 0;
};

struct C2G_GUILD_BATTLE_INFO_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildBattleInfo> GuildBattleInfo{};  // the player's guild first, the opposing guild second
    std::vector<SGuildBattleJoinMember> GuildBattleJoinMember{};
    std::int8_t fightcount = 0;      // fights used today
    std::int8_t fightcount_max = 0;  // fights allowed per day
    std::uint8_t Check = 0;          // not read by the client
};

struct C2G_GUILD_BATTLE_RANK_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

// A row of the guild battle ranking
struct SGuildBattleRank {
    String name{};
    std::int8_t emblem = 0;
    std::int16_t level = 0;
    std::int32_t totalscore = 0;
};

struct C2G_GUILD_BATTLE_RANK_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildBattleRank> GuildBattleRank{};
    std::uint8_t Check = 0;  // not read by the client
};

// Requests the owners of all zones
struct C2G_GUILD_BATTLE_OCCUPY_INFO_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

// A zone and its owner
struct SGuildOccupyInfo {
    std::int32_t occupy_point = 0;  // zone number, from 1 to 10
    std::int64_t guild_pk = 0;      // the guild that holds the zone; 0 for none
    std::int64_t user_pk = 0;       // the player who defends the zone; 0 for none
    DateTime occupy_time{};   // the zone earns points from then on; if it is in the future, the zone is under attack
    DateTime limited_time{};  // until then, the zone is reserved for this guild
};

struct C2G_GUILD_BATTLE_OCCUPY_INFO_ACK {
    std::uint16_t Result = 0;
    std::int32_t MyGuildScore = 0;
    std::int32_t EnemyGuildScore = 0;
    std::vector<SGuildOccupyInfo> GuildOccupyInfo{};
    std::uint8_t Check = 0;  // not read by the client
};

// Requests the defence of one zone
struct C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_REQ {
    std::int32_t OccupyPoint = 0;  // zone number
    std::uint8_t Check = 0;        // the game sends 1
};

// A soldier that defends a zone. Entry i of each item list describes item i.
struct SGuildBattleSoldier {
    std::int64_t PK = 0;
    std::int32_t Code = 0;
    std::int32_t Level = 0;
    std::int8_t Place = 0;  // formation slot
    std::int32_t Hp = 0;    // remaining hit points in percent of the maximum
    std::vector<std::int64_t> Item_PK{};
    std::vector<std::int32_t> Item_Code{};
    std::vector<std::int8_t> Item_Equiped_Type{};  // slots 1 to 3 hold equipment, 4 and 5 skill books
    std::vector<std::int32_t> Item_Mainoption{};
    std::vector<std::int32_t> Item_Mainvalue{};
    std::vector<std::int32_t> Item_Suboption1{};
    std::vector<std::int32_t> Item_Suboption1value{};
    std::vector<std::int32_t> Item_Suboption2{};
    std::vector<std::int32_t> Item_Suboption2value{};
    std::vector<std::int8_t> Item_Enchant{};
};

// The defence of a zone
struct SGuildBattleDefence {
    std::int64_t user_pk = 0;  // the defending player; 0 for none
    String nickname{};
    std::int32_t level = 0;  // defender's level; not read by the client
    std::int32_t leadersoldier_code = 0;
    std::int8_t board_Level = 0;
    std::int8_t board_type = 0;
    std::vector<SGuildBattleSoldier> Soldier{};
    std::int8_t fightcount = 0;      // not read by the client
    std::int8_t fightcount_max = 0;  // not read by the client
};

struct C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_ACK {
    std::uint16_t Result = 0;
    SGuildBattleDefence GuildBattleDefence{};
    std::uint8_t Check = 0;  // not read by the client
};

// Takes a free zone, or reports the end of the fight for one
struct C2G_GUILD_BATTLE_OCCUPY_REQ {
    std::int32_t OccupyPoint = 0;    // zone number
    std::int32_t OccupyType = 0;     // 1 takes a zone without a defender; 3 the fight was won, 4 lost
    std::vector<std::int32_t> Hp{};  // after a lost fight, the remaining hit points of each defender in percent
    std::uint8_t Check = 0;          // the game sends 1
};

struct C2G_GUILD_BATTLE_OCCUPY_ACK {
    std::uint16_t Result = 0;
    std::int32_t OccupyPoint = 0;  // zone number
    std::uint8_t Check = 0;        // not read by the client
};

// Pushed by the server: the present state of all zones
struct C2G_GUILD_BATTLE_OCCUPY_NTF {
    std::int32_t Type = 0;  // not read by the client
    std::vector<SGuildOccupyInfo> GuildOccupyInfo{};
    std::int32_t myteamscore = 0;
    std::int32_t otherteamscore = 0;
    std::uint8_t Check = 0;  // not read by the client
};

// Starts the fight for a zone
struct C2G_GUILD_BATTLE_START_REQ {
    std::int32_t Point = 0;
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_GUILD_BATTLE_START_ACK {
    std::uint16_t Result = 0;
    std::int8_t fightcount = 0;      // fights used today
    std::int8_t fightcount_max = 0;  // fights allowed per day
    std::uint8_t Check = 0;          // not read by the client
};

}  // namespace ServerNet::Protocol::Tcp
