#include "battle/rules/field.h"

#include "data/tables.h"

bool Fighter::hasBuff(Common::eBuffType type) const {
    return std::ranges::any_of(MemBuffList, [&](auto& one) {
        const auto* row = tables().GetBuffBaseData(one.MemID);
        return row && row->BuffType == type;
    });
}

void Field::enter(Fighter& fighter) {
    if (const auto old = std::ranges::find(MemCharData, fighter.MemPkID, &Fighter::MemPkID); old != MemCharData.end())
        *old = &fighter;
    else
        MemCharData.push_back(&fighter);
    if (fighter.isSoldier()) MemFormationID[fighter.team()].at(fighter.MemBattleInfo.FormationPos) = &fighter;
}

void Field::leave(Fighter& fighter) {
    Fighter* const nobody = nullptr;
    std::ranges::replace(MemFormationID[fighter.team()], &fighter, nobody);
    if (fighter.MemBattleInfo.TypeBattleObj == Common::eTypeBattleObj::Weapon)
        std::ranges::replace(MemFormationWeapon[fighter.team()], &fighter, nobody);
}
