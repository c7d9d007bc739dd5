#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

struct SSoldierData {
    std::int64_t soldier_pk = 0;    // server id of the soldier; key of the roster
    std::int32_t soldier_code = 0;  // soldier table code
    std::int32_t level = 0;         // level (the level the screens show as "LV.")
    std::int32_t exp = 0;           // experience of that level
    std::int8_t transcend = 0;      // transcendence step
    std::int32_t enchant = 0;       // enchant level
    std::int32_t enchantexp = 0;    // enchant experience
};

struct SItemData {
    std::int64_t item_pk = 0;          // server id of the item
    std::int32_t item_code = 0;        // item table code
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

struct SMaterialItemData {
    std::int64_t item_pk = 0;    // server id of the stack
    std::int32_t item_code = 0;  // item table code
    std::int32_t itemcount = 0;  // number of items in the stack
};

struct DELETE_SOLDIER {
    std::int64_t DeleteSoldierPK = 0;               // server id of the removed soldier
    std::vector<std::int64_t> DeleteEquipItemPK{};  // server ids of the items the soldier wore
};

struct Defence_SoldierData {
    std::int64_t User_PK = 0;  // user id of the formation's owner
    std::int64_t PK = 0;       // server id of the soldier
    std::int32_t Code = 0;     // soldier table code
    std::int32_t Level = 0;    // level
    std::int32_t Enchant = 0;  // enchant level
    std::int8_t Place = 0;     // formation slot of the soldier, counted from 0
};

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

struct SClientCorrect {
    std::int32_t atk = 0;  // attack value
    std::int32_t def = 0;  // defence value
    std::int32_t hp = 0;   // hit-point value
};

}  // namespace ServerNet::Protocol::Tcp
