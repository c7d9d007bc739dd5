#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// A soldier, either the player's own or that of another player
struct SSoldierData {
    std::int64_t soldier_pk = 0;  // server id of the soldier
    std::int32_t soldier_code = 0;
    std::int32_t level = 0;       // the level that the screens show as "LV."
    std::int32_t exp = 0;         // total experience over all levels
    std::int8_t transcend = 0;    // how often it was transcended
    std::int32_t enchant = 0;     // enchant level, which the screens show as "+5"
    std::int32_t enchantexp = 0;  // total experience for enchanting, counted from +0
};

// An equipment item, either the player's own or that of another player
struct SItemData {
    std::int64_t item_pk = 0;
    std::int32_t item_code = 0;
    std::int64_t equiped_soldier = 0;  // server id of the soldier that wears the item
    std::int8_t equiped_type = 0;      // the slot in which it is worn, 1 to 5; 0 if nobody wears it
    std::int32_t mainoption = 0;       // the stat that the main option raises
    std::int32_t mainvalue = 0;        // by how much it raises the stat
    std::int32_t suboption1 = 0;
    std::int32_t suboption1value = 0;
    std::int32_t suboption2 = 0;
    std::int32_t suboption2value = 0;
    std::int8_t enchant = 0;       // enchant level, which the screens show as "+5"
    std::int32_t enchant_exp = 0;  // total experience for enchanting, counted from +0
};

// A stack of material items
struct SMaterialItemData {
    std::int64_t item_pk = 0;  // server id of the stack
    std::int32_t item_code = 0;
    std::int32_t itemcount = 0;
};

// A soldier that left the roster (used up, sold or combined), and the items it wore, which are lost with it
struct DELETE_SOLDIER {
    std::int64_t DeleteSoldierPK = 0;
    std::vector<std::int64_t> DeleteEquipItemPK{};  // server ids of the items the soldier wore
};

// A soldier of a stored defence formation
struct Defence_SoldierData {
    std::int64_t User_PK = 0;  // user id of the formation's owner
    std::int64_t PK = 0;
    std::int32_t Code = 0;
    std::int32_t Level = 0;
    std::int32_t Enchant = 0;
    std::int8_t Place = 0;  // formation slot, counted from 0
};

// The items worn by one soldier of a defence formation. Entry i of each list describes item i.
struct Defence_SoldierItemData {
    std::int64_t User_PK = 0;  // user id of the formation's owner
    std::int64_t SPK = 0;      // server id of the soldier wearing the items
    std::vector<std::int64_t> Item_PK{};
    std::vector<std::int32_t> Item_Code{};
    std::vector<std::int8_t> Item_Equiped_Type{};  // the slot in which it is worn, 1 to 5
    std::vector<std::int32_t> Item_Mainoption{};
    std::vector<std::int32_t> Item_Mainvalue{};
    std::vector<std::int32_t> Item_Suboption1{};
    std::vector<std::int32_t> Item_Suboption1value{};
    std::vector<std::int32_t> Item_Suboption2{};
    std::vector<std::int32_t> Item_Suboption2value{};
    std::vector<std::int8_t> Item_Enchant{};
};

// Stat values of one side in an arena or siege battle. Ignored by the client.
struct SClientCorrect {
    std::int32_t atk = 0;
    std::int32_t def = 0;
    std::int32_t hp = 0;
};

}  // namespace ServerNet::Protocol::Tcp
