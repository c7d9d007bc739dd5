#pragma once
#include <cstdint>
#include <memory>

#include "data/item_tables.h"

// One item of the player, or one stack of stones.
struct CItem {
    static inline const CBaseItem none;

    const CBaseItem* BaseItem = &none;  // its row of the item table; null when the table lacks it
    std::int64_t ItemPk = 0;            // its server key; 0: no item
    std::int64_t EquipPk = 0;           // who wears it: a soldier's key, Define::FRIEND, or 0
    std::uint8_t Level = 0;             // of enchantment
    std::uint32_t OptionOne = 0;        // the stats that it raises (Common::eItemStat), and by how much
    std::int32_t OptionOneValue = 0;    // without the enchantment
    std::uint32_t OptionTwo = 0;
    std::int32_t OptionTwoValue = 0;
    std::uint32_t OptionThree = 0;
    std::int32_t OptionThreeValue = 0;
    std::int32_t ItemCount = 0;  // of a stack
    std::uint8_t EquipPart = 0;  // where it is worn, 1 to 5; 0: nowhere
    std::int32_t Expvalue = 0;   // of enchantment
    bool NewItem = false;

    bool IsSkillBook() const { return BaseItem && BaseItem->IsSkillBook(); }
};

// A worn item, as a row of a list of soldiers carries it.
struct CSoldierItem {
    std::int64_t ItemPK = 0;
    std::int32_t ItemCode = 0;
    std::int64_t EquipedSoldierPK = 0;
    std::int32_t SlotNumber = 0;
    std::array<std::int32_t, 3> Option{}, OptionValue{};
    std::int32_t Enchant = 0, EnchantExp = 0;
};

// Whoever holds one may go on reading it after the item has gone.
using ItemPtr = std::shared_ptr<CItem>;
using WornItems = std::array<ItemPtr, 5>;  // by part; null: nothing there
