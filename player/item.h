#pragma once
#include <cstdint>
#include <memory>

#include "data/item_tables.h"

// An item of the player, or a stack of stones.
struct CItem {
    static inline const CBaseItem none;

    const CBaseItem* BaseItem = &none;  // its row in the item table; null for an unknown item
    std::int64_t ItemPk = 0;            // server id; 0 if there is no item
    std::int64_t EquipPk = 0;           // server id of the soldier that wears it (or Define::FRIEND); 0: none
    std::uint8_t Level = 0;             // enchant level
    std::uint32_t OptionOne = 0;        // the stats that its options raise (Common::eItemStat)
    std::int32_t OptionOneValue = 0;    // without the bonus of the enchant level
    std::uint32_t OptionTwo = 0;
    std::int32_t OptionTwoValue = 0;
    std::uint32_t OptionThree = 0;
    std::int32_t OptionThreeValue = 0;
    std::int32_t ItemCount = 0;  // for a stack
    std::uint8_t EquipPart = 0;  // the slot in which it is worn, 1 to 5; 0 if it isn't
    std::int32_t Expvalue = 0;   // enchant experience
    bool NewItem = false;

    bool IsSkillBook() const { return BaseItem && BaseItem->IsSkillBook(); }
};

// A worn item, in the form used by lists of soldiers.
struct CSoldierItem {
    std::int64_t ItemPK = 0;
    std::int32_t ItemCode = 0;
    std::int64_t EquipedSoldierPK = 0;
    std::int32_t SlotNumber = 0;
    std::array<std::int32_t, 3> Option{}, OptionValue{};
    std::int32_t Enchant = 0, EnchantExp = 0;
};

// The holder can still read the item after it has left the inventory.
using ItemPtr = std::shared_ptr<CItem>;
using WornItems = std::array<ItemPtr, 5>;  // by slot; null for an empty one
