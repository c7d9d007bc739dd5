#pragma once
#include <array>
#include <cstdint>
#include <span>

#include "data/item_tables.h"
#include "protocol/records.h"

// An item that another player's soldier wears.
struct CServerPlayerItemData {
    std::int32_t ItemCode = 0;  // 0: nothing
    std::int32_t ItemEnchant = 0;
    Common::eItemStat OptionType = Common::eItemStat::eEnd;
    std::int32_t OptionValue = 0;
    std::array<Common::eItemStat, 2> PlusOptionType{Common::eItemStat::eEnd, Common::eItemStat::eEnd};
    std::array<std::int32_t, 2> PlusOptionValue{};
};

// One place in another player's formation.
struct CServerMatchSoldierData {
    std::int64_t SoldierPK = 0;  // 0 or less: the place is empty
    std::int32_t SoldierCode = 0;
    std::int32_t Level = 0, Level2 = 0;  // enchant level and level
    int Place = 0;
    std::array<CServerPlayerItemData, 5> ItemData{};  // indexed by equipment part
    std::array<float, 28> ItemState{};                // sums of the equipment's stats, by Common::eItemStat
    std::array<std::uint32_t, 2> ItemPasSkillCode{};  // passive skills of the equipped skill books
    float share = 1;                                  // share of the hit points that the soldier starts with
};
using MatchFormation = std::array<CServerMatchSoldierData, 9>;  // indexed by place

// Another player's team and its formation board (see Board in battle/rules/buffs.h).
struct Opponent {
    std::span<const CServerMatchSoldierData> soldiers{};
    int board = 0, boardLevel = -1;  // -1: no board
};

// Converts a defence as the server sends it. Unknown soldiers and items are logged and left out.
MatchFormation MatchSoldierSetting(std::span<const Defence_SoldierData> soldiers,
                                   std::span<const Defence_SoldierItemData> items);
