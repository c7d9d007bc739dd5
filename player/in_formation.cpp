#include "player/in_formation.h"

#include "player/soldier_data_manager.h"

using enum Common::eFormationSlot;

static bool isInAny(std::int64_t soldier, std::initializer_list<Common::eFormationSlot> formations) {
    return std::ranges::any_of(formations, [&](auto slot) { return roster().FindFormation(soldier, slot); });
}

bool isInAttackFormation(std::int64_t soldier) { return isInAny(soldier, {Dungeon, ArenaAtt, HellDun, TownAtt}); }
bool standsInFormation(std::int64_t soldier) {
    return isInAttackFormation(soldier) || isInAny(soldier, {TownDef1Wave, TownDef2Wave});
}
bool isInAnyFormation(std::int64_t soldier) {
    return standsInFormation(soldier) || isInAny(soldier, {RaidDun, GuildBattleAtt, GuildBattleDef});
}
