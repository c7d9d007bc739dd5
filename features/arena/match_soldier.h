#pragma once
#include <array>
#include <cstdint>

// A place in another player's formation.
struct CServerMatchSoldierData {
    std::int64_t SoldierPK = 0;  // 0 or less: it is empty
    std::int32_t SoldierCode = 0;
    std::array<float, 28> ItemState{};                // the sums of its equipment
    std::array<std::uint32_t, 2> ItemPasSkillCode{};  // the skills of its books
};
