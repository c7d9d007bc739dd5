#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Buys an offer with the game's own currencies
struct C2G_SHOP_BUY_REQ {
    std::int32_t ShopIndex = 0;  // shop offer (store index) to buy
    std::uint8_t FreeBuy = 0;    // 1 for the offer's free purchase, 0 for a paid one
    std::uint8_t Check = 0;      // always 0
};

struct C2G_SHOP_BUY_ACK {
    std::uint16_t Result = 0;
    std::int32_t Store_Index = 0;  // the offer bought
    // 1 gold, 5 one soldier, 6 one item, 7 material items, 8 eleven soldiers, 9 eleven items, 22 dungeon tickets
    std::int32_t Type = 0;
    std::int32_t Value = 0;                       // for kinds 1 and 22, the player's new total
    std::vector<SSoldierData> SoldierDataList{};  // soldiers obtained
    std::vector<SItemData> ItemDataList{};        // items obtained
    std::int32_t Cost_Type = 0;   // 1 premium currency, 2 gold, 3 honor, 19 arena points, 20 trophies, 21 Aurel light
    std::int32_t Cost_Value = 0;  // the player's new total of the currency paid
    std::int32_t BuyCost_Value = 0;  // for cost kind 1, the player's new total of bought premium currency
    std::int32_t Count = 0;
    std::vector<SMaterialItemData> MaterialItemList{};  // material items obtained
    SShopTimeBuy ShopTimeBuy{};                         // the free-purchase timers after the purchase
    std::int32_t IsFreeBuyOk = 0;
    std::int32_t FreeBuyType = 0;
    std::int32_t ChangeMileage = 0;  // the player's new summon mileage total
};

// Buys an offer for money
struct C2G_SHOP_CASH_BUY_REQ {
    std::int32_t ShopIndex = 0;  // shop offer (store index) to buy
};

// One thing that a purchase for money delivered
struct SShop {
    std::int32_t Store_Index = 0;
    std::int32_t Cost_Type = 0;  // 4 money, 5 money for a premium offer
    std::int32_t Cost = 0;
    std::int32_t Type = 0;  // 3 the monthly package
    std::int32_t Value = 0;
    std::int32_t Vip_Exp = 0;
};

// The order of these fields, and of those of SShop, is assumed: no server's answer was at hand.
struct C2G_SHOP_CASH_BUY_ACK {
    std::uint16_t Result = 0;
    std::int32_t Store_Index = 0;  // the offer bought
    std::vector<SShop> Shoplist{};
    std::int8_t Vip_level = 0;
    std::int64_t Vip_Exp = 0;
    DateTime KeyMaxTime{};     // when the keys are full again
    std::int64_t BuyCash = 0;  // the player's new total of bought premium currency
    std::vector<SSoldierData> SoldierDataList{};
    std::vector<SItemData> ItemDataList{};
};

struct C2G_USE_COUPON_REQ {
    std::int16_t Rewardcode = 0;  // reward code of the coupon
};

struct C2G_USE_COUPON_ACK {
    std::uint16_t Result = 0;
    std::int16_t Rewardcode = 0;  // reward code granted
};

struct C2G_QUEST_COMPLETE_REQ {
    std::int16_t CompleteID = 0;  // id of the completed quest, sent as a 16-bit value
};

struct C2G_QUEST_COMPLETE_ACK {
    std::uint16_t Result = 0;
    SQuest CompleteQuestData{};               // the completed quest
    std::vector<SQuest> NextQuestDataList{};  // the quests that follow it
    std::int32_t ChangeGold = 0;              // the player's new gold total
    std::int32_t ChangeHonor = 0;             // the player's new honor total
    std::int32_t ChangeCash = 0;              // the player's new total of free premium currency
    std::int32_t UserLevel = 0;
    std::int32_t UserExp = 0;  // the player's experience
    std::int32_t GlobalSkillPoint = 0;
    std::vector<SItemData> Reward_ItemDataList{};
    std::vector<SMaterialItemData> Reward_MaterialItemDataList{};
};

struct C2G_QUEST_UPDATE_REQ {
    std::int32_t QuestCode = 0;
};

// Sent unasked whenever quests progress
struct C2G_QUEST_UPDATE_ACK {
    std::uint16_t Result = 0;
    std::vector<SQuest> UpdateQuestDataList{};  // quests whose progress or state changed
};

struct C2G_MAILBOX_LOAD_REQ {
    std::uint8_t Check = 0;  // always 1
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
    // 1 keys, 2 gold, 3 honor, 4 free premium currency, 5 soldier, 6 item, 7 material item, 8 gallon, 15 bought premium
    // currency, 19 arena points, 20 trophies, 21 Aurel light, 22 dungeon tickets
    std::int8_t Type = 0;
    std::int32_t Value = 0;                // for the currencies, the player's new total
    SSoldierData SoldierData{};            // soldier received, for kind 5
    SItemData ItemData{};                  // item received, for kind 6
    SMaterialItemData MaterialItemData{};  // material item with its new count, for kind 7
    DateTime ExpPortionEndTime{};
};

// For developers: puts a mail with a reward into the player's own mailbox
struct C2G_TEST_MAIL_INSERT_REQ {
    std::int16_t rewardcode = 0;  // reward code of the test mail
};

struct C2G_TEST_MAIL_INSERT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t check = 0;
};

// Claims a reward for time spent online
struct C2G_TR_ACCESSTIME_REWARD_REQ {
    std::uint8_t Process_Index = 0;  // step to claim
    std::uint8_t Check = 0;          // always 0
};

struct C2G_TR_ACCESSTIME_REWARD_ACK {
    std::uint16_t Result = 0;
    STR_AccessTime TR_AccessTime{};     // the player's connection-time progress after the claim
    std::int8_t Item1_Type = 0;         // 1 free premium currency, 2 gold, 3 honor, 4 keys, 5 to 12 MaterialItem1
    std::int32_t Item1_Value = 0;       // for a currency the player's new total, for a material item its new count
    std::int8_t Item2_Type = 0;         // kind of the second reward, same kinds
    std::int32_t Item2_Value = 0;       // as Item1_Value, for the second reward
    SMaterialItemData MaterialItem1{};  // material item of the first reward
    SMaterialItemData MaterialItem2{};  // material item of the second reward
};

// Claims keys that are given out over time
struct C2G_TR_KEYREWARD_REWARD_REQ {
    std::int8_t Process_Index = 0;  // step to claim
    std::uint8_t Check = 0;         // always 0
};

struct C2G_TR_KEYREWARD_REWARD_ACK {
    std::uint16_t Result = 0;
    STR_KeyReward TR_KeyReward{};  // the key reward progress after the claim
};

}  // namespace ServerNet::Protocol::Tcp
