#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Strengthens a soldier by consuming others
struct C2G_SOLDIER_ENCHANT_REQ {
    std::int64_t EnchantSoldierPK = 0;
    std::vector<std::int64_t> MaterialSoldierPKList{};  // the soldiers to consume
    std::int8_t MaterialItemCount = 0;                  // their number
};

struct C2G_SOLDIER_ENCHANT_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};
    std::vector<DELETE_SOLDIER> DeleteSoldierDataList{};  // the soldiers consumed, each with the items it wore
    std::int32_t ChangeMoney = 0;                         // the player's gold after the enchant
    std::int8_t Check = 0;
};

struct C2G_SOLDIER_CHANGELEADER_REQ {
    std::int64_t SoldierPK = 0;  // the new leader
};

struct C2G_SOLDIER_CHANGELEADER_ACK {
    std::uint16_t Result = 0;
    std::int64_t SoldierPK = 0;  // the new leader
};

struct C2G_SOLDIER_EVOLUTION_REQ {
    std::int64_t EvolutionSoldierPK = 0;
};

struct C2G_SOLDIER_EVOLUTION_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};            // with its new soldier code
    std::int64_t MaterialItemPK_1 = 0;     // first material used; 0 for none
    std::int32_t MaterialItemCount_1 = 0;  // remaining count of the first material
    std::int64_t MaterialItemPK_2 = 0;     // second material used; 0 for none
    std::int32_t MaterialItemCount_2 = 0;  // remaining count of the second material
    std::int64_t MaterialItemPK_3 = 0;     // third material used; 0 for none
    std::int32_t MaterialItemCount_3 = 0;  // remaining count of the third material
    std::int32_t ChangeMoney = 0;          // the player's gold after the evolution
    std::int8_t Check = 0;
};

// Awakens a soldier by consuming another
struct C2G_SOLDIER_WAKEUP_REQ {
    std::int64_t WakeupSoldierPK = 0;
    std::int64_t MaterialSoldierPK = 0;  // the soldier to consume
};

struct C2G_SOLDIER_WAKEUP_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};                               // with its new soldier code
    std::int64_t MaterialItemPK = 0;                          // the material used
    std::int32_t MaterialItemCount = 0;                       // remaining count of the material
    std::vector<DELETE_SOLDIER> SendDeleteSoldierDataList{};  // the soldiers consumed, each with the items it wore
    std::int32_t ChangeMoney = 0;                             // the player's gold after the awakening
    std::int8_t Check = 0;
};

// Transcends a soldier by consuming another
struct C2G_SOLDIER_TRANSCEND_REQ {
    std::int64_t SoldierPK1 = 0;  // the soldier to transcend
    std::int64_t SoldierPK2 = 0;  // the soldier to consume
};

struct C2G_SOLDIER_TRANSCEND_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};
    std::vector<DELETE_SOLDIER> DeleteSoldierDataList{};  // the soldiers consumed, each with the items it wore
    std::int32_t ChangeMoney = 0;                         // the player's gold after transcending
    std::int8_t Check = 0;
};

// Combines two soldiers into a new one for Aurel light
struct C2G_SOLDIER_COMBINE_REQ {
    std::int64_t SoldierPK1 = 0;
    std::int64_t SoldierPK2 = 0;
};

struct C2G_SOLDIER_COMBINE_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};
    std::vector<DELETE_SOLDIER> DeleteSoldierDataList{};  // the soldiers consumed, each with the items it wore
    std::int32_t ChangeMoney = 0;                         // the player's Aurel light after combining
};

struct C2G_SOLDIER_SALE_REQ {
    std::int64_t SaleSoldierPK = 0;
    std::int8_t Check = 0;  // always 0
};

struct C2G_SOLDIER_SALE_ACK {
    std::uint16_t Result = 0;
    std::vector<DELETE_SOLDIER> SaleSoldierList{};
    std::int32_t ChangeMoney = 0;       // the player's gold after the sale
    std::int32_t ChangeAurelLight = 0;  // the player's Aurel light after the sale
};

// This request and its response have no packet id
struct C2G_SOLDIER_RANDOMLEVELUP_REQ {
    std::int64_t SoldierPK = 0;
};

struct C2G_SOLDIER_RANDOMLEVELUP_ACK {
    std::uint16_t Result = 0;
    SSoldierData SoldierData{};
    std::int32_t ChangeCash = 0;  // the player's crystals
};

// Equips a soldier with an item, or takes the item off
struct C2G_ITEM_EQUIP_REQ {
    std::int64_t SoldierPK = 0;
    std::int64_t ItemPK = 0;
    std::int8_t EquipType = 0;  // the slot, counted from 1; to take the item off, its slot + 10
};

struct C2G_ITEM_EQUIP_ACK {
    std::uint16_t Result = 0;
    std::uint8_t ResultType = 0;    // 1 put on, 2 put on in place of DeleteItemPK, otherwise taken off
    std::int64_t ChangeItemPK = 0;  // the item put on or taken off
    std::int64_t DeleteItemPK = 0;  // for ResultType 2, the item that was in the slot; it is lost
    std::int64_t SoldierPK = 0;
    std::int8_t EquipType = 0;          // the slot of an item that was put on
    std::int32_t ChangeAurelLight = 0;  // the player's Aurel light, which taking an item off costs
    std::int8_t Check = 0;
};

// Makes a new item from two skill books or one piece of equipment, and up to two materials
struct C2G_ITEM_PRODUCE_REQ {
    std::int8_t ProduceType = 0;             // the recipe: an eRareItemType
    std::int64_t MaterialItemPK_First = 0;   // first item to consume
    std::int64_t MaterialItemPK_Second = 0;  // second item to consume; 0 for equipment
    std::int64_t MaterialItemPK_Third = 0;   // first material
    std::int64_t MaterialItemPK_Four = 0;    // second material; 0 for none
};

struct C2G_ITEM_PRODUCE_ACK {
    std::uint16_t Result = 0;
    SItemData NewItem{};
    std::vector<std::int64_t> DeleteItemDataList{};  // the items consumed
    std::int64_t MaterialItemPK = 0;                 // first material
    std::int32_t MaterialItemCount = 0;              // remaining count of the first material; 0 removes it
    std::int32_t ChangeMoney = 0;                    // the player's gold after the production
    std::int8_t Check = 0;
    std::int64_t MaterialItemPK2 = 0;     // second material
    std::int32_t MaterialItemCount2 = 0;  // remaining count of the second material; 0 removes it
};

// Promotes an item
struct C2G_ITEM_ADVANCE_REQ {
    std::int64_t ItemPK = 0;
    std::int8_t Type = 0;   // which of the two promotions, 0 or 1
    std::int8_t Check = 0;  // always 0
};

struct C2G_ITEM_ADVANCE_ACK {
    std::uint16_t Result = 0;
    SItemData ChangeItem{};
    std::int32_t ChangeMoney = 0;  // the player's gold after the promotion
    std::int8_t Check = 0;
};

// Strengthens an item by consuming others
struct C2G_ITEM_ENCHANT_REQ {
    std::int64_t EnchantItemPK = 0;
    std::vector<std::int64_t> MaterialItemPKList{};  // the items to consume
};

struct C2G_ITEM_ENCHANT_ACK {
    std::uint16_t Result = 0;
    SItemData ItemData{};
    std::vector<std::int64_t> DeleteItemPKList{};  // the items consumed
    std::int32_t ChangeMoney = 0;                  // the player's gold after the enchant
    std::int8_t Check = 0;
};

struct C2G_ITEM_SALE_REQ {
    std::int64_t SaleItemPK = 0;
};

struct C2G_ITEM_SALE_ACK {
    std::uint16_t Result = 0;
    std::int64_t SaleItemPK = 0;
    std::int32_t ChangeMoney = 0;  // the player's gold after the sale
    std::int8_t Check = 0;
};

// Combines several material items into a better one
struct C2G_MATERIALITEM_COMBINE_REQ {
    std::int32_t ItemCode = 0;  // the material item to use up
    std::int8_t Check = 0;      // the game sends 1
};

struct C2G_MATERIALITEM_COMBINE_ACK {
    std::uint16_t Result = 0;
    std::vector<SMaterialItemData> MaterialItemDataList{};  // the material items concerned, with their new counts
    std::int32_t ChangeMoney = 0;                           // the player's gold after the combine
};

// Pushed by the server: new entries of the item collection
struct C2G_ITEM_COLLECTION_ACK {
    std::uint16_t Result = 0;
    std::vector<SItemCollection> ItemCollectionList{};
};

// Pushed by the server: new entries of the soldier collection
struct C2G_SOLDIER_COLLECTION_ACK {
    std::uint16_t Result = 0;
    std::vector<SSoldierCollection> SoldierCodeList{};
    std::int32_t Count = 0;  // the player's collection stars
};

// Pushed by the server; the game ignores it
struct C2G_REWARD_COLLECTION_ACK {
    std::uint16_t Result = 0;
    std::int64_t Collection_PK = 0;
    std::int32_t RewardValue = 0;
};

}  // namespace ServerNet::Protocol::Tcp
