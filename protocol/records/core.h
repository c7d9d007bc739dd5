#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// One soldier: of the player's roster, or of another player who is looked at
struct SSoldierData {
    std::int64_t soldier_pk = 0;  // server id of the soldier; key of the roster
    std::int32_t soldier_code = 0;
    std::int32_t level = 0;     // level (the level the screens show as "LV.")
    std::int32_t exp = 0;       // experience of that level
    std::int8_t transcend = 0;  // transcendence step
    std::int32_t enchant = 0;
    std::int32_t enchantexp = 0;  // enchant experience
};

// One equipment item: of the player's inventory, or of another player
struct SItemData {
    std::int64_t item_pk = 0;
    std::int32_t item_code = 0;
    std::int64_t equiped_soldier = 0;  // server id of the soldier that wears the item
    std::int8_t equiped_type = 0;      // equipment part
    std::int32_t mainoption = 0;       // main option code
    std::int32_t mainvalue = 0;        // main option value
    std::int32_t suboption1 = 0;       // first sub-option code
    std::int32_t suboption1value = 0;  // first sub-option value
    std::int32_t suboption2 = 0;       // second sub-option code
    std::int32_t suboption2value = 0;  // second sub-option value
    std::int8_t enchant = 0;           // enchant level of the item
    std::int32_t enchant_exp = 0;      // enchant experience of the item
};

// One stack of material items
struct SMaterialItemData {
    std::int64_t item_pk = 0;  // server id of the stack
    std::int32_t item_code = 0;
    std::int32_t itemcount = 0;  // number of items in the stack
};

// A soldier that left the roster (used up, sold, combined), with the items it wore, which leave with it
struct DELETE_SOLDIER {
    std::int64_t DeleteSoldierPK = 0;               // server id of the removed soldier
    std::vector<std::int64_t> DeleteEquipItemPK{};  // server ids of the items the soldier wore
};

// One soldier of a stored defence formation
struct Defence_SoldierData {
    std::int64_t User_PK = 0;  // user id of the formation's owner
    std::int64_t PK = 0;
    std::int32_t Code = 0;
    std::int32_t Level = 0;
    std::int32_t Enchant = 0;
    std::int8_t Place = 0;  // formation slot of the soldier, counted from 0
};

// The items worn by one soldier of a defence formation: entry i of every list describes item i
struct Defence_SoldierItemData {
    std::int64_t User_PK = 0;                          // user id of the formation's owner
    std::int64_t SPK = 0;                              // server id of the soldier wearing the items
    std::vector<std::int64_t> Item_PK{};               // server id of each item
    std::vector<std::int32_t> Item_Code{};             // item table code of each item
    std::vector<std::int8_t> Item_Equiped_Type{};      // equipment part of each item, counted from 1
    std::vector<std::int32_t> Item_Mainoption{};       // main option code of each item
    std::vector<std::int32_t> Item_Mainvalue{};        // main option value of each item
    std::vector<std::int32_t> Item_Suboption1{};       // first sub-option code of each item
    std::vector<std::int32_t> Item_Suboption1value{};  // first sub-option value of each item
    std::vector<std::int32_t> Item_Suboption2{};       // second sub-option code of each item
    std::vector<std::int32_t> Item_Suboption2value{};  // second sub-option value of each item
    std::vector<std::int8_t> Item_Enchant{};           // enchant level of each item
};

// Stat values that one side brings into an arena or siege battle
struct SClientCorrect {
    std::int32_t atk = 0;  // attack value
    std::int32_t def = 0;  // defence value
    std::int32_t hp = 0;   // hit-point value
};

}  // namespace ServerNet::Protocol::Tcp
