#pragma once
#include "../types.h"
#include "core.h"
#include "guild.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// One line of the guild's chat
struct SGuildChat {
    std::int64_t guild_pk = 0;
    std::int64_t seq = 0;   // the line's sequence number
    String nickname{};      // the writer's nickname
    String chatmessage{};   // the line's text
    DateTime inserttime{};  // not read by the client
};

// Raises the level of one building
struct C2G_GUILD_AGIT_UPGRADE_REQ {
    std::int8_t Type = 0;  // the building: 1 castle, 2 market, 3 altar, 4 refinery
};

struct C2G_GUILD_AGIT_UPGRADE_ACK {
    std::uint16_t Result = 0;
    std::int32_t Gold = 0;       // the guild's donated gold after the upgrade
    std::int32_t Use_Gold = 0;   // the building's use_gold after the upgrade
    std::int8_t Type = 0;        // the building upgraded: 1 castle, 2 market, 3 altar, 4 refinery
    std::int8_t Level = 0;       // the building's new level
    std::int16_t MaxMember = 0;  // the guild's maximum number of members
};

// Checks in at the guild for the day
struct C2G_GUILD_AGIT_ATTENDANCE_REQ {
    std::int8_t Check = 0;  // always 1
};

struct C2G_GUILD_AGIT_ATTENDANCE_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildMember> CheckMemberList{};  // the members who have attended
};

// Gives soldiers and items to the refinery
struct C2G_GUILD_COIN_MAKE_REQ {
    std::int64_t SoldierPK_1 = 0;  // server ids; an empty slot is 0
    std::int64_t SoldierPK_2 = 0;
    std::int64_t SoldierPK_3 = 0;
    std::int64_t SoldierPK_4 = 0;
    std::int64_t SoldierPK_5 = 0;
    std::int64_t ItemPK_1 = 0;
    std::int64_t ItemPK_2 = 0;
    std::int64_t ItemPK_3 = 0;
    std::int64_t ItemPK_4 = 0;
    std::int64_t ItemPK_5 = 0;
};

struct C2G_GUILD_COIN_MAKE_ACK {
    std::uint16_t Result = 0;
    std::int32_t Coin = 0;                      // the player's gallon after the conversion
    std::int32_t Exp = 0;                       // the refinery's experience after the conversion
    std::vector<std::int64_t> SoldierPKList{};  // the soldiers consumed; removed from the roster
    std::vector<std::int64_t> ItemPKList{};     // the items consumed; removed from the inventory
};

struct C2G_GUILD_SKILL_EQUIP_REQ {
    std::int32_t Skill_1 = 0;  // guild skills in the altar's slots, as indices of their table (0 empty)
    std::int32_t Skill_2 = 0;
    std::int32_t Skill_3 = 0;
    std::int32_t Skill_4 = 0;
    std::uint8_t check = 0;  // always 1
};

struct C2G_GUILD_SKILL_EQUIP_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // written to the log only
};

struct C2G_GUILD_MARKET_BUY_REQ {
    std::int32_t Index = 0;  // the offer, as a key of the guild market table
};

struct C2G_GUILD_MARKET_BUY_ACK {
    std::uint16_t Result = 0;
    std::int8_t Cost_Type = 0;      // kind of price paid
    std::int32_t Cost_Value = 0;    // price paid
    std::int8_t Reward_Type = 0;    // kind of goods received
    std::int32_t Reward_Value = 0;  // amount of goods received
    SSoldierData SoldierData{};
    SItemData ItemData{};
    SMaterialItemData MaterialItemData{};
    DateTime KeyMaxTime{};
    std::int32_t KeyCount = 0;
};

// Draws a piece of the guild's puzzle
struct C2G_GUILD_PUZZLE_DRAW_REQ {
    std::int8_t Check = 0;  // always 1
};

struct C2G_GUILD_PUZZLE_DRAW_ACK {
    std::uint16_t Result = 0;
    std::int8_t Draw_Num = 0;         // the piece just drawn, 1 to 16
    SGuildPuzzle PuzzleInfo{};        // the guild puzzle after the draw; replaces the client's copy
    std::int32_t Coin = 0;            // the player's gallon after the draw
    std::int16_t UserDraw_Count = 0;  // the player's own draw count
};

struct C2G_GUILDCHAT_MESSAGE_REQ {
    String ChatMsg{};           // the line, free of banned words, at most 40 characters
    std::uint8_t SendType = 0;  // always 1 (the general chat request sends 0)
};

struct C2G_GUILDCHAT_MESSAGE_ACK {
    std::int16_t Result = 0;
    std::uint8_t MessageType = 0;  // 1 and 3: ChatMsg is nickname, "\r\n", text; others: text alone
    std::int64_t NewSeq = 0;       // the line's sequence number
    String ChatMsg{};              // the line
};

// Asks for the guild chat's lines since the last one received
struct C2G_REQUEST_GUILDMESSAGE_REQ {
    std::int64_t ChatSeq = 0;  // the last number in the client's list of received guild chat numbers
    std::uint8_t Check = 0;    // always 1
};

struct C2G_REQUEST_GUILDMESSAGE_ACK {
    std::int16_t Result = 0;
    std::int64_t NewSeq = 0;            // not read by the client
    std::vector<SGuildChat> ChatMsg{};  // the lines, in order
};

// Sent unasked at login
struct C2G_USER_DATA_GUILDMESSAGE_ACK {
    std::int64_t NewSeq = 0;            // not read by the client
    std::vector<SGuildChat> ChatMsg{};  // the lines, in order
};

}  // namespace ServerNet::Protocol::Tcp
