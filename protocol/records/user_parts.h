#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

// Pushed by the server at login: the attendance rewards of a returning player
struct C2G_USER_DATA_REWARD_ATTENDANCE_ACK {
    std::uint8_t Comeback_RewardNum = 0;  // rewards claimed so far
    DateTime Comeback_RewardDate{};       // when the last reward was claimed
};

// Pushed by the server at login: the attendance rewards of a new player
struct C2G_USER_DATA_NEW_ATTENDANCE_ACK {
    std::uint8_t NewUser_RewardNum = 0;  // rewards claimed so far
    DateTime NewUser_RewardDate{};       // when the last reward was claimed
};

// Ignored by the client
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

// Ignored by the client
struct C2G_USER_DATA_TUTORIALQUEST_ACK {
    STutorial TutorialQuest{};
};

// Pushed by the server: the parts of the game that are open. Bit n−1 of a mask stands for id n.
struct C2G_CLIENT_OPEN_FLAGS {
    std::int64_t PlayEventFlags = 0;
    std::int64_t ContentsFlags = 0;  // windows and modes
    std::uint8_t Check = 0;          // not read by the client
};

// Statistics of a finished battle. The server doesn't respond to them.
struct C2G_CLIENT_PLAY_INFO_REQ {
    std::uint8_t Type = 0;         // 1 dungeon, 2 raid, 3 siege, 4 arena, 6 destiny tower, 7 weekly dungeon, 8 crusade
    std::int32_t Value = 0;        // id of the dungeon for types 1, 6 and 7; otherwise 0
    std::uint8_t Kill = 0;         // number of enemies killed; always 1 in a raid
    std::int32_t CharDamage1 = 0;  // damage dealt by each of the first five allies
    std::int32_t CharDamage2 = 0;
    std::int32_t CharDamage3 = 0;
    std::int32_t CharDamage4 = 0;
    std::int32_t CharDamage5 = 0;
    std::int32_t CharAttack1 = 0;  // hits dealt by each of the first five allies
    std::int32_t CharAttack2 = 0;
    std::int32_t CharAttack3 = 0;
    std::int32_t CharAttack4 = 0;
    std::int32_t CharAttack5 = 0;
    std::vector<std::int32_t> CharAHp{};      // maximum hit points of each enemy
    std::vector<std::int32_t> CharAAtk{};     // hits dealt by each enemy
    std::vector<std::int32_t> CharADamage{};  // damage dealt by each enemy
};

// Enlarges the soldier inventory for crystals
struct C2G_USER_SOLDIERINVEN_UPGRADE_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_USER_SOLDIERINVEN_UPGRADE_ACK {
    std::uint16_t Result = 0;
    std::int16_t ChangeSoldierInven = 0;
    std::int32_t ChangeCash = 0;     // the player's free crystals after payment
    std::int32_t ChangeBuyCash = 0;  // the player's bought crystals after payment
    std::uint8_t Check = 0;          // not read by the client
};

// Enlarges the item inventory for crystals
struct C2G_USER_ITEMINVEN_UPGRADE_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_USER_ITEMINVEN_UPGRADE_ACK {
    std::uint16_t Result = 0;
    std::int16_t ChangeItemInven = 0;
    std::int32_t ChangeCash = 0;     // the player's free crystals after payment
    std::int32_t ChangeBuyCash = 0;  // the player's bought crystals after payment
    std::uint8_t Check = 0;          // not read by the client
};

struct C2G_SOLDIER_SALE_MULTI_REQ {
    std::vector<std::int64_t> SaleSoldierPK{};  // in the order in which they were selected
};

struct C2G_SOLDIER_SALE_MULTI_ACK {
    std::uint16_t Result = 0;
    std::vector<DELETE_SOLDIER> SaleSoldierList{};
    std::int32_t ChangeMoney = 0;       // the player's gold after the sale
    std::int32_t ChangeAurelLight = 0;  // the player's Aurel light after the sale
};

struct C2G_ITEM_SALE_MULTI_REQ {
    std::vector<std::int64_t> SaleItemPK{};  // in the order in which they were selected
};

struct C2G_ITEM_SALE_MULTI_ACK {
    std::uint16_t Result = 0;
    std::vector<std::int64_t> SaleItemPK{};
    std::int32_t ChangeMoney = 0;  // the player's gold after the sale
    std::int8_t Check = 0;         // not read by the client
};

// Claims the reward of a tutorial quest
struct C2G_USER_TUTORIALQUEST_REQ {
    std::int32_t Index = 0;  // key of the tutorial quest table
};

struct C2G_USER_TUTORIALQUEST_ACK {
    std::uint16_t Result = 0;
    std::int64_t Index = 0;  // key of the tutorial quest table
    // 2 gold, 3 free crystals, 4 honor; 5, 6, 11 and 12: the item in the tutorial quest table
    std::int32_t Type = 0;
    std::int32_t Code = 0;  // for currencies the player's new total, otherwise the amount
};

// Sends an inquiry to customer service
struct C2G_USER_ZENDESK_REQ {
    String data{};  // a JSON object of texts: uuid, nick, title, phone, email, comment, ver, device
};

struct C2G_USER_ZENDESK_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

struct C2G_USER_NICKNAME_CHANGE_REQ {
    String NickName{};
};

struct C2G_USER_NICKNAME_CHANGE_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeCash = 0;     // the player's free crystals after the change
    std::int32_t ChangeBuyCash = 0;  // the player's bought crystals after the change
    String NickName{};
};

// Closes the account
struct C2G_ACCOUNT_LEAVE_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_ACCOUNT_LEAVE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

struct C2G_ACCOUNT_EMAIL_INSERT_REQ {
    std::uint8_t Type = 0;
    String Id{};
    String Email{};
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_ACCOUNT_EMAIL_INSERT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

struct C2G_ACCOUNT_EMAIL_INFO_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_ACCOUNT_EMAIL_INFO_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Google = 0;    // not read by the client
    std::uint8_t FaceBook = 0;  // 1 if an e-mail address is registered there
    std::uint8_t Check = 0;     // not read by the client
};

// Pushed by the server: the Aurel piece event starts over
struct C2G_EC_NTF {
    std::int8_t Check = 0;  // not read by the client
};

}  // namespace ServerNet::Protocol::Tcp
