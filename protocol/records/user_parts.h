#pragma once
#include "../types.h"
#include "core.h"

namespace ServerNet::Protocol::Tcp {

// 0x2011
struct C2G_USER_DATA_REWARD_ATTENDANCE_ACK {
    std::uint8_t Comeback_RewardNum = 0;  // number of returning-player attendance rewards taken
    DateTime Comeback_RewardDate{};       // when the last returning-player attendance reward was taken
};

// 0x2012
struct C2G_USER_DATA_NEW_ATTENDANCE_ACK {
    std::uint8_t NewUser_RewardNum = 0;  // number of new-player attendance rewards taken
    DateTime NewUser_RewardDate{};       // when the last new-player attendance reward was taken
};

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

// 0x2018
struct C2G_USER_DATA_TUTORIALQUEST_ACK {
    STutorial TutorialQuest{};
};

// 0x0985
struct C2G_CLIENT_OPEN_FLAGS {
    std::int64_t PlayEventFlags = 0;  // the event mask; event id n is bit n−1
    std::int64_t ContentsFlags = 0;   // the content mask; content id n is bit n−1
    std::uint8_t Check = 0;           // not read by the client
};

// 0x0986
struct C2G_CLIENT_PLAY_INFO_REQ {
    std::uint8_t Type = 0;                    // kind of battle: 1 dungeon
    std::int32_t Value = 0;                   // code of the dungeon for kinds 1, 6 and 7; 0 for the others
    std::uint8_t Kill = 0;                    // number of enemies killed (a raid report always sends 1)
    std::int32_t CharDamage1 = 0;             // total damage dealt by the first allied character of the battle
    std::int32_t CharDamage2 = 0;             // the same for the second allied character
    std::int32_t CharDamage3 = 0;             // the same for the third
    std::int32_t CharDamage4 = 0;             // the same for the fourth
    std::int32_t CharDamage5 = 0;             // the same for the fifth
    std::int32_t CharAttack1 = 0;             // number of hits dealt by the first allied character
    std::int32_t CharAttack2 = 0;             // the same for the second
    std::int32_t CharAttack3 = 0;             // the same for the third
    std::int32_t CharAttack4 = 0;             // the same for the fourth
    std::int32_t CharAttack5 = 0;             // the same for the fifth
    std::vector<std::int32_t> CharAHp{};      // maximum hit points of each enemy character, cut to a whole number
    std::vector<std::int32_t> CharAAtk{};     // number of hits dealt by each enemy character, in the same order
    std::vector<std::int32_t> CharADamage{};  // total damage dealt by each enemy character
};

// 0x2040
struct C2G_USER_SOLDIERINVEN_UPGRADE_REQ {
    std::uint8_t Check = 0;  // the client always sends 1
};

// 0x2041
struct C2G_USER_SOLDIERINVEN_UPGRADE_ACK {
    std::uint16_t Result = 0;
    std::int16_t ChangeSoldierInven = 0;  // the soldier inventory's new capacity
    std::int32_t ChangeCash = 0;          // the player's free premium currency after payment
    std::int32_t ChangeBuyCash = 0;       // the player's bought premium currency after payment
    std::uint8_t Check = 0;               // not read by the client
};

// 0x2042
struct C2G_USER_ITEMINVEN_UPGRADE_REQ {
    std::uint8_t Check = 0;  // the client always sends 1
};

// 0x2043
struct C2G_USER_ITEMINVEN_UPGRADE_ACK {
    std::uint16_t Result = 0;
    std::int16_t ChangeItemInven = 0;  // the item inventory's new capacity
    std::int32_t ChangeCash = 0;       // the player's free premium currency after payment
    std::int32_t ChangeBuyCash = 0;    // the player's bought premium currency after payment
    std::uint8_t Check = 0;            // not read by the client
};

// 0x310F
struct C2G_SOLDIER_SALE_MULTI_REQ {
    std::vector<std::int64_t> SaleSoldierPK{};  // server ids of the soldiers to sell, in the order picked
};

// 0x3110
struct C2G_SOLDIER_SALE_MULTI_ACK {
    std::uint16_t Result = 0;
    std::vector<DELETE_SOLDIER> SaleSoldierList{};  // the sold soldiers
    std::int32_t ChangeMoney = 0;                   // the player's gold after the sale
    std::int32_t ChangeAurelLight = 0;              // the player's Aurel light after the sale
};

// 0x320E
struct C2G_ITEM_SALE_MULTI_REQ {
    std::vector<std::int64_t> SaleItemPK{};  // server ids of the items to sell, in the order picked
};

// 0x320F
struct C2G_ITEM_SALE_MULTI_ACK {
    std::uint16_t Result = 0;
    std::vector<std::int64_t> SaleItemPK{};  // server ids of the sold items
    std::int32_t ChangeMoney = 0;            // the player's gold after the sale
    std::int8_t Check = 0;                   // not read by the client
};

// 0x2050
struct C2G_USER_TUTORIALQUEST_REQ {
    std::int32_t Index = 0;  // index
};

// 0x2051
struct C2G_USER_TUTORIALQUEST_ACK {
    std::uint16_t Result = 0;
    std::int64_t Index = 0;  // index of the rewarded tutorial quest
    std::int32_t Type = 0;   // kind of reward
    std::int32_t Code = 0;   // the reward's amount, or the new total, by Type
};

// 0x2052
struct C2G_USER_ZENDESK_REQ {
    String data{};  // the inquiry as one JSON object text (see below)
};

// 0x2053
struct C2G_USER_ZENDESK_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// 0x2054
struct C2G_USER_NICKNAME_CHANGE_REQ {
    String NickName{};  // the new nickname as typed
};

// 0x2055
struct C2G_USER_NICKNAME_CHANGE_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeCash = 0;     // the player's free premium currency after the change
    std::int32_t ChangeBuyCash = 0;  // the player's bought premium currency after the change
    String NickName{};               // the new nickname
};

// 0x1015
struct C2G_ACCOUNT_LEAVE_REQ {
    std::int8_t Check = 0;  // the client always sends 1
};

// 0x1016
struct C2G_ACCOUNT_LEAVE_ACK {
    std::uint16_t Result = 0;
    std::int8_t Check = 0;  // not read by the client
};

// 0x1011
struct C2G_ACCOUNT_EMAIL_INSERT_REQ {
    std::uint8_t Type = 0;
    String Id{};
    String Email{};          // the e-mail address
    std::uint8_t Check = 0;  // the sender always puts 1
};

// 0x1012
struct C2G_ACCOUNT_EMAIL_INSERT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;  // not read by the client
};

// 0x1013
struct C2G_ACCOUNT_EMAIL_INFO_REQ {
    std::uint8_t Check = 0;  // the sender always puts 1
};

// 0x1014
struct C2G_ACCOUNT_EMAIL_INFO_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Google = 0;  // not read by the client
    std::uint8_t FaceBook = 0;
    std::uint8_t Check = 0;  // not read by the client
};

// 0x2060
struct C2G_EC_NTF {
    std::int8_t Check = 0;  // not read by the client
};

}  // namespace ServerNet::Protocol::Tcp
