#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// 0x3301
struct C2G_SHOP_BUY_REQ {
    std::int32_t ShopIndex = 0;  // shop offer (store index) to buy
    std::uint8_t FreeBuy = 0;    // 1 for the offer's free purchase, 0 for a paid one
    std::uint8_t Check = 0;      // the client leaves it 0, so the field is absent
};

// 0x3302
struct C2G_SHOP_BUY_ACK {
    std::uint16_t Result = 0;
    std::int32_t Store_Index = 0;                 // the offer bought
    std::int32_t Type = 0;                        // kind of goods
    std::int32_t Value = 0;                       // for kinds 1 and 22
    std::vector<SSoldierData> SoldierDataList{};  // soldiers obtained
    std::vector<SItemData> ItemDataList{};        // items obtained
    std::int32_t Cost_Type = 0;                   // currency paid
    std::int32_t Cost_Value = 0;                  // the player's new total of the currency paid
    std::int32_t BuyCost_Value = 0;               // for cost kind 1, the player's new total of bought premium currency
    std::int32_t Count = 0;
    std::vector<SMaterialItemData> MaterialItemList{};  // material items obtained
    SShopTimeBuy ShopTimeBuy{};                         // the free-purchase timers after the purchase
    std::int32_t IsFreeBuyOk = 0;
    std::int32_t FreeBuyType = 0;
    std::int32_t ChangeMileage = 0;  // the player's new summon mileage total
};

// 0x3303
struct C2G_SHOP_CASH_BUY_REQ {
    std::int32_t ShopIndex = 0;  // shop offer (store index) to buy for money
};

// One offer that a purchase for money delivered
struct SShop {
    std::int32_t Store_Index = 0;
    std::int32_t Cost_Type = 0;
    std::int32_t Cost = 0;
    std::int32_t Type = 0;
    std::int32_t Value = 0;
    std::int32_t Vip_Exp = 0;
};

// 0x3304. The order of its fields, and of those of SShop, is assumed.
struct C2G_SHOP_CASH_BUY_ACK {
    std::uint16_t Result = 0;
    std::int32_t Store_Index = 0;   // the offer bought
    std::vector<SShop> Shoplist{};  // what it delivered
    std::int8_t Vip_level = 0;
    std::int64_t Vip_Exp = 0;
    DateTime KeyMaxTime{};                        // end of the larger key store
    std::int64_t BuyCash = 0;                     // the player's new total of bought premium currency
    std::vector<SSoldierData> SoldierDataList{};  // soldiers obtained
    std::vector<SItemData> ItemDataList{};        // items obtained
};

// 0x4801
struct C2G_USE_COUPON_REQ {
    std::int16_t Rewardcode = 0;  // reward code of the coupon
};

// 0x4802
struct C2G_USE_COUPON_ACK {
    std::uint16_t Result = 0;
    std::int16_t Rewardcode = 0;  // reward code granted
};

// 0x4901
struct C2G_QUEST_COMPLETE_REQ {
    std::int16_t CompleteID = 0;  // id of the completed quest, sent as a 16-bit value
};

// 0x4902
struct C2G_QUEST_COMPLETE_ACK {
    std::uint16_t Result = 0;
    SQuest CompleteQuestData{};               // the completed quest
    std::vector<SQuest> NextQuestDataList{};  // the quests that follow it
    std::int32_t ChangeGold = 0;              // the player's new gold total (a total, despite the name)
    std::int32_t ChangeHonor = 0;             // the player's new honor total
    std::int32_t ChangeCash = 0;              // the player's new total of free premium currency
    std::int32_t UserLevel = 0;               // the player's level
    std::int32_t UserExp = 0;                 // the player's experience
    std::int32_t GlobalSkillPoint = 0;
    std::vector<SItemData> Reward_ItemDataList{};                  // reward items
    std::vector<SMaterialItemData> Reward_MaterialItemDataList{};  // reward material items
};

// 0x4903
struct C2G_QUEST_UPDATE_REQ {
    std::int32_t QuestCode = 0;  // quest code
};

// 0x4904
struct C2G_QUEST_UPDATE_ACK {
    std::uint16_t Result = 0;
    std::vector<SQuest> UpdateQuestDataList{};  // quests whose progress or state changed
};

// 0x3701
struct C2G_MAILBOX_LOAD_REQ {
    std::uint8_t Check = 0;  // the client always sends 1
};

// 0x3702
struct C2G_MAILBOX_LOAD_ACK {
    std::uint16_t Result = 0;
    std::vector<SMailBox> Mail{};  // the mails
    DateTime ServerTime{};         // the server's current time
};

// 0x3703
struct C2G_MAILBOX_REWARDGET_REQ {
    std::int64_t Mailbox_pk = 0;  // id of the mail
};

// 0x3704
struct C2G_MAILBOX_REWARDGET_ACK {
    std::uint16_t Result = 0;
    std::int64_t Mailbox_pk = 0;           // id of the mail
    std::int8_t Type = 0;                  // kind of reward
    std::int32_t Value = 0;                // for the currency kinds
    SSoldierData SoldierData{};            // soldier received, for kind 5
    SItemData ItemData{};                  // item received, for kind 6
    SMaterialItemData MaterialItemData{};  // material item with its new count, for kind 7
    DateTime ExpPortionEndTime{};
};

// 0x3705
struct C2G_TEST_MAIL_INSERT_REQ {
    std::int16_t rewardcode = 0;  // reward code of the test mail
};

// 0x3706
struct C2G_TEST_MAIL_INSERT_ACK {
    std::uint16_t Result = 0;
    std::uint8_t check = 0;
};

// 0x2028
struct C2G_TR_ACCESSTIME_REWARD_REQ {
    std::uint8_t Process_Index = 0;  // step to claim
    std::uint8_t Check = 0;          // the client leaves it 0, so the field is absent
};

// 0x2029
struct C2G_TR_ACCESSTIME_REWARD_ACK {
    std::uint16_t Result = 0;
    STR_AccessTime TR_AccessTime{};     // the player's connection-time progress after the claim
    std::int8_t Item1_Type = 0;         // kind of the first reward
    std::int32_t Item1_Value = 0;       // for kinds 1 to 4, the player's new total of that currency
    std::int8_t Item2_Type = 0;         // kind of the second reward, same kinds
    std::int32_t Item2_Value = 0;       // as Item1_Value, for the second reward
    SMaterialItemData MaterialItem1{};  // material item of the first reward
    SMaterialItemData MaterialItem2{};  // material item of the second reward
};

// 0x202A
struct C2G_TR_KEYREWARD_REWARD_REQ {
    std::int8_t Process_Index = 0;  // step to claim
    std::uint8_t Check = 0;         // the client leaves it 0, so the field is absent
};

// 0x202B
struct C2G_TR_KEYREWARD_REWARD_ACK {
    std::uint16_t Result = 0;
    STR_KeyReward TR_KeyReward{};  // the key reward progress after the claim
};

}  // namespace ServerNet::Protocol::Tcp
