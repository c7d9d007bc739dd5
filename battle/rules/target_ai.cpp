#include "battle/rules/target_ai.h"

#include <ranges>

#include "data/tables.h"

namespace CTargetAISystem {
namespace {
bool canBeTargeted(const Fighter* one) { return one && one->canBeTargeted(); }

// Returns the fighter with the smallest measure; if several have it, the first.
Fighter* findLowest(const auto& places, auto measure) {
    Fighter* best = nullptr;
    for (auto* one : places)
        if (canBeTargeted(one) && (!best || measure(*one) < measure(*best))) best = one;
    return best;
}

Fighter* pickRandom(const std::vector<Fighter*>& candidates, Dice& dice) {
    return candidates.empty() ? nullptr : candidates[dice.integer(static_cast<int>(candidates.size()))];
}

bool hasAnyBuff(const Fighter& one, std::span<const std::uint32_t> buffs) {
    return std::ranges::any_of(buffs, [&](auto id) {
        const auto* row = tables().GetBuffBaseData(id);
        return one.buff(id) && row && row->BuffType == Common::eBuffType::buff;
    });
}

// Returns the places of a skill's area. Their order matters: melee casters run up to the first target.
std::vector<int> area(Common::eRangeType range, int place) {
    const int row = place / 3 * 3, column = place % 3;
    std::vector<int> places;
    switch (range) {
        using enum Common::eRangeType;
        case Horizon: places = {column, column + 3, column + 6}; break;
        case Vertical: places = {row, row + 1, row + 2}; break;
        case Rectangle: places = {place, row, row + 1, row + 2, row + 3, row + 4, row + 5}; break;
        case Cross: places = {place, row, row + 1, row + 2, column, column + 3, column + 6}; break;
        case Pierce: places = {place, place + 3}; break;
        default: places = {place};
    }
    std::erase_if(places, [](int one) { return one > 8; });
    return places;
}
}

Fighter* RandomTarget(const Grid& grid, int column, std::span<const std::uint32_t> buffs) {
    static constexpr int MemTargetType[3][3] = {{0, 1, 2}, {1, 0, 2}, {2, 1, 0}};
    Fighter* last = nullptr;
    for (int row = 0; row < 3; ++row)
        for (int tried : MemTargetType[column])
            if (auto* one = grid[row * 3 + tried]; canBeTargeted(one) && !hasAnyBuff(*(last = one), buffs)) return one;
    return last;
}

Fighter* RandLowHPTarget(const Grid& grid, float atMost) {
    auto* weakest = findLowest(std::views::reverse(grid), [](auto& one) { return one.health(); });
    return weakest && weakest->health() <= atMost ? weakest : nullptr;
}

Fighter* RandHighHPTarget(const Grid& grid) {
    auto* fittest = findLowest(grid, [](auto& one) { return -one.health(); });
    return fittest && fittest->alive() ? fittest : nullptr;
}

Fighter* RandLowMaxHPTarget(const Grid& grid) {
    return findLowest(grid, [](auto& one) { return one.MemChrStatus.MemMaxHp; });
}

Fighter* RandLowDefTarget(const Grid& grid) {
    return findLowest(grid, [](auto& one) { return one.MemChrStatus.MemDef; });
}

Fighter* RandHealTarget(const Grid& grid, float atMost, Dice& dice) {
    std::vector<Fighter*> candidates;
    for (auto* one : grid)
        if (canBeTargeted(one) && one->health() <= atMost &&
            (candidates.empty() || one->health() < candidates.back()->health()))
            candidates.push_back(one);
    return pickRandom(candidates, dice);
}

Fighter* RandDieTarget(const Field& field, Common::eTeamType team, int wave) {
    std::vector<Fighter*> dead;
    for (auto* one : field.MemCharData)
        if (!one->alive() && one->team() == team && one->isSoldier() && one->MemBattleInfo.ReserveDead &&
            !one->MemBattleInfo.TypeTutorial && one->MemCreateWave == wave)
            dead.push_back(one);
    return pickRandom(dead, *field.dice);
}

Fighter* taunter(const Grid& grid) {
    for (auto* one : grid)
        if (one && !one->MemBattleInfo.ReserveDead && one->alive() && one->buff(Buff::taunt)) return one;
    return nullptr;
}

Fighter* TargetWarfareWeapon(const Grid& grid, eMercenaryType type) {
    for (int place : {0, 3, 6, 1, 4, 7, 2, 5, 8})
        if (canBeTargeted(grid[place]) && grid[place]->record->MemType == type) return grid[place];
    return nullptr;
}

Fighter* WallTarget(const Field& field) {
    auto* wall = field.MemFormationWeapon[Common::Enemy][0];
    return canBeTargeted(wall) && wall->MemBattleInfo.TypeBattleObj == Common::eTypeBattleObj::Wall ? wall : nullptr;
}

Fighter* WeaponTarget(const Field& field, Common::eTeamType team, int slot) {
    static constexpr int MemWeaponTarget[4][4] = {{0, 1, 2, 3}, {1, 0, 2, 3}, {2, 3, 1, 0}, {3, 2, 1, 0}};
    for (int tried : MemWeaponTarget[std::clamp(slot, 0, 3)])
        if (auto* one = field.MemFormationWeapon[team][tried]; canBeTargeted(one)) return one;
    return nullptr;
}

void addAreaTargets(Fighter& main, Common::eRangeType range, const Grid& grid, int mark, AtkTargetInfo& plan) {
    using enum Common::eRangeType;
    const int place = main.MemBattleInfo.FormationPos;
    if (range == Only) {
        plan.Target.push_back(&main);
        plan.Select[place] = mark;
    } else if (grid[place] != &main) {  // a fallen main target has no area around it
        if (range != Horizon) plan.Target.push_back(&main);
    } else {
        for (int covered : area(range, place)) {
            plan.Select[covered] = mark;
            if (canBeTargeted(grid[covered]) && std::ranges::find(plan.Target, grid[covered]) == plan.Target.end())
                plan.Target.push_back(grid[covered]);
        }
    }
}
}
