#pragma once
#include <array>
#include <cstdint>
#include <span>

#include "data/item_tables.h"
#include "protocol/records.h"

// What another player's soldier wears on one part.
struct CServerPlayerItemData {
    std::int32_t ItemCode = 0;  // 0: nothing
    std::int32_t ItemEnchant = 0;
    Common::eItemStat OptionType = Common::eItemStat::eEnd;
    std::int32_t OptionValue = 0;
    std::array<Common::eItemStat, 2> PlusOptionType{Common::eItemStat::eEnd, Common::eItemStat::eEnd};
    std::array<std::int32_t, 2> PlusOptionValue{};
};

// A place in another player's formation.
struct CServerMatchSoldierData {
    std::int64_t SoldierPK = 0;  // 0 or less: it is empty
    std::int32_t SoldierCode = 0;
    std::int32_t Level = 0, Level2 = 0;  // its enchant, and its level
    int Place = 0;
    std::array<CServerPlayerItemData, 5> ItemData{};  // by part
    std::array<float, 28> ItemState{};                // the sums of its equipment
    std::array<std::uint32_t, 2> ItemPasSkillCode{};  // the skills of its books
    float share = 1;                                  // of its hit points, that it starts with
};
using MatchFormation = std::array<CServerMatchSoldierData, 9>;  // by place

// Another player's team, and the board on which it stands.
struct Opponent {
    std::span<const CServerMatchSoldierData> soldiers{};
    int board = 0, boardLevel = -1;  // -1: none
};

// A defence as the server tells it. Soldiers and items that no table knows are logged and left out.
MatchFormation MatchSoldierSetting(std::span<const Defence_SoldierData> soldiers,
                                   std::span<const Defence_SoldierItemData> items);
