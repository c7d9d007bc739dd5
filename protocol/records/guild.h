#pragma once
#include "../types.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// A guild in the search results or among the player's pending applications
struct SGuildRequest {
    std::int64_t guild_pk = 0;
    String name{};
    String text{};  // introduction text
    std::int8_t emblem = 0;
    std::int16_t level = 0;
    std::int16_t member_count = 0;
    std::int16_t max_member_count = 0;
    std::int8_t type = 0;  // 1: anyone can join without approval
};

// A player who applies to the guild
struct SGuildMasterRequestlist {
    std::int64_t user_pk = 0;
    std::int64_t guild_pk = 0;  // the guild applied to
    String nickname{};
    std::int32_t leadersoldier_code = 0;
    std::int32_t level = 0;
    DateTime last_access_time{};  // not read by the client
    DateTime last_logout_time{};  // not read by the client
};

// The guild's castle
struct SGuildCastle {
    std::int64_t guild_pk = 0;
    std::int8_t level = 0;
    std::int32_t use_gold = 0;  // gold spent on the building
};

// The guild's market
struct SGuildMarket {
    std::int64_t guild_pk = 0;
    std::int8_t level = 0;      // market level; unlocks its offers
    std::int32_t use_gold = 0;  // gold spent on the building
};

// The guild's altar, where its skills are equipped
struct SGuildTemple {
    std::int64_t guild_pk = 0;
    std::int8_t level = 0;
    std::int32_t use_gold = 0;  // gold spent on the building
};

// The guild's refinery, which turns soldiers and items into gallons, the guild currency
struct SGuildCoinMake {
    std::int64_t guild_pk = 0;
    std::int8_t level = 0;
    std::int32_t use_gold = 0;  // gold spent on the building
    std::int32_t exp = 0;
};

// The guild's puzzle of 16 pieces
struct SGuildPuzzle {
    std::int64_t guild_pk = 0;
    std::int64_t draw_1 = 0;  // 0 until the piece is drawn
    std::int64_t draw_2 = 0;
    std::int64_t draw_3 = 0;
    std::int64_t draw_4 = 0;
    std::int64_t draw_5 = 0;
    std::int64_t draw_6 = 0;
    std::int64_t draw_7 = 0;
    std::int64_t draw_8 = 0;
    std::int64_t draw_9 = 0;
    std::int64_t draw_10 = 0;
    std::int64_t draw_11 = 0;
    std::int64_t draw_12 = 0;
    std::int64_t draw_13 = 0;
    std::int64_t draw_14 = 0;
    std::int64_t draw_15 = 0;
    std::int64_t draw_16 = 0;
    std::int8_t draw_count = 0;
    std::int8_t reward_index = 0;  // the puzzle's reward: a key of the guild puzzle reward table
};

// Accepts or declines a player's application
struct C2G_GUILD_JOIN_REQ {
    std::int8_t Answer = 0;    // 1 accept, 2 refuse
    std::int64_t user_pk = 0;  // the applicant
};

struct C2G_GUILD_JOIN_ACK {
    std::uint16_t Result = 0;
    SGuildMember GuildMemberInfo{};  // the new member; empty if the applicant was declined
};

// Expels a member
struct C2G_GUILD_OUT_REQ {
    std::int64_t user_pk = 0;  // the member to expel
};

struct C2G_GUILD_OUT_ACK {
    std::uint16_t Result = 0;
    std::int64_t User_PK = 0;  // the member who was expelled or has left
};

// Applies to a guild
struct C2G_GUILD_REQUEST_REQ {
    std::int64_t Guild_pk = 0;
};

struct C2G_GUILD_REQUEST_ACK {
    std::uint16_t Result = 0;
    SGuildRequest GuildRequest{};                 // the guild the player applied to
    SGuild GuildInfo{};                           // the guild joined, when Check is 2
    std::vector<SGuildMember> GuildMemberList{};  // its members, when Check is 2
    std::int8_t Check = 0;                        // 2: joined at once; otherwise the application is pending
};

// Requests the player's guild, its members and buildings
struct C2G_GUILD_INFO_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_GUILD_INFO_ACK {
    std::uint16_t Result = 0;
    std::int8_t JoinCheck = 0;  // 1: the player has a guild; otherwise only RequestList applies
    SGuild GuildInfo{};
    std::vector<SGuildMember> GuildMemberList{};
    std::vector<SGuildRequest> RequestList{};  // the guilds the player has applied to
    SGuildCastle CastleInfo{};
    SGuildMarket MarketInfo{};
    SGuildTemple TempleInfo{};      // the altar
    SGuildCoinMake CoinMakeInfo{};  // the refinery
    SGuildPuzzle PuzzleInfo{};
};

struct C2G_GUILD_FIND_REQ {
    String Name{};  // the guild name to search for; "0" if the search field is empty
};

struct C2G_GUILD_FIND_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildRequest> GuildInfoList{};
};

// Withdraws an application
struct C2G_GUILD_REQUEST_CANCEL_REQ {
    std::int64_t Guild_pk = 0;
};

struct C2G_GUILD_REQUEST_CANCEL_ACK {
    std::uint16_t Result = 0;
    std::int64_t Guild_pk = 0;
};

// Requests the list of players who apply to the player's guild
struct C2G_GUILD_REQUEST_LIST_REQ {
    std::int64_t Guild_PK = 0;  // the player's own guild
};

struct C2G_GUILD_REQUEST_LIST_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildMasterRequestlist> RequestList{};
};

struct C2G_GUILD_TEXT_UPDATE_REQ {
    std::int8_t Type = 0;  // 1 introduction text, 2 notice
    String Text{};
};

struct C2G_GUILD_TEXT_UPDATE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// Leaves the guild
struct C2G_GUILD_WITHDRAWAL_REQ {
    std::int64_t Guild_pk = 0;  // the player's own guild
};

struct C2G_GUILD_WITHDRAWAL_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// Ignored by the client
struct C2G_GUILD_REQUEST_RESULT_ACK {
    std::uint16_t Result = 0;
    std::int8_t Answer = 0;
};

// Pushed by the server: the player was expelled
struct C2G_GUILD_OUT_RESULT_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

struct C2G_GUILD_GOLD_DONATE_REQ {
    std::int32_t Gold = 0;
};

struct C2G_GUILD_GOLD_DONATE_ACK {
    std::uint16_t Result = 0;
    std::int32_t User_DonateGold = 0;
    std::int32_t Guild_DonateGold = 0;
    std::int32_t Gold = 0;  // the player's gold after the donation
};

struct C2G_GUILD_MEMBERINFO_REQ {
    std::int64_t Guild_PK = 0;
};

struct C2G_GUILD_MEMBERINFO_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildMember> GuildMemberList{};
};

struct C2G_GUILD_JOIN_TYPE_REQ {
    std::int64_t Guild_PK = 0;  // the player's own guild
    std::int8_t Type = 0;       // the new join type: 1 open, 2 by approval
};

struct C2G_GUILD_JOIN_TYPE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// Pushed by the server: the player's position has changed
struct C2G_GUILD_POSITION_CHANGE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Position = 0;  // 0 member, 1 master, 2 sub-master
};

// Pushed by the server: a new day has begun for the guild
struct C2G_GUILD_INIT_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

}  // namespace ServerNet::Protocol::Tcp
