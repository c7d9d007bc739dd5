#include "features/formation/auto_fomation_mgr.h"

#include "app/define.h"
#include "data/soldier_growth.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "player/equipped_stats.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/soldier_order.h"
#include "player/town_unit_manager.h"

namespace {
using enum eMercenaryType;
using Soldiers = CAutoFomationMgr::Soldiers;

// A place is for a friend's soldier (F), for nobody (0), or for a soldier with the wanted role (dealer, tanker,
// supporter, balance). If none has that role, the role's row in MemTypeStep says which one comes next.
constexpr int F = -1, D = 1, T = 2, S = 3, B = 4;
constexpr eMercenaryType MemTypeStep[4][4] = {{Dealer, Balance, Supporter, Tanker},
                                              {Tanker, Balance, Supporter, Dealer},
                                              {Supporter, Balance, Tanker, Dealer},
                                              {Balance, Dealer, Supporter, Tanker}};
struct Pattern {
    int order[9];      // places in the order in which they are filled, with the best soldier first
    int places[5][9];  // for a player with one soldier, two, ... five and more
};
constexpr Pattern patterns[] = {
    {{1, 4, 7, 6, 8, 0, 2, 3, 5},
     {{F, T, 0, 0, 0, 0, 0, 0, 0},
      {F, T, 0, 0, S, 0, 0, 0, 0},
      {F, T, 0, 0, S, 0, 0, D, 0},
      {F, T, 0, 0, S, 0, D, D, 0},
      {F, T, 0, 0, S, 0, D, D, D}}},
    {{1, 7, 4, 0, 2, 3, 5, 6, 8},
     {{F, T, 0, 0, 0, 0, 0, 0, 0},
      {F, T, 0, 0, 0, 0, 0, S, 0},
      {F, T, 0, 0, S, 0, 0, D, 0},
      {T, T, F, 0, S, 0, 0, D, 0},
      {T, T, T, F, S, 0, 0, D, 0}}},
    {{1, 4, 7, 3, 5, 0, 2, 6, 8},
     {{F, T, 0, 0, 0, 0, 0, 0, 0},
      {F, T, 0, 0, B, 0, 0, 0, 0},
      {F, T, 0, 0, B, 0, 0, D, 0},
      {F, T, 0, S, B, 0, 0, D, 0},
      {F, T, 0, S, B, B, 0, D, 0}}},
};

// False for lanterns and straw soldiers, which only serve as material.
bool isFighter(const SoldierPtr& soldier) { return !Growth::isFodder(*soldier->MemMercenaryBase); }

// The best soldier for a place: a higher rank beats a better role. `free` must be sorted by rank.
SoldierPtr GetPk(int wanted, const Soldiers& free) {
    for (std::uint32_t rank = 7; rank >= 1; --rank) {
        const auto best = CSoldierDataManager::GetRankSoldierList(rank, free);
        for (auto role : MemTypeStep[wanted - 1])
            for (auto& soldier : best)
                if (soldier->MemMercenaryBase->MemType == role) return soldier;
    }
    return free.empty() ? nullptr : free.front();
}

// Adds soldiers of different kinds to `picks`, those with the highest `stat` first, until there are `count`.
void FrLine(Soldiers& list, float EquippedStats::*stat, std::size_t count, Soldiers& picks) {
    std::vector<float> values;
    for (auto& soldier : list) values.push_back(EquippedStats(*soldier).*stat);
    for (std::size_t i = 0; i < list.size(); ++i)
        for (auto j = i + 1; j < list.size(); ++j)
            if (values[i] < values[j]) {
                std::swap(values[i], values[j]);
                std::swap(list[i], list[j]);
            }

    const auto kind = [](const SoldierPtr& soldier) { return soldier->MemMercenaryBase->MemBoardNum; };
    for (auto& soldier : list)
        if (picks.size() < count && !std::ranges::count(picks, kind(soldier), kind)) picks.push_back(soldier);
}

// Chooses a siege engine for each place: in turn, one that aims at soldiers and one that aims at anything else. Of the
// engines that fit, it takes the one with the highest rank; if none fits, the first that may be placed there. Once an
// engine for the attack can aim at several kinds of target, no more engines that first aim at other engines are chosen.
void chooseSiegeEngines(SiegeRules::Side side) {
    auto& units = CTownUnitManager::GetInst();
    auto& slots = units.slots(side);
    const auto level = static_cast<int>(player().Level);
    const bool attack = side == SiegeRules::Side::Siege;
    slots = {};
    bool hasFlexibleEngine = false;
    for (int place = 0; place < std::ssize(slots); ++place) {
        std::int64_t best = -2;
        const MercenaryBase* chosen = nullptr;
        const auto others = slots;
        for (int number = 1; number <= SiegeRules::kindsOpen(side, level); ++number) {
            const auto* row = tables().GetMercenaryData(units.unit(side, number).UnitID);
            if (!row || !SiegeRules::canPlace(side, level, others, place, number)) continue;
            const auto aim = row->MemTarget.empty() ? Common::eWeaponType::NoTarget : row->MemTarget.front();
            if (attack && hasFlexibleEngine && aim == Common::eWeaponType::Weapon) continue;
            const bool fits = (aim == Common::eWeaponType::Mercenary) == (place % 2 == 0);
            const auto score = fits ? std::int64_t{row->MemRank} : -1;
            if (score > best) {
                best = score;
                chosen = row;
                slots[place] = number;
            }
        }
        if (chosen && chosen->MemTarget.size() > 1) hasFlexibleEngine = true;
    }
}
}

Formation CAutoFomationMgr::DungeonFomationSetting(const Soldiers& list) {
    const auto& roster = CSoldierDataManager::GetInst().MemSoldierData;
    const auto& pattern = patterns[MemSelectIndex];
    MemSelectIndex = (MemSelectIndex + 1) % std::ssize(patterns);
    const auto fighters = std::ranges::count_if(roster, [](auto& owned) { return isFighter(owned.second); });
    const auto& wanted = pattern.places[std::clamp<std::ptrdiff_t>(fighters, 1, 5) - 1];

    auto free = list;
    std::erase_if(free, [&](auto& soldier) { return !roster.contains(soldier->MemServerId) || !isFighter(soldier); });
    std::ranges::sort(free, SoldierOrder{.veteranFirst = true});
    Formation formation{};
    for (int place : pattern.order) {
        if (wanted[place] == F) formation[place] = Define::FRIEND;
        const auto soldier = wanted[place] > 0 ? GetPk(wanted[place], free) : nullptr;
        if (!soldier) continue;
        formation[place] = soldier->MemServerId;
        const auto name = soldier->MemMercenaryBase->MemName.localized();
        std::erase_if(free, [&](auto& other) { return other->MemMercenaryBase->MemName.localized() == name; });
    }
    return formation;
}

Formation CAutoFomationMgr::BurningCrusadeFomationSetting(const Soldiers& list) {
    auto alive = list;
    std::erase_if(alive, [](auto& soldier) { return soldier->MemBurningHP <= 0; });
    return DungeonFomationSetting(alive);
}

Formation CAutoFomationMgr::FomationSetting(const Soldiers& list) {
    auto formation = DungeonFomationSetting(list);
    std::ranges::replace(formation, Define::FRIEND, 0);
    return formation;
}

Formation CAutoFomationMgr::VevuveFomationSetting(const Soldiers& list) {
    Soldiers sorted = list, picks;
    std::erase_if(sorted, std::not_fn(isFighter));
    std::ranges::sort(sorted, SoldierOrder{});
    FrLine(sorted, &EquippedStats::defence, 3, picks);
    FrLine(sorted, &EquippedStats::attack, 9, picks);
    Formation formation{};
    std::ranges::transform(picks, formation.begin(), &CSoldierDataBase::MemServerId);
    return formation;
}

void CAutoFomationMgr::AttackUnitFormationSetting() { chooseSiegeEngines(SiegeRules::Side::Siege); }
void CAutoFomationMgr::DefenceUnitFormationSetting() { chooseSiegeEngines(SiegeRules::Side::Garrison); }

void CAutoFomationMgr::SetSampleFriend() {
    constexpr std::int32_t MemSempleFriendCode[] = {1016, 1026, 1036, 1046, 1056, 1066, 1076};  // Sunday to Saturday
    const std::chrono::weekday today(std::chrono::floor<std::chrono::days>(Clock::date()));
    MemSampleFriend = {{.FriendUserPK = Define::FRIEND,
                        .UserLevel = 40,
                        .LeaderCode = MemSempleFriendCode[today.c_encoding()],
                        .LeaderLevel = 30}};
}
