#pragma once
#include <array>
#include <cstdint>
#include <vector>

// Who stands where on the 3 × 3 field: soldier keys, row by row. 0 is an empty place, Define::FRIEND the soldier that a
// friend lends.
using Formation = std::array<std::int64_t, 9>;

// The player's own soldiers in a formation and the place of each, as requests name them.
struct OwnSoldiers {
    std::vector<std::int64_t> keys{};
    std::vector<std::int8_t> places{};
};
OwnSoldiers ownSoldiers(const Formation& formation);

namespace Common {
// Each way of fighting has a formation of its own.
enum class eFormationSlot {
    Dungeon,
    infiniteTower,
    ArenaAtt,
    TownDef1Wave,
    TownDef2Wave,
    TownAtt,
    WeekDun1_1,
    WeekDun1_2,
    WeekDun1_3,
    WeekDun1_4,
    WeekDun2_1,
    WeekDun2_2,
    WeekDun2_3,
    WeekDun2_4,
    HellDun,
    RaidDun,
    GuildBattleDef,
    GuildBattleAtt,
    VevuveBattleAtt,
    GuildBattlePlan,  // GuildBattleDef as the player rearranges it; no file keeps it
    FormationMAX
};
// The board that a formation stands on. Each gives bonuses of its own, and has its own level.
enum class eFormationTab { Attack, Defence, Average };
}
