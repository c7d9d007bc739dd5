#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

// Sent unasked at login: the attendance rewards of a returning player
struct C2G_USER_DATA_REWARD_ATTENDANCE_ACK {
    std::uint8_t Comeback_RewardNum = 0;  // number of returning-player attendance rewards taken
    DateTime Comeback_RewardDate{};       // when the last returning-player attendance reward was taken
};

// Sent unasked at login: the attendance rewards of a new player
struct C2G_USER_DATA_NEW_ATTENDANCE_ACK {
    std::uint8_t NewUser_RewardNum = 0;  // number of new-player attendance rewards taken
    DateTime NewUser_RewardDate{};       // when the last new-player attendance reward was taken
};

// Carried, but without a meaning to the client
struct STutorial {
    std::uint8_t index_1 = 0;
    std::uint8_t index_2 = 0;
    std::uint8_t index_3 = 0;
    std::uint8_t index_4 = 0;
    std::uint8_t index_5 = 0;
    std::uint8_t index_6 = 0;
    std::uint8_t index_7 = 0;
    std::uint8_t index_8 = 0;
    std::uint8_t index_9 = 0;
    std::uint8_t index_10 = 0;
    std::uint8_t index_11 = 0;
    std::uint8_t index_12 = 0;
    std::uint8_t index_13 = 0;
};

// The client does not handle it
struct C2G_USER_DATA_TUTORIALQUEST_ACK {
    STutorial TutorialQuest{};
};

// Sent unasked: which parts of the game are open. Id n is bit n−1 of the 64-bit masks.
struct C2G_CLIENT_OPEN_FLAGS {
    std::int64_t PlayEventFlags = 0;
    std::int64_t ContentsFlags = 0;  // windows and modes
    std::uint8_t Check = 0;          // not read by the client
};

// Statistics of a finished battle; nothing answers them
struct C2G_CLIENT_PLAY_INFO_REQ {
    std::uint8_t Type = 0;         // 1 dungeon, 2 raid, 3 siege, 4 arena, 6 destiny tower, 7 weekly dungeon, 8 crusade
    std::int32_t Value = 0;        // code of the dungeon for kinds 1, 6 and 7; 0 for the others
    std::uint8_t Kill = 0;         // number of enemies killed (a raid report always sends 1)
    std::int32_t CharDamage1 = 0;  // damage dealt by each of the first five allies
    std::int32_t CharDamage2 = 0;
    std::int32_t CharDamage3 = 0;
    std::int32_t CharDamage4 = 0;
    std::int32_t CharDamage5 = 0;
    std::int32_t CharAttack1 = 0;  // hits dealt by each of them
    std::int32_t CharAttack2 = 0;
    std::int32_t CharAttack3 = 0;
    std::int32_t CharAttack4 = 0;
    std::int32_t CharAttack5 = 0;
    std::vector<std::int32_t> CharAHp{};      // maximum hit points of each enemy
    std::vector<std::int32_t> CharAAtk{};     // hits dealt by each enemy
    std::vector<std::int32_t> CharADamage{};  // damage dealt by each enemy
};

// Buys room for more soldiers
struct C2G_USER_SOLDIERINVEN_UPGRADE_REQ {
    std::uint8_t Check = 0;  // always 1
};

struct C2G_USER_SOLDIERINVEN_UPGRADE_ACK {
    std::uint16_t Result = 0;
    std::int16_t ChangeSoldierInven = 0;  // the soldier inventory's new capacity
    std::int32_t ChangeCash = 0;          // the player's free premium currency after payment
    std::int32_t ChangeBuyCash = 0;       // the player's bought premium currency after payment
    std::uint8_t Check = 0;               // not read by the client
};

// Buys room for more items
struct C2G_USER_ITEMINVEN_UPGRADE_REQ {
    std::uint8_t Check = 0;  // always 1
};

struct C2G_USER_ITEMINVEN_UPGRADE_ACK {
    std::uint16_t Result = 0;
    std::int16_t ChangeItemInven = 0;  // the item inventory's new capacity
    std::int32_t ChangeCash = 0;       // the player's free premium currency after payment
    std::int32_t ChangeBuyCash = 0;    // the player's bought premium currency after payment
    std::uint8_t Check = 0;            // not read by the client
};

struct C2G_SOLDIER_SALE_MULTI_REQ {
    std::vector<std::int64_t> SaleSoldierPK{};  // server ids of the soldiers to sell, in the order picked
};

struct C2G_SOLDIER_SALE_MULTI_ACK {
    std::uint16_t Result = 0;
    std::vector<DELETE_SOLDIER> SaleSoldierList{};
    std::int32_t ChangeMoney = 0;       // the player's gold after the sale
    std::int32_t ChangeAurelLight = 0;  // the player's Aurel light after the sale
};

struct C2G_ITEM_SALE_MULTI_REQ {
    std::vector<std::int64_t> SaleItemPK{};  // server ids of the items to sell, in the order picked
};

struct C2G_ITEM_SALE_MULTI_ACK {
    std::uint16_t Result = 0;
    std::vector<std::int64_t> SaleItemPK{};  // server ids of the sold items
    std::int32_t ChangeMoney = 0;            // the player's gold after the sale
    std::int8_t Check = 0;                   // not read by the client
};

// Claims the reward of a tutorial quest
struct C2G_USER_TUTORIALQUEST_REQ {
    std::int32_t Index = 0;  // the completed tutorial quest, by its table
};

struct C2G_USER_TUTORIALQUEST_ACK {
    std::uint16_t Result = 0;
    std::int64_t Index = 0;  // index of the rewarded tutorial quest
    // 2 gold, 3 free premium currency, 4 honor, 5, 6, 11 and 12 the item that the quest's table names
    std::int32_t Type = 0;
    std::int32_t Code = 0;  // the amount; for currencies the player's new total
};

// Sends an inquiry to customer service
struct C2G_USER_ZENDESK_REQ {
    String data{};  // JSON of texts: uuid, nick, title, phone, email, comment, ver, device
};

struct C2G_USER_ZENDESK_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

struct C2G_USER_NICKNAME_CHANGE_REQ {
    String NickName{};  // the new nickname as typed
};

struct C2G_USER_NICKNAME_CHANGE_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeCash = 0;     // the player's free premium currency after the change
    std::int32_t ChangeBuyCash = 0;  // the player's bought premium currency after the change
    String NickName{};               // the new nickname
};

// Closes the account
struct C2G_ACCOUNT_LEAVE_REQ {
    std::int8_t Check = 0;  // always 1
};

struct C2G_ACCOUNT_LEAVE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

struct C2G_ACCOUNT_EMAIL_INSERT_REQ {
    std::uint8_t Type = 0;
    String Id{};
    String Email{};          // the e-mail address
    std::uint8_t Check = 0;  // always 1
};

struct C2G_ACCOUNT_EMAIL_INSERT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_ACCOUNT_EMAIL_INFO_REQ {
    std::uint8_t Check = 0;  // always 1
};

struct C2G_ACCOUNT_EMAIL_INFO_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Google = 0;    // not read by the client
    std::uint8_t FaceBook = 0;  // 1 when an e-mail address is registered there
    std::uint8_t Check = 0;     // not read by the client
};

// Sent unasked: the Aurel piece event starts anew. Its body says nothing.
struct C2G_EC_NTF {
    std::int8_t Check = 0;  // not read by the client
};

}  // namespace ServerNet::Protocol::Tcp
