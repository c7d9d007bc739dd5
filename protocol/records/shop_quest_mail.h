#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Buys an offer with a currency of the game
struct C2G_SHOP_BUY_REQ {
    std::int32_t ShopIndex = 0;  // key of the shop table
    std::uint8_t FreeBuy = 0;    // 1 if the offer's free purchase is used
    std::uint8_t Check = 0;      // always 0
};

struct C2G_SHOP_BUY_ACK {
    std::uint16_t Result = 0;
    std::int32_t Store_Index = 0;
    std::int32_t Type = 0;   // kind of the goods: a ShopItemType
    std::int32_t Value = 0;  // for gold and dungeon tickets, the player's new total
    std::vector<SSoldierData> SoldierDataList{};
    std::vector<SItemData> ItemDataList{};
    std::int32_t Cost_Type = 0;      // 1 crystals, 2 gold, 3 honor, 19 arena points, 20 trophies, 21 Aurel light
    std::int32_t Cost_Value = 0;     // the player's new total of the currency paid
    std::int32_t BuyCost_Value = 0;  // for cost type 1, the player's new total of bought crystals
    std::int32_t Count = 0;
    std::vector<SMaterialItemData> MaterialItemList{};
    SShopTimeBuy ShopTimeBuy{};  // when the free purchases are possible again
    std::int32_t IsFreeBuyOk = 0;
    std::int32_t FreeBuyType = 0;
    std::int32_t ChangeMileage = 0;  // the player's summon mileage after the purchase
};

// Buys an offer for real money
struct C2G_SHOP_CASH_BUY_REQ {
    std::int32_t ShopIndex = 0;  // key of the shop table
};

// A part of an offer bought for real money
struct SShop {
    std::int32_t Store_Index = 0;
    std::int32_t Cost_Type = 0;  // 4 real money, 5 real money for a premium offer
    std::int32_t Cost = 0;
    std::int32_t Type = 0;  // 3 monthly package
    std::int32_t Value = 0;
    std::int32_t Vip_Exp = 0;
};

// The order of these fields, and of those of SShop, is an assumption. Servers may use another one.
struct C2G_SHOP_CASH_BUY_ACK {
    std::uint16_t Result = 0;
    std::int32_t Store_Index = 0;
    std::vector<SShop> Shoplist{};
    std::int8_t Vip_level = 0;
    std::int64_t Vip_Exp = 0;
    DateTime KeyMaxTime{};     // when the keys are full again
    std::int64_t BuyCash = 0;  // the player's new total of bought crystals
    std::vector<SSoldierData> SoldierDataList{};
    std::vector<SItemData> ItemDataList{};
};

struct C2G_USE_COUPON_REQ {
    std::int16_t Rewardcode = 0;
};

struct C2G_USE_COUPON_ACK {
    std::uint16_t Result = 0;
    std::int16_t Rewardcode = 0;
};

struct C2G_QUEST_COMPLETE_REQ {
    std::int16_t CompleteID = 0;  // id of the quest
};

struct C2G_QUEST_COMPLETE_ACK {
    std::uint16_t Result = 0;
    SQuest CompleteQuestData{};
    std::vector<SQuest> NextQuestDataList{};  // the quests that follow
    std::int32_t ChangeGold = 0;              // the player's new total
    std::int32_t ChangeHonor = 0;             // the player's new total
    std::int32_t ChangeCash = 0;              // the player's new total of free crystals
    std::int32_t UserLevel = 0;
    std::int32_t UserExp = 0;
    std::int32_t GlobalSkillPoint = 0;
    std::vector<SItemData> Reward_ItemDataList{};
    std::vector<SMaterialItemData> Reward_MaterialItemDataList{};
};

struct C2G_QUEST_UPDATE_REQ {
    std::int32_t QuestCode = 0;
};

// Pushed by the server whenever quests progress
struct C2G_QUEST_UPDATE_ACK {
    std::uint16_t Result = 0;
    std::vector<SQuest> UpdateQuestDataList{};
};

struct C2G_MAILBOX_LOAD_REQ {
    std::uint8_t Check = 0;  // the game sends 1
};

struct C2G_MAILBOX_LOAD_ACK {
    std::uint16_t Result = 0;
    std::vector<SMailBox> Mail{};
    DateTime ServerTime{};
};

struct C2G_MAILBOX_REWARDGET_REQ {
    std::int64_t Mailbox_pk = 0;
};

struct C2G_MAILBOX_REWARDGET_ACK {
    std::uint16_t Result = 0;
    std::int64_t Mailbox_pk = 0;
    // 1 keys, 2 gold, 3 honor, 4 free crystals, 5 soldier, 6 item, 7 material item, 8 gallons, 15 bought
    // crystals, 19 arena points, 20 trophies, 21 Aurel light, 22 dungeon tickets
    std::int8_t Type = 0;
    std::int32_t Value = 0;                // for the currencies, the player's new total
    SSoldierData SoldierData{};            // for type 5
    SItemData ItemData{};                  // for type 6
    SMaterialItemData MaterialItemData{};  // with its new count, for type 7
    DateTime ExpPortionEndTime{};
};

// For developers: sends a mail with a reward to the player's own mailbox
struct C2G_TEST_MAIL_INSERT_REQ {
    std::int16_t rewardcode = 0;
};

struct C2G_TEST_MAIL_INSERT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t check = 0;
};

// Claims a reward for time spent online
struct C2G_TR_ACCESSTIME_REWARD_REQ {
    std::uint8_t Process_Index = 0;
    std::uint8_t Check = 0;  // always 0
};

struct C2G_TR_ACCESSTIME_REWARD_ACK {
    std::uint16_t Result = 0;
    STR_AccessTime TR_AccessTime{};
    std::int8_t Item1_Type = 0;    // 1 free crystals, 2 gold, 3 honor, 4 keys, 5 to 12 MaterialItem1
    std::int32_t Item1_Value = 0;  // for a currency the player's new total, for a material item its new count
    std::int8_t Item2_Type = 0;    // the same for the second reward
    std::int32_t Item2_Value = 0;  // the same for the second reward
    SMaterialItemData MaterialItem1{};
    SMaterialItemData MaterialItem2{};
};

// Claims keys that are given out over time
struct C2G_TR_KEYREWARD_REWARD_REQ {
    std::int8_t Process_Index = 0;
    std::uint8_t Check = 0;  // always 0
};

struct C2G_TR_KEYREWARD_REWARD_ACK {
    std::uint16_t Result = 0;
    STR_KeyReward TR_KeyReward{};
};

}  // namespace ServerNet::Protocol::Tcp
