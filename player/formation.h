#pragma once
#include <array>
#include <cstdint>
#include <vector>

// The positions of soldiers on the 3 × 3 field: their server ids, row by row. 0 is an empty position, Define::FRIEND
// the soldier borrowed from a friend.
using Formation = std::array<std::int64_t, 9>;

// The player's own soldiers in a formation and their positions, in the form that requests need.
struct OwnSoldiers {
    std::vector<std::int64_t> keys{};
    std::vector<std::int8_t> places{};
};
OwnSoldiers ownSoldiers(const Formation& formation);

namespace Common {
// Each game mode has a formation of its own.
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
    GuildBattlePlan,  // GuildBattleDef while the player edits it; not stored in a file
    FormationMAX
};
// The formation boards. A formation uses one of them; each board has its own bonuses and its own level.
enum class eFormationTab { Attack, Defence, Average };
}
