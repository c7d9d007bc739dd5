#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Strengthens a soldier by consuming others
struct C2G_SOLDIER_ENCHANT_REQ {
    std::int64_t EnchantSoldierPK = 0;
    std::vector<std::int64_t> MaterialSoldierPKList{};  // server ids of the soldiers consumed
    std::int8_t MaterialItemCount = 0;                  // how many these are, at most 127
};

struct C2G_SOLDIER_ENCHANT_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};                           // the soldier after the enchant
    std::vector<DELETE_SOLDIER> DeleteSoldierDataList{};  // soldiers consumed, each with the items it wore
    std::int32_t ChangeMoney = 0;                         // the player's gold after the enchant
    std::int8_t Check = 0;
};

struct C2G_SOLDIER_CHANGELEADER_REQ {
    std::int64_t SoldierPK = 0;  // server id of the new leader
};

struct C2G_SOLDIER_CHANGELEADER_ACK {
    std::uint16_t Result = 0;
    std::int64_t SoldierPK = 0;  // server id of the new leader
};

struct C2G_SOLDIER_EVOLUTION_REQ {
    std::int64_t EvolutionSoldierPK = 0;  // server id of the soldier to evolve
};

struct C2G_SOLDIER_EVOLUTION_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};            // the soldier after the evolution, with its new soldier code
    std::int64_t MaterialItemPK_1 = 0;     // first material item used; 0 when none
    std::int32_t MaterialItemCount_1 = 0;  // count left of the first material
    std::int64_t MaterialItemPK_2 = 0;     // second material item used; 0 when none
    std::int32_t MaterialItemCount_2 = 0;  // count left of the second material
    std::int64_t MaterialItemPK_3 = 0;     // third material item used; 0 when none
    std::int32_t MaterialItemCount_3 = 0;  // count left of the third material
    std::int32_t ChangeMoney = 0;          // the player's gold after the evolution
    std::int8_t Check = 0;
};

// Awakens a soldier by consuming another
struct C2G_SOLDIER_WAKEUP_REQ {
    std::int64_t WakeupSoldierPK = 0;
    std::int64_t MaterialSoldierPK = 0;  // server id of the soldier consumed
};

struct C2G_SOLDIER_WAKEUP_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};          // the soldier after the wake-up, with its new soldier code
    std::int64_t MaterialItemPK = 0;     // material item used
    std::int32_t MaterialItemCount = 0;  // count left of that material
    std::vector<DELETE_SOLDIER> SendDeleteSoldierDataList{};  // soldiers consumed, each with the items it wore
    std::int32_t ChangeMoney = 0;                             // the player's gold after the wake-up
    std::int8_t Check = 0;
};

// Transcends a soldier by consuming another
struct C2G_SOLDIER_TRANSCEND_REQ {
    std::int64_t SoldierPK1 = 0;  // server id of the soldier to transcend
    std::int64_t SoldierPK2 = 0;  // server id of the soldier consumed
};

struct C2G_SOLDIER_TRANSCEND_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};                           // the soldier after the transcendence
    std::vector<DELETE_SOLDIER> DeleteSoldierDataList{};  // soldiers consumed, each with the items it wore
    std::int32_t ChangeMoney = 0;                         // the player's gold after the transcendence
    std::int8_t Check = 0;
};

// Makes one new soldier of two, for Aurel light
struct C2G_SOLDIER_COMBINE_REQ {
    std::int64_t SoldierPK1 = 0;  // server id of the first soldier
    std::int64_t SoldierPK2 = 0;  // server id of the second soldier
};

struct C2G_SOLDIER_COMBINE_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};                           // the new soldier
    std::vector<DELETE_SOLDIER> DeleteSoldierDataList{};  // soldiers consumed, each with the items it wore
    std::int32_t ChangeMoney = 0;                         // the player's Aurel light after the combine
};

struct C2G_SOLDIER_SALE_REQ {
    std::int64_t SaleSoldierPK = 0;  // server id of the soldier to sell
    std::int8_t Check = 0;           // always 0
};

struct C2G_SOLDIER_SALE_ACK {
    std::uint16_t Result = 0;
    std::vector<DELETE_SOLDIER> SaleSoldierList{};
    std::int32_t ChangeMoney = 0;       // the player's gold after the sale
    std::int32_t ChangeAurelLight = 0;  // the player's Aurel light after the sale
};

// No packet id names this pair
struct C2G_SOLDIER_RANDOMLEVELUP_REQ {
    std::int64_t SoldierPK = 0;
};

struct C2G_SOLDIER_RANDOMLEVELUP_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};   // the soldier after the level-up
    std::int32_t ChangeCash = 0;  // premium currency amount
};

// Puts an item on a soldier, or takes it off
struct C2G_ITEM_EQUIP_REQ {
    std::int64_t SoldierPK = 0;
    std::int64_t ItemPK = 0;
    std::int8_t EquipType = 0;  // slot to fill (table type + 1), or slot to empty + 10
};

struct C2G_ITEM_EQUIP_ACK {
    std::uint16_t Result = 0;
    std::uint8_t ResultType = 0;    // 1 put on, 2 put on in place of DeleteItemPK, any other: taken off
    std::int64_t ChangeItemPK = 0;  // the item put on or taken off
    std::int64_t DeleteItemPK = 0;  // with ResultType 2, the item that was in the slot and is gone
    std::int64_t SoldierPK = 0;
    std::int8_t EquipType = 0;          // equipment part the item takes when put on
    std::int32_t ChangeAurelLight = 0;  // the player's Aurel light after taking an item off
    std::int8_t Check = 0;
};

// Makes a new item of two others and up to two materials
struct C2G_ITEM_PRODUCE_REQ {
    std::int8_t ProduceType = 0;             // craft rank of a skill book, or the item kind chosen in the guild factory
    std::int64_t MaterialItemPK_First = 0;   // first item consumed
    std::int64_t MaterialItemPK_Second = 0;  // second item consumed
    std::int64_t MaterialItemPK_Third = 0;   // first material item
    std::int64_t MaterialItemPK_Four = 0;    // second material item; 0 from skill-book crafting
};

struct C2G_ITEM_PRODUCE_ACK {
    std::uint16_t Result = 0;
    SItemData NewItem{};                             // the item produced
    std::vector<std::int64_t> DeleteItemDataList{};  // server ids of the items consumed
    std::int64_t MaterialItemPK = 0;                 // first material item
    std::int32_t MaterialItemCount = 0;              // count left of the first material; 0 removes it
    std::int32_t ChangeMoney = 0;                    // the player's gold after the production
    std::int8_t Check = 0;
    std::int64_t MaterialItemPK2 = 0;     // second material item
    std::int32_t MaterialItemCount2 = 0;  // count left of the second material; 0 removes it
};

// Promotes an item
struct C2G_ITEM_ADVANCE_REQ {
    std::int64_t ItemPK = 0;  // server id of the item to promote
    std::int8_t Type = 0;     // promotion option, 0 or 1
    std::int8_t Check = 0;    // always 0
};

struct C2G_ITEM_ADVANCE_ACK {
    std::uint16_t Result = 0;
    SItemData ChangeItem{};        // the item after the promotion
    std::int32_t ChangeMoney = 0;  // the player's gold after the promotion
    std::int8_t Check = 0;
};

// Strengthens an item by consuming others
struct C2G_ITEM_ENCHANT_REQ {
    std::int64_t EnchantItemPK = 0;
    std::vector<std::int64_t> MaterialItemPKList{};  // server ids of the items consumed
};

struct C2G_ITEM_ENCHANT_ACK {
    std::uint16_t Result = 0;
    SItemData ItemData{};                          // the item after the enchant
    std::vector<std::int64_t> DeleteItemPKList{};  // server ids of the items consumed
    std::int32_t ChangeMoney = 0;                  // the player's gold after the enchant
    std::int8_t Check = 0;
};

struct C2G_ITEM_SALE_REQ {
    std::int64_t SaleItemPK = 0;  // server id of the item to sell
};

struct C2G_ITEM_SALE_ACK {
    std::uint16_t Result = 0;
    std::int64_t SaleItemPK = 0;   // server id of the item sold
    std::int32_t ChangeMoney = 0;  // the player's gold after the sale
    std::int8_t Check = 0;
};

// Makes a better material item of several
struct C2G_MATERIALITEM_COMBINE_REQ {
    std::int32_t ItemCode = 0;  // table code of the material item that is used up
    std::int8_t Check = 0;      // always 1
};

struct C2G_MATERIALITEM_COMBINE_ACK {
    std::uint16_t Result = 0;
    std::vector<SMaterialItemData> MaterialItemDataList{};  // material items after the combine
    std::int32_t ChangeMoney = 0;                           // the player's gold after the combine
};

// Sent unasked: new entries of the item collection book
struct C2G_ITEM_COLLECTION_ACK {
    std::uint16_t Result = 0;
    std::vector<SItemCollection> ItemCollectionList{};  // item collection entries
};

// Sent unasked: new entries of the soldier collection book
struct C2G_SOLDIER_COLLECTION_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierCollection> SoldierCodeList{};  // soldier collection entries
    std::int32_t Count = 0;                             // the player's collection star count
};

// Sent unasked
struct C2G_REWARD_COLLECTION_ACK {
    std::uint16_t Result = 0;
    std::int64_t Collection_PK = 0;  // the collection entry
    std::int32_t RewardValue = 0;    // reward amount
};

}  // namespace ServerNet::Protocol::Tcp
