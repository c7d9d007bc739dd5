#include "battle/rules/formulas.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "data/formula.h"
#include "data/string_manager.h"
#include "engine/log.h"

double BattleText::value(int id, std::initializer_list<double> arguments) {
    const auto text = CStringManager::GetInst().GetLsmString(id);
    if (const auto result = CAurelFunction::FunctionA(text, arguments); result && std::isfinite(*result))
        return *result;
    static std::set<int> reported;
    if (reported.insert(id).second)
        Log::error("text {} isn't a valid formula, so the battle uses 0 instead of its result: \"{}\"", id, text);
    return 0;
}

float CFunctionDamage::Attack(Blow blow) {
    for (float* factor : {&blow.AtkPer, &blow.HarmDam, &blow.receivedDama}) *factor = std::max(*factor, 0.2f);
    for (float* rate : {&blow.CriDam, &blow.Weak}) *rate = std::max(*rate, 1.f);
    const std::initializer_list<double> arguments{blow.Atk,     blow.AtkPer,    blow.HarmDam,     blow.skillDam,
                                                  blow.Def,     blow.CriDam,    blow.Weak,        blow.FormAtk,
                                                  blow.FormDef, blow.defPierce, blow.receivedDama};
    const auto raw = static_cast<float>(BattleText::value(BattleText::damage, arguments));
    const auto ratio =
        std::clamp(static_cast<float>(BattleText::value(BattleText::defenceRatio, arguments)), 0.01f, 0.8f);
    return std::max(static_cast<float>(BattleText::value(BattleText::damageLeft, {raw, ratio})), blow.Atk * 0.1f);
}

float CFunctionDamage::SkillHeal(float Atk, float skillDam, float bufHeal, float bufHealed) {
    const float received = bufHealed < 0 ? 0 : std::max(bufHealed, 0.2f);
    return static_cast<float>(BattleText::value(BattleText::heal, {Atk, skillDam, std::max(bufHeal, 0.2f), received}));
}
