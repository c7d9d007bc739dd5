#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

struct C2G_ACCOUNT_LOGIN_REQ {
    std::int8_t Account_Type = 0;  // 0 guest, 1 known account id, 2 e-mail address
    String Account{};              // account id; "0" when Account_Type is 0
    String AuthKey{};              // always std::string(): present and empty
    String CountryCode{};          // country of the device
    String ModelName{};            // model name of the device
    std::int8_t AccessType = 0;    // login access type: 2 guest, 4 e-mail address, 0 known account id
    String Ip{};
    String Memory{};  // memory of the device in megabytes, as digits
    String Cert{};
    String UDID{};  // the game's version
    String Rooting{};
    std::int64_t Size = 0;
};

// Tells whether the account already has a user
struct C2G_ACCOUNT_LOGIN_ACK {
    std::uint16_t Result = 0;
    std::uint8_t UserExist = 0;  // 0 when a nickname must be chosen first
    std::uint8_t Tutorial = 0;
    String Account{};            // account id as the server holds it
    std::int8_t AccessType = 0;  // login access type of the account
};

// The server logs the player out
struct C2G_ACCOUNT_KICKOUT_ACK {
    std::int8_t Check = 0;  // 2: the server shuts down; otherwise the account has logged in on another device
};

// Links the account to another way of logging in
struct C2G_ACCOUNT_INTERLOCK_REQ {
    String ChangeID{};           // email address of the platform account
    std::int8_t AccessType = 0;  // login access type of the platform account: 4
};

struct C2G_ACCOUNT_INTERLOCK_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// Creates the user of an account that has none yet
struct C2G_USER_CREATE_REQ {
    String NickName{};  // chosen nickname
};

struct C2G_USER_CREATE_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// Marks tutorials as finished
struct C2G_USER_TUTORIAL_REQ {
    std::int64_t SideTutorial = 0;  // one bit per tutorial
};

struct C2G_USER_TUTORIAL_ACK {
    std::uint16_t Result = 0;
    std::int64_t SideTutorial = 0;  // bit set of all finished tutorials
    std::vector<SSoldierData> SoldierData{};
    std::vector<SItemData> ItemData{};
};

// Sent by the server; the client answers at once
struct C2G_SERVER_HEARTBEAT_REQ {
    std::uint8_t Ping = 0;
};

struct C2G_SERVER_HEARTBEAT_ACK {
    std::uint8_t Pong = 0;  // the game sends 1
};

struct C2G_SERVER_TIME_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_SERVER_TIME_ACK {
    std::uint16_t Result = 0;
    DateTime CurrentServerTime{};
};

// Asks whether this version of the game may play
struct C2G_SERVER_VERSION_REQ {
    std::int32_t Version_First = 0;
    std::int32_t Version_Second = 0;
    std::int32_t Version_Third = 0;
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_SERVER_VERSION_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

struct C2G_CLIENT_REPORT_REQ {
    String Report{};
};

struct C2G_CLIENT_REPORT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// Requests the timed events that are running now
struct C2G_PROCESS_EVENT_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

// The effect of a timed event
enum class EVENT_TYPE : std::int32_t {
    DUNGEON_GOLD = 0,
    DUNGEON_EXP = 1,
    DUNGEON_ROULETTE = 4,
    AUREL_PIECE = 5,
    ENCHANT_SOLDIER_GOLD = 11,
    ENCHANT_SOLDIER_EXP = 12,
    ENCHANT_ITEM_GOLD = 13,
    ENCHANT_ITEM_EXP = 14,
    SHOP = 51,
    FREE_PASS_DUNGEON = 61,
    FREE_PASS_DESTINY = 63,
    FREE_PASS_ALL = 64,
    FREE_PASS_ANCIENTTEMPLE = 65,
    FREE_PASS_BURNINGCRUSADE = 66,
    EVENT_71 = 71,
    EVENT_72 = 72,
    GOLDENWEEK = 81,
    EVENT_SOLDIER_COMBINE = 1001,
    EVENT_SKILLBOOK_COMBINE = 1002,
    EVENT_SOLDIER_GACHA_X1 = 1003,
    EVENT_SOLDIER_GACHA_X11 = 1004,
    EVENT_ITEM_GACHA_X1 = 1005,
    EVENT_ITEM_GACHA_X11 = 1006,
    EVENT_ACCESSORY_GACHA_X1 = 1007,
    EVENT_ACCESSORY_GACHA_X11 = 1008,
};

// A timed event. It runs on the day of starttime, between the two given times of day.
struct SInGameEvent {
    std::int16_t eventtype = 0;  // an EVENT_TYPE
    float value = 0;
    String countrycode{};
    DateTime starttime{};  // only the date counts
    std::int32_t start_hour = 0;
    std::int32_t start_min = 0;
    std::int32_t end_hour = 0;
    std::int32_t end_min = 0;
};

struct C2G_PROCESS_EVENT_ACK {
    std::uint16_t Result = 0;
    std::vector<SInGameEvent> Process_Event{};
};

// Claims the reward for reviewing the game
struct C2G_REVIEW_REQ {
    std::uint8_t Review = 0;  // the game sends 1
};

struct C2G_REVIEW_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Review = 0;
    std::int32_t Cash = 0;  // the player's free crystals after the reward
};

// The player's keys, which pay for entering battles, and siege keys. Both kinds grow again with time.
struct SKeyData {
    std::int64_t key_pk = 0;
    std::int32_t key_count = 0;
    DateTime key_Max_time{};  // time at which the keys are full again
    std::int32_t siege_key_count = 0;
    DateTime siege_key_Max_time{};  // time at which the siege keys are full again
};

// Pushed by the server when the VIP level rises
struct C2G_VIP_LEVELUP_ACK {
    std::uint16_t Result = 0;
    std::int8_t Vip_Level = 0;
    std::int64_t Vip_Exp = 0;
    SKeyData KeyData{};
};

// Raises the level of a formation board
struct C2G_BOARD_LEVELUP_REQ {
    std::int8_t BoardType = 0;
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_BOARD_LEVELUP_ACK {
    std::uint16_t Result = 0;
    std::int8_t BoardType = 0;
    std::int8_t BoardLevel = 0;    // its new level
    std::int32_t ChangeMoney = 0;  // the player's gold after the upgrade
    std::int8_t Check = 0;
};

// Pushed by the server when the keys change
struct C2G_KEY_LOAD_ACK {
    std::uint16_t Result = 0;
    SKeyData KeyData{};
    DateTime ServerTime{};
};

}  // namespace ServerNet::Protocol::Tcp
