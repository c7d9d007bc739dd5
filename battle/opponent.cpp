#include "battle/opponent.h"

#include "data/tables.h"
#include "engine/log.h"
#include "player/item_inventory_data_mgr.h"

using Common::eItemStat;

namespace {
constexpr int firstBook = 3;  // index of the first skill book among the five equipment parts

CServerPlayerItemData itemAt(const Defence_SoldierItemData& items, std::size_t index) {
    const auto valueAt = [index](const auto& list) -> std::int32_t { return index < list.size() ? list[index] : 0; };
    const auto stat = [&](const auto& list) { return static_cast<eItemStat>(valueAt(list)); };
    return {valueAt(items.Item_Code),
            valueAt(items.Item_Enchant),
            stat(items.Item_Mainoption),
            valueAt(items.Item_Mainvalue),
            {stat(items.Item_Suboption1), stat(items.Item_Suboption2)},
            {valueAt(items.Item_Suboption1value), valueAt(items.Item_Suboption2value)}};
}

void SetItemState(CServerMatchSoldierData& soldier, eItemStat option, float value) {
    if (const auto stat = static_cast<std::size_t>(option); stat < soldier.ItemState.size())
        soldier.ItemState[stat] += value;
}

void equip(CServerMatchSoldierData& soldier, int part, const CServerPlayerItemData& item) {
    const auto* row = tables().GetItemData(item.ItemCode);
    if (part < 0 || part >= std::ssize(soldier.ItemData) || (item.ItemCode && !row))
        return Log::warning("another player's soldier wears item {} on equipment part {}: one of them doesn't exist",
                            item.ItemCode, part + 1);
    soldier.ItemData[part] = item;
    if (part >= firstBook) {
        soldier.ItemPasSkillCode[part - firstBook] = row ? row->StatValue3 : 0;
        return;
    }
    const CSoldierItem main{
        .Option = {static_cast<int>(item.OptionType)}, .OptionValue = {item.OptionValue}, .Enchant = item.ItemEnchant};
    SetItemState(soldier, item.OptionType, CItemInventoryDataMgr::ItemUpGradetValue(row, main));
    for (int i : {0, 1}) SetItemState(soldier, item.PlusOptionType[i], static_cast<float>(item.PlusOptionValue[i]));
}
}

MatchFormation MatchSoldierSetting(std::span<const Defence_SoldierData> soldiers,
                                   std::span<const Defence_SoldierItemData> items) {
    MatchFormation formation;
    for (int place = 0; auto& one : formation) one.Place = place++;
    for (auto& data : soldiers) {
        if (data.Place < 0 || data.Place >= std::ssize(formation) || !tables().GetMercenaryData(data.Code)) {
            Log::warning("another player's formation has soldier {} on place {}: one of them doesn't exist", data.Code,
                         int{data.Place});
            continue;
        }
        auto& soldier = formation[data.Place] = {data.PK, data.Code, data.Enchant, data.Level, data.Place};
        for (auto& worn : items)
            for (std::size_t index = 0; worn.SPK == data.PK && index < worn.Item_Code.size(); ++index)
                equip(soldier, index < worn.Item_Equiped_Type.size() ? worn.Item_Equiped_Type[index] - 1 : -1,
                      itemAt(worn, index));
    }
    return formation;
}
