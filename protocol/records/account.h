#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

// 0x1003
struct C2G_ACCOUNT_LOGIN_REQ {
    std::int8_t Account_Type = 0;  // account kind of the login
    String Account{};              // account id; "0" when Account_Type is 0
    String AuthKey{};              // always the empty string, so field 3 is present with length 0
    String CountryCode{};          // country of the device
    String ModelName{};            // model name of the device
    std::int8_t AccessType = 0;    // login access type
    String Ip{};
    String Memory{};  // the device's system memory size in megabytes, as decimal text
    String Cert{};
    String UDID{};  // the client's game version label from its build setting
    String Rooting{};
    std::int64_t Size = 0;
};

// 0x1004
struct C2G_ACCOUNT_LOGIN_ACK {
    std::uint16_t Result = 0;
    std::uint8_t UserExist = 0;  // not 0 when the account already has a user
    std::uint8_t Tutorial = 0;   // tutorial flag of the user
    String Account{};            // account id as the server holds it
    std::int8_t AccessType = 0;  // login access type of the account
};

// 0x1007
struct C2G_ACCOUNT_KICKOUT_ACK {
    std::int8_t Check = 0;  // reason; 2 selects one notice text, every other value another
};

// 0x100A
struct C2G_ACCOUNT_INTERLOCK_REQ {
    String ChangeID{};           // account id to link to (the platform game-services account's e-mail)
    std::int8_t AccessType = 0;  // access type of that login kind
};

// 0x100B
struct C2G_ACCOUNT_INTERLOCK_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// 0x2003
struct C2G_USER_CREATE_REQ {
    String NickName{};  // chosen nickname
};

// 0x2004
struct C2G_USER_CREATE_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// 0x2021
struct C2G_USER_TUTORIAL_REQ {
    std::int64_t SideTutorial = 0;  // bit set of the tutorials to mark: one bit per tutorial
};

// 0x2022
struct C2G_USER_TUTORIAL_ACK {
    std::uint16_t Result = 0;
    std::int64_t SideTutorial = 0;            // bit set of all finished tutorials
    std::vector<SSoldierData> SoldierData{};  // soldiers, one sub-message each
    std::vector<SItemData> ItemData{};        // items, one sub-message each
};

// 0x0980
struct C2G_SERVER_HEARTBEAT_REQ {
    std::uint8_t Ping = 0;  // set by the server; the client does not use it
};

// 0x0981
struct C2G_SERVER_HEARTBEAT_ACK {
    std::uint8_t Pong = 0;  // always 1
};

// 0x0901
struct C2G_SERVER_TIME_REQ {
    std::uint8_t Check = 0;  // always 1
};

// 0x0902
struct C2G_SERVER_TIME_ACK {
    std::uint16_t Result = 0;
    DateTime CurrentServerTime{};  // current server time
};

// 0x1008
struct C2G_SERVER_VERSION_REQ {
    std::int32_t Version_First = 0;   // first number of the client version
    std::int32_t Version_Second = 0;  // second number of the client version
    std::int32_t Version_Third = 0;   // third number of the client version
    std::uint8_t Check = 0;           // always 1
};

// 0x1009
struct C2G_SERVER_VERSION_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// 0x0903
struct C2G_CLIENT_REPORT_REQ {
    String Report{};  // report text
};

// 0x0904
struct C2G_CLIENT_REPORT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// 0x0905
struct C2G_PROCESS_EVENT_REQ {
    std::uint8_t Check = 0;  // always 1
};

struct SInGameEvent {
    std::int16_t eventtype = 0;   // kind of event, an EVENT_TYPE value
    float value = 0;              // the event's value
    String countrycode{};         // country code
    DateTime starttime{};         // date of the event
    std::int32_t start_hour = 0;  // hour of the start
    std::int32_t start_min = 0;   // minute of the start
    std::int32_t end_hour = 0;    // hour of the end
    std::int32_t end_min = 0;     // minute of the end
};

// 0x0906
struct C2G_PROCESS_EVENT_ACK {
    std::uint16_t Result = 0;
    std::vector<SInGameEvent> Process_Event{};  // the events, one sub-message each
};

// 0x4507
struct C2G_REVIEW_REQ {
    std::uint8_t Review = 0;  // always 1
};

// 0x4508
struct C2G_REVIEW_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Review = 0;  // review flag
    std::int32_t Cash = 0;    // the player's free premium currency after the reward
};

struct SKeyData {
    std::int64_t key_pk = 0;           // id of the key record
    std::int32_t key_count = 0;        // number of keys
    DateTime key_Max_time{};           // time at which the keys are full again; always written
    std::int32_t siege_key_count = 0;  // number of siege keys
    DateTime siege_key_Max_time{};     // time at which the siege keys are full again; always written
};

// 0x2027
struct C2G_VIP_LEVELUP_ACK {
    std::uint16_t Result = 0;
    std::int8_t Vip_Level = 0;  // VIP level
    std::int64_t Vip_Exp = 0;   // VIP experience
    SKeyData KeyData{};         // key state; always written
};

// 0x2025
struct C2G_BOARD_LEVELUP_REQ {
    std::int8_t BoardType = 0;  // formation board chosen in the popup
    std::int8_t Check = 0;      // always 1
};

// 0x2026
struct C2G_BOARD_LEVELUP_ACK {
    std::uint16_t Result = 0;
    std::int8_t BoardType = 0;     // formation board
    std::int8_t BoardLevel = 0;    // its new level
    std::int32_t ChangeMoney = 0;  // the player's gold after the upgrade
    std::int8_t Check = 0;
};

// 0x3501
struct C2G_KEY_LOAD_ACK {
    std::uint16_t Result = 0;
    SKeyData KeyData{};     // the player's keys; always written
    DateTime ServerTime{};  // current server time
};

}  // namespace ServerNet::Protocol::Tcp
