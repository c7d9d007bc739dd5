#include "battle/opponent.h"

#include "data/tables.h"
#include "engine/log.h"
#include "player/item_inventory_data_mgr.h"

using Common::eItemStat;

namespace {
constexpr int firstBook = 3;  // index of the first skill book among the five equipment parts

CServerPlayerItemData itemAt(const Defence_SoldierItemData& worn, std::size_t k) {
    const auto of = [k](const auto& list) -> std::int32_t { return k < list.size() ? list[k] : 0; };
    const auto stat = [&](const auto& list) { return static_cast<eItemStat>(of(list)); };
    return {of(worn.Item_Code),
            of(worn.Item_Enchant),
            stat(worn.Item_Mainoption),
            of(worn.Item_Mainvalue),
            {stat(worn.Item_Suboption1), stat(worn.Item_Suboption2)},
            {of(worn.Item_Suboption1value), of(worn.Item_Suboption2value)}};
}

void SetItemState(CServerMatchSoldierData& soldier, eItemStat option, float value) {
    if (const auto stat = static_cast<std::size_t>(option); stat < soldier.ItemState.size())
        soldier.ItemState[stat] += value;
}

void wear(CServerMatchSoldierData& soldier, int part, const CServerPlayerItemData& item) {
    const auto* row = tables().GetItemData(item.ItemCode);
    if (part < 0 || part >= std::ssize(soldier.ItemData) || (item.ItemCode && !row))
        return Log::warning("a defender wears the unknown item {} on part {}", item.ItemCode, part + 1);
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
    for (auto& told : soldiers) {
        if (told.Place < 0 || told.Place >= std::ssize(formation) || !tables().GetMercenaryData(told.Code)) {
            Log::warning("a defence has the unknown soldier {} on place {}", told.Code, int{told.Place});
            continue;
        }
        auto& soldier = formation[told.Place] = {told.PK, told.Code, told.Enchant, told.Level, told.Place};
        for (auto& worn : items)
            for (std::size_t k = 0; worn.SPK == told.PK && k < worn.Item_Code.size(); ++k)
                wear(soldier, k < worn.Item_Equiped_Type.size() ? worn.Item_Equiped_Type[k] - 1 : -1, itemAt(worn, k));
    }
    return formation;
}
