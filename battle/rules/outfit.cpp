#include "battle/rules/buffs.h"
#include "data/item_tables.h"

namespace CBuffManager {
// Stats that aren't named here have no effect in battles, except eAttackSpeed: outfit() adds it when the fighter is
// created.
void ItemAddSt(Bonuses& bonuses, std::span<const float> sums) {
    using enum Common::eItemStat;
    static constexpr struct {
        Common::eItemStat option;
        float Bonuses::*bonus;
        float points = 1;
    } rows[] = {{eAttack, &Bonuses::Atk},
                {eDefance, &Bonuses::Def},
                {eHeath, &Bonuses::Hp},
                {eAccuracy, &Bonuses::Acc, 100},
                {eCritical, &Bonuses::Cri, 100},
                {eCriticaldamage, &Bonuses::CriDam, 100},
                {eFlee, &Bonuses::Flee, 100},
                {eCounter, &Bonuses::Counter, 100},
                {eBlindresist, &Bonuses::ResiBlind},
                {eFrostresist, &Bonuses::ResiFrostbite},
                {eBurnsresist, &Bonuses::ResiBurn},
                {eSilenceresist, &Bonuses::ResiSilence},
                {eRestrictionresist, &Bonuses::ResiBind},
                {eBleedresist, &Bonuses::ResiBleed},
                {eStunresist, &Bonuses::ResiStun},
                {ePoisionresist, &Bonuses::ResiPoison},
                {eFearresist, &Bonuses::ResiFear}};
    const auto sum = [&](Common::eItemStat option) {
        return static_cast<std::size_t>(option) < sums.size() ? sums[static_cast<std::size_t>(option)] : 0;
    };
    for (auto& row : rows) bonuses.*row.bonus += row.points * sum(row.option);
    bonuses.resistAll(sum(eAllresist), false);
}

void FormationAddSt(Bonuses& bonuses, const Board& board, const Field::Lines& lines, int place) {
    const auto add = [&](const std::array<float, 11>& percents) {
        const auto [counter, speed, attack, defence, flee, hp, cast, critical, both, accuracy, resistance] = percents;
        bonuses.CounterPer += counter / 100;
        bonuses.AtkFormtPer += (attack + both) / 100;
        bonuses.DefFormtPer += (defence + both) / 100;
        bonuses.FleePer += flee / 100;
        bonuses.HpFormtPer += hp / 100;
        bonuses.Cri += critical / 100;
        bonuses.AccPer += accuracy / 100;
        bonuses.ResistPer += resistance / 100;
    };
    Field::Lines ownLines;
    ownLines.count(place);
    add(board.all);
    if (lines.rows[place / 3] > 2) add(board.row);
    if (lines.columns[place % 3] > 2) add(board.column);
    if ((ownLines.diagonals[0] && lines.diagonals[0] > 2) || (ownLines.diagonals[1] && lines.diagonals[1] > 2))
        add(board.diagonal);
}
}
