#pragma once
#include "../types.h"
#include "core.h"
#include "guild.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

struct SGuildChat {
    std::int64_t guild_pk = 0;  // the guild's id
    std::int64_t seq = 0;       // the line's sequence number
    String nickname{};          // the writer's nickname
    String chatmessage{};       // the line's text
    DateTime inserttime{};      // not read by the client
};

// 0x8371
struct C2G_GUILD_AGIT_UPGRADE_REQ {
    std::int8_t Type = 0;  // the building: 1 castle, 2 market, 3 altar, 4 refinery
};

// 0x8372
struct C2G_GUILD_AGIT_UPGRADE_ACK {
    std::uint16_t Result = 0;
    std::int32_t Gold = 0;       // the guild's donated gold after the upgrade
    std::int32_t Use_Gold = 0;   // the building's use_gold after the upgrade
    std::int8_t Type = 0;        // the building upgraded: 1 castle, 2 market, 3 altar, 4 refinery
    std::int8_t Level = 0;       // the building's new level
    std::int16_t MaxMember = 0;  // the guild's maximum number of members
};

// 0x8373
struct C2G_GUILD_AGIT_ATTENDANCE_REQ {
    std::int8_t Check = 0;  // always 1
};

// 0x8374
struct C2G_GUILD_AGIT_ATTENDANCE_ACK {
    std::uint16_t Result = 0;
    std::vector<SGuildMember> CheckMemberList{};  // the members who have attended
};

// 0x8375
struct C2G_GUILD_COIN_MAKE_REQ {
    std::int64_t SoldierPK_1 = 0;  // server id of the soldier in slot 1
    std::int64_t SoldierPK_2 = 0;  // server id of the soldier in slot 2
    std::int64_t SoldierPK_3 = 0;  // server id of the soldier in slot 3
    std::int64_t SoldierPK_4 = 0;  // server id of the soldier in slot 4
    std::int64_t SoldierPK_5 = 0;  // server id of the soldier in slot 5
    std::int64_t ItemPK_1 = 0;     // item id in slot 1
    std::int64_t ItemPK_2 = 0;     // item id in slot 2
    std::int64_t ItemPK_3 = 0;     // item id in slot 3
    std::int64_t ItemPK_4 = 0;     // item id in slot 4
    std::int64_t ItemPK_5 = 0;     // item id in slot 5
};

// 0x8376
struct C2G_GUILD_COIN_MAKE_ACK {
    std::uint16_t Result = 0;
    std::int32_t Coin = 0;                      // the player's gallon after the conversion
    std::int32_t Exp = 0;                       // the refinery's experience after the conversion
    std::vector<std::int64_t> SoldierPKList{};  // the soldiers consumed; removed from the roster
    std::vector<std::int64_t> ItemPKList{};     // the items consumed; removed from the inventory
};

// 0x8377
struct C2G_GUILD_SKILL_EQUIP_REQ {
    std::int32_t Skill_1 = 0;  // guild skill in slot 1, as a guild-skill table index (0 empty)
    std::int32_t Skill_2 = 0;  // guild skill in slot 2, as a guild-skill table index (0 empty)
    std::int32_t Skill_3 = 0;  // guild skill in slot 3, as a guild-skill table index (0 empty)
    std::int32_t Skill_4 = 0;  // guild skill in slot 4, as a guild-skill table index (0 empty)
    std::uint8_t check = 0;    // always 1
};

// 0x8378
struct C2G_GUILD_SKILL_EQUIP_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // written to the log only
};

// 0x8381
struct C2G_GUILD_MARKET_BUY_REQ {
    std::int32_t Index = 0;  // the offer, as a key of the guild market table
};

// 0x8382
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

// 0x8383
struct C2G_GUILD_PUZZLE_DRAW_REQ {
    std::int8_t Check = 0;  // always 1
};

// 0x8384
struct C2G_GUILD_PUZZLE_DRAW_ACK {
    std::uint16_t Result = 0;
    std::int8_t Draw_Num = 0;         // the piece just drawn, 1 to 16
    SGuildPuzzle PuzzleInfo{};        // the guild puzzle after the draw; replaces the client's copy
    std::int32_t Coin = 0;            // the player's gallon after the draw
    std::int16_t UserDraw_Count = 0;  // the player's own draw count
};

// 0x4509
struct C2G_GUILDCHAT_MESSAGE_REQ {
    String ChatMsg{};           // the line
    std::uint8_t SendType = 0;  // always 1 (the general chat request sends 0)
};

// 0x450A
struct C2G_GUILDCHAT_MESSAGE_ACK {
    std::int16_t Result = 0;
    std::uint8_t MessageType = 0;  // 1 or 3
    std::int64_t NewSeq = 0;       // the line's sequence number
    String ChatMsg{};              // the line
};

// 0x450B
struct C2G_REQUEST_GUILDMESSAGE_REQ {
    std::int64_t ChatSeq = 0;  // the last number in the client's list of received guild chat numbers
    std::uint8_t Check = 0;    // always 1
};

// 0x450C
struct C2G_REQUEST_GUILDMESSAGE_ACK {
    std::int16_t Result = 0;
    std::int64_t NewSeq = 0;            // not read by the client
    std::vector<SGuildChat> ChatMsg{};  // the lines, in order
};

// 0x2013
struct C2G_USER_DATA_GUILDMESSAGE_ACK {
    std::int64_t NewSeq = 0;            // not read by the client
    std::vector<SGuildChat> ChatMsg{};  // the lines, in order
};

}  // namespace ServerNet::Protocol::Tcp
