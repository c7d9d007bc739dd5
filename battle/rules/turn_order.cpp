#include "battle/rules/turn_order.h"

#include "battle/rules/buffs.h"
#include "battle/rules/formulas.h"

namespace CTurnManager {
namespace {
using enum BattleChrStatus::Act;

void updatePriority(Fighter& fighter, double cost, BattleChrStatus::Act act) {
    auto& status = fighter.MemChrStatus;
    const double place = fighter.MemBattleInfo.FormationPos;
    status.MemActPoint = BattleText::value(BattleText::actionPoint, {status.MemSpd + cost, 10, place});
    status.MemAct = act;
}
void sort(Field& field) { std::ranges::stable_sort(field.MemReadyAct, BattleSpdSort); }
}

bool BattleSpdSort(const Fighter* a, const Fighter* b) {
    const auto sortKey = [](const Fighter* one) {
        return std::pair(one->MemChrStatus.MemAct == due, one->MemChrStatus.MemActPoint);
    };
    return sortKey(a) > sortKey(b);
}

void StartReadyAct(Field& field) {
    if (field.MemNowTurn > 1) {
        CalculationCoolDown(field);
        CBuffManager::EndTurnBuff(field);
    }
    field.MemReadyAct.clear();
    for (auto* one : field.MemCharData) {
        if (!one->alive() || !one->isSoldier() || one->isSiegeWeapon() || one->MemBattleInfo.TypeTutorial) continue;
        field.MemReadyAct.push_back(one);
        updatePriority(*one, std::exchange(one->MemChrStatus.MemUseActPoint, 0), due);
        if (field.MemOldWaveNum != field.MemNowWave) one->MemChrStatus.MemOldTurn = -1;
    }
    field.MemOldWaveNum = field.MemNowWave;
    sort(field);
}

void NextAct(Field& field) {
    auto& order = field.MemReadyAct;
    if (auto* actor = NowAct(field)) updatePriority(*actor, actor->MemChrStatus.MemUseActPoint, justActed);
    std::erase_if(order, [](auto* one) { return !one->alive() && !one->willRevive(); });
    for (auto* one : field.MemCharData) {
        if (!one->willRevive()) continue;
        updatePriority(*one, 0, due);  // a revived fighter acts in this turn, even for a second time
        if (std::ranges::find(order, one) == order.end()) order.push_back(one);
    }
    sort(field);
    for (auto* one : order) {
        if (one->MemChrStatus.MemAct != due || one->canAct()) break;
        updatePriority(*one, 0, justActed);
    }
    sort(field);
    ++field.MemNowAct;
}

void Update(Field& field) {
    std::erase_if(field.MemReadyAct, [](auto* one) { return !one->alive(); });
}

bool IsReadyAct(const Field& field) { return NowAct(field) && NowAct(field)->MemChrStatus.MemAct == due; }

Common::eTeamType GetNowTurnType(const Field& field) { return NowAct(field) ? NowAct(field)->team() : Common::Ally; }

void CalculationCoolDown(Field& field) {
    for (auto* one : field.MemCharData)
        if (one->isSoldier())
            for (auto& skill : one->MemCoolDownTime) skill.MemSkill -= 1;
}
}
