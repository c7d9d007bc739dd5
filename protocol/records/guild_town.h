#pragma once
#include "../types.h"
#include "core.h"
#include "guild.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// One line of the guild's chat
struct SGuildChat {
    std::int64_t guild_pk = 0;
    std::int64_t seq = 0;  // sequence number of the line
    String nickname{};     // nickname of the author
    String chatmessage{};
    DateTime inserttime{};  // not read by the client
};

// Raises the level of a building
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

// The player's daily check-in at the guild
struct C2G_GUILD_AGIT_ATTENDANCE_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_GUILD_AGIT_ATTENDANCE_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildMember> CheckMemberList{};  // the members who have checked in
};

// Turns soldiers and items into gallons at the refinery
struct C2G_GUILD_COIN_MAKE_REQ {
    std::int64_t SoldierPK_1 = 0;  // server ids; 0 for an empty slot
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
    std::int32_t Coin = 0;                      // the player's gallons after the conversion
    std::int32_t Exp = 0;                       // the refinery's experience after the conversion
    std::vector<std::int64_t> SoldierPKList{};  // the soldiers used up, to be removed from the roster
    std::vector<std::int64_t> ItemPKList{};     // the items used up, to be removed from the inventory
};

struct C2G_GUILD_SKILL_EQUIP_REQ {
    std::int32_t Skill_1 = 0;  // keys of the guild skill table, one for each slot of the altar; 0 for an empty slot
    std::int32_t Skill_2 = 0;
    std::int32_t Skill_3 = 0;
    std::int32_t Skill_4 = 0;
    std::uint8_t check = 0;  // the game sends 1
};

struct C2G_GUILD_SKILL_EQUIP_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

struct C2G_GUILD_MARKET_BUY_REQ {
    std::int32_t Index = 0;  // key of the guild market table
};

struct C2G_GUILD_MARKET_BUY_ACK {
    std::uint16_t Result = 0;
    std::int8_t Cost_Type = 0;  // kind of price paid
    std::int32_t Cost_Value = 0;
    std::int8_t Reward_Type = 0;    // kind of goods received
    std::int32_t Reward_Value = 0;  // amount of goods received
    SSoldierData SoldierData{};
    SItemData ItemData{};
    SMaterialItemData MaterialItemData{};
    DateTime KeyMaxTime{};
    std::int32_t KeyCount = 0;
};

// Draws a piece of the guild puzzle
struct C2G_GUILD_PUZZLE_DRAW_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_GUILD_PUZZLE_DRAW_ACK {
    std::uint16_t Result = 0;
    std::int8_t Draw_Num = 0;         // the piece just drawn, 1 to 16
    SGuildPuzzle PuzzleInfo{};        // the puzzle after the draw
    std::int32_t Coin = 0;            // the player's gallons after the draw
    std::int16_t UserDraw_Count = 0;  // the player's draws today
};

struct C2G_GUILDCHAT_MESSAGE_REQ {
    String ChatMsg{};           // at most 40 characters, without banned words
    std::uint8_t SendType = 0;  // the game sends 1; C2G_CHAT_MESSAGE_REQ sends 0
};

struct C2G_GUILDCHAT_MESSAGE_ACK {
    std::int16_t Result = 0;
    std::uint8_t MessageType = 0;  // 1 and 3: ChatMsg is nickname, "\r\n", text; others: text alone
    std::int64_t NewSeq = 0;       // sequence number of the line
    String ChatMsg{};
};

// Requests the lines of the guild chat that the client hasn't received yet
struct C2G_REQUEST_GUILDMESSAGE_REQ {
    std::int64_t ChatSeq = 0;  // sequence number of the last line received
    std::uint8_t Check = 0;    // the game sends 1
};

struct C2G_REQUEST_GUILDMESSAGE_ACK {
    std::int16_t Result = 0;
    std::int64_t NewSeq = 0;            // not read by the client
    std::vector<SGuildChat> ChatMsg{};  // the lines, in order
};

// Pushed by the server at login
struct C2G_USER_DATA_GUILDMESSAGE_ACK {
    std::int64_t NewSeq = 0;            // not read by the client
    std::vector<SGuildChat> ChatMsg{};  // the lines, in order
};

}  // namespace ServerNet::Protocol::Tcp
