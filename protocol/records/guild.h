#pragma once
#include "../types.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

struct SGuildRequest {
    std::int64_t guild_pk = 0;          // the guild's id
    String name{};                      // guild name
    String text{};                      // guild introduction text
    std::int8_t emblem = 0;             // emblem number
    std::int16_t level = 0;             // guild level
    std::int16_t member_count = 0;      // current number of members
    std::int16_t max_member_count = 0;  // maximum number of members
    std::int8_t type = 0;               // not read by the client
};

struct SGuildMasterRequestlist {
    std::int64_t user_pk = 0;             // the applicant's user id
    std::int64_t guild_pk = 0;            // the guild applied to
    String nickname{};                    // the applicant's nickname
    std::int32_t leadersoldier_code = 0;  // code of the applicant's leader soldier
    std::int32_t level = 0;               // the applicant's player level
    DateTime last_access_time{};          // not read by the client
    DateTime last_logout_time{};          // not read by the client
};

struct SGuildCastle {
    std::int64_t guild_pk = 0;  // the guild's id
    std::int8_t level = 0;      // castle level
    std::int32_t use_gold = 0;  // gold used for the building, kept with it
};

struct SGuildMarket {
    std::int64_t guild_pk = 0;  // the guild's id
    std::int8_t level = 0;      // market level; an offer of the market opens at its unlock level
    std::int32_t use_gold = 0;  // gold used for the building, kept with it
};

struct SGuildTemple {
    std::int64_t guild_pk = 0;  // the guild's id
    std::int8_t level = 0;      // altar level
    std::int32_t use_gold = 0;  // gold used for the building, kept with it
};

struct SGuildCoinMake {
    std::int64_t guild_pk = 0;  // the guild's id
    std::int8_t level = 0;      // refinery level
    std::int32_t use_gold = 0;  // gold used for the building, kept with it
    std::int32_t exp = 0;       // refinery experience
};

struct SGuildPuzzle {
    std::int64_t guild_pk = 0;     // the guild's id
    std::int64_t draw_1 = 0;       // piece 1: not 0 once drawn
    std::int64_t draw_2 = 0;       // piece 2: not 0 once drawn
    std::int64_t draw_3 = 0;       // piece 3: not 0 once drawn
    std::int64_t draw_4 = 0;       // piece 4: not 0 once drawn
    std::int64_t draw_5 = 0;       // piece 5: not 0 once drawn
    std::int64_t draw_6 = 0;       // piece 6: not 0 once drawn
    std::int64_t draw_7 = 0;       // piece 7: not 0 once drawn
    std::int64_t draw_8 = 0;       // piece 8: not 0 once drawn
    std::int64_t draw_9 = 0;       // piece 9: not 0 once drawn
    std::int64_t draw_10 = 0;      // piece 10: not 0 once drawn
    std::int64_t draw_11 = 0;      // piece 11: not 0 once drawn
    std::int64_t draw_12 = 0;      // piece 12: not 0 once drawn
    std::int64_t draw_13 = 0;      // piece 13: not 0 once drawn
    std::int64_t draw_14 = 0;      // piece 14: not 0 once drawn
    std::int64_t draw_15 = 0;      // piece 15: not 0 once drawn
    std::int64_t draw_16 = 0;      // piece 16: not 0 once drawn; all 16 not 0 is a finished puzzle
    std::int8_t draw_count = 0;    // the guild's draw count
    std::int8_t reward_index = 0;  // the puzzle's reward, a key of the guild puzzle reward table
};

// 0x8307
struct C2G_GUILD_JOIN_REQ {
    std::int8_t Answer = 0;    // 1 accept, 2 refuse
    std::int64_t user_pk = 0;  // the applicant
};

// 0x8308
struct C2G_GUILD_JOIN_ACK {
    std::uint16_t Result = 0;
    SGuildMember GuildMemberInfo{};  // the accepted applicant as a new member
};

// 0x8311
struct C2G_GUILD_OUT_REQ {
    std::int64_t user_pk = 0;  // the member to expel
};

// 0x8312
struct C2G_GUILD_OUT_ACK {
    std::uint16_t Result = 0;
    std::int64_t User_PK = 0;  // the expelled member, removed from the member list
};

// 0x8313
struct C2G_GUILD_REQUEST_REQ {
    std::int64_t Guild_pk = 0;  // the guild applied to
};

// 0x8314
struct C2G_GUILD_REQUEST_ACK {
    std::uint16_t Result = 0;
    SGuildRequest GuildRequest{};                 // the guild applied to
    SGuild GuildInfo{};                           // the guild joined, when Check is 2
    std::vector<SGuildMember> GuildMemberList{};  // its members, when Check is 2
    std::int8_t Check = 0;                        // 2: the player joined at once
};

// 0x8315
struct C2G_GUILD_INFO_REQ {
    std::int8_t Check = 0;  // always 1
};

// 0x8316
struct C2G_GUILD_INFO_ACK {
    std::uint16_t Result = 0;
    std::int8_t JoinCheck = 0;                    // 1
    SGuild GuildInfo{};                           // the player's guild
    std::vector<SGuildMember> GuildMemberList{};  // its members
    std::vector<SGuildRequest> RequestList{};     // the guilds the player has applied to
    SGuildCastle CastleInfo{};                    // castle building state
    SGuildMarket MarketInfo{};                    // market building state
    SGuildTemple TempleInfo{};                    // altar building state
    SGuildCoinMake CoinMakeInfo{};                // refinery building state
    SGuildPuzzle PuzzleInfo{};                    // guild puzzle state
};

// 0x8317
struct C2G_GUILD_FIND_REQ {
    String Name{};  // guild name searched for; "0" when the search field is empty
};

// 0x8318
struct C2G_GUILD_FIND_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildRequest> GuildInfoList{};  // the guilds found
};

// 0x8321
struct C2G_GUILD_REQUEST_CANCEL_REQ {
    std::int64_t Guild_pk = 0;  // the guild whose application is withdrawn
};

// 0x8322
struct C2G_GUILD_REQUEST_CANCEL_ACK {
    std::uint16_t Result = 0;
    std::int64_t Guild_pk = 0;  // the guild whose application was withdrawn
};

// 0x8323
struct C2G_GUILD_REQUEST_LIST_REQ {
    std::int64_t Guild_PK = 0;  // the player's own guild
};

// 0x8324
struct C2G_GUILD_REQUEST_LIST_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildMasterRequestlist> RequestList{};  // the players applying to the guild
};

// 0x8325
struct C2G_GUILD_TEXT_UPDATE_REQ {
    std::int8_t Type = 0;  // 1 introduction text, 2 notice
    String Text{};         // the new text
};

// 0x8326
struct C2G_GUILD_TEXT_UPDATE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // written to the log only
};

// 0x8327
struct C2G_GUILD_WITHDRAWAL_REQ {
    std::int64_t Guild_pk = 0;  // the player's own guild
};

// 0x8328
struct C2G_GUILD_WITHDRAWAL_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// 0x8341
struct C2G_GUILD_REQUEST_RESULT_ACK {
    std::uint16_t Result = 0;
    std::int8_t Answer = 0;
};

// 0x8351
struct C2G_GUILD_OUT_RESULT_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// 0x8361
struct C2G_GUILD_GOLD_DONATE_REQ {
    std::int32_t Gold = 0;  // gold to donate
};

// 0x8362
struct C2G_GUILD_GOLD_DONATE_ACK {
    std::uint16_t Result = 0;
    std::int32_t User_DonateGold = 0;   // the player's total donated gold
    std::int32_t Guild_DonateGold = 0;  // the guild's total donated gold
    std::int32_t Gold = 0;              // the player's gold after the donation
};

// 0x8363
struct C2G_GUILD_MEMBERINFO_REQ {
    std::int64_t Guild_PK = 0;  // the guild whose members are shown
};

// 0x8364
struct C2G_GUILD_MEMBERINFO_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildMember> GuildMemberList{};  // the members of that guild
};

// 0x8365
struct C2G_GUILD_JOIN_TYPE_REQ {
    std::int64_t Guild_PK = 0;  // the player's own guild
    std::int8_t Type = 0;       // the new join type: 1 free, 2 by approval
};

// 0x8366
struct C2G_GUILD_JOIN_TYPE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// 0x8367
struct C2G_GUILD_POSITION_CHANGE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Position = 0;  // not read by the client
};

// 0x8385
struct C2G_GUILD_INIT_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

}  // namespace ServerNet::Protocol::Tcp
