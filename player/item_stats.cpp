#include "data/tables.h"
#include "player/item_inventory_data_mgr.h"

using Common::eItemStat;

namespace {
// Returns how much an option gains per enchant level.
std::int64_t gainPerLevel(std::uint32_t group, std::uint32_t stat) {
    const auto* option = tables().GetItemOption(group, static_cast<eItemStat>(stat));
    return option ? option->EnchatPlusValue : 0;
}

bool hasOptions(const CItem& item) { return item.BaseItem && !item.IsSkillBook(); }
}

float CItemInventoryDataMgr::ItemUpGradetValue(const CItem& item, int option) {
    if (!hasOptions(item)) return 0;
    const auto& row = *item.BaseItem;
    if (option == 1) return NextItemUpGradetValue(item, item.Level);
    if (option == 2)
        return static_cast<float>(item.OptionTwoValue + gainPerLevel(row.StatValue2, item.OptionTwo) * item.Level);
    return static_cast<float>(item.OptionThreeValue);
}

float CItemInventoryDataMgr::ItemUpGradetValue(const CBaseItem* row, const CSoldierItem& item) {
    if (!row || row->IsSkillBook()) return 0;
    return static_cast<float>(item.OptionValue[0] + gainPerLevel(row->StatValue1, item.Option[0]) * item.Enchant);
}

float CItemInventoryDataMgr::NextItemUpGradetValue(const CItem& item, std::uint32_t level) {
    if (!hasOptions(item)) return 0;
    return static_cast<float>(item.OptionOneValue + gainPerLevel(item.BaseItem->StatValue1, item.OptionOne) * level);
}

CItemInventoryDataMgr::Stats CItemInventoryDataMgr::sumsOf(const WornItems& worn) {
    Stats sums{};
    const auto add = [&](std::uint32_t option, float value) {
        if (option < sums.size()) sums[option] += value;
    };
    for (auto& item : worn)
        if (item) {
            add(item->OptionOne, ItemUpGradetValue(*item, 1));
            add(item->OptionTwo, static_cast<float>(item->OptionTwoValue));
            add(item->OptionThree, static_cast<float>(item->OptionThreeValue));
        }
    return sums;
}

CItemInventoryDataMgr::Stats CItemInventoryDataMgr::SoliderEquipItemStatValue(std::int64_t soliderpk) const {
    return sumsOf(GetChrEquipItemData(soliderpk));
}

// Not called by the game

static float sumOf(const CItem& item, eItemStat stat) {
    float sum = 0;
    for (auto [option, value] : {std::pair(item.OptionOne, item.OptionOneValue),
                                 {item.OptionTwo, item.OptionTwoValue},
                                 {item.OptionThree, item.OptionThreeValue}})
        if (option == static_cast<std::uint32_t>(stat)) sum += static_cast<float>(value);
    return sum;
}

float CItemInventoryDataMgr::ItemStatValue_At(const CItem& item) { return sumOf(item, eItemStat::eAttack); }
float CItemInventoryDataMgr::ItemStatValue_Df(const CItem& item) { return sumOf(item, eItemStat::eDefance); }
float CItemInventoryDataMgr::ItemStatValue_Hp(const CItem& item) { return sumOf(item, eItemStat::eHeath); }
