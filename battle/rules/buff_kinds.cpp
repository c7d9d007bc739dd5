#include "battle/rules/buff_kinds.h"

namespace {
using S = BuffStat&;
using V = BuffKind::Values;
using enum BuffKind::Tick;
using enum BuffKind::Pose;
using B = Bonuses;

// Change the given bonuses by the buff's first value (...Points) or by a ten-thousandth of it (...Share).
template <auto... bonuses>
void addPoints(S s, V b) {
    ((s.*bonuses += b.value), ...);
}
template <auto... bonuses>
void takePoints(S s, V b) {
    ((s.*bonuses -= b.value), ...);
}
template <auto... bonuses>
void addShare(S s, V b) {
    ((s.*bonuses += b.share), ...);
}
template <auto... bonuses>
void takeShare(S s, V b) {
    ((s.*bonuses -= b.share), ...);
}

void stun(S s, V b) {
    s.Action = false;
    s.resistAll(b.value);
}
void freeze(S s, V) {
    s.ActionFreez = true;
    s.Healed = -99999;
}
// A shocked fighter takes half the damage. The first hit ends the shock.
void shock(S s, V) {
    s.ActionShock = true;
    s.ReceivedDama -= 0.5f;
}
void recklessness(S s, V b) {
    s.AtkPer += b.share;
    s.DefPer -= 0.3f;
}
void silence(S s, V) { s.SkillAttack = false; }
void endSilence(S s) { s.SkillAttack = true; }
void fear(S s, V b) {
    s.Flee -= b.value;
    s.Counter -= b.value2;
}
void blind(S s, V b) { s.Acc -= b.value; }
void endBlindness(S s) { s.NormalAtk = true; }
void removeShield(S s) { s.Shield = s.MaxShield = 0; }
void removeRevival(S s) { s.Revival = std::max(s.Revival - 1, 0); }

void shieldByAttack(S s, V b) { s.Shield = s.MaxShield = b.caster->baseAttack * b.caster->MemBuffSt.AtkPer * b.share; }
void shieldByDamage(S s, V b) {
    float dealt = 0;
    for (auto& slot : b.caster->MemAtkInfo.Target) dealt += slot.Damage;
    s.Shield = s.MaxShield = dealt * b.share;
}

struct Row {
    std::vector<std::uint32_t> ids;
    BuffKind kind;
};

// clang-format off
const Row rows[] = {
    // Debuffs that can be resisted, and variants of them that can't
    {{1},   {.resistance = &Bonuses::ResiBleed, .tick = bleeding}},
    {{76},  {.tick = bleeding}},
    {{2},   {.resistance = &Bonuses::ResiPoison, .tick = poison}},
    {{77},  {.tick = poison}},
    {{3},   {.changeStats = stun, .resistance = &Bonuses::ResiStun,
             .pose = tired, .unlock = [](S s) { s.Action = true; }}},
    {{4},   {.changeStats = [](S s, V) { s.NearAtk = false; }, .resistance = &Bonuses::ResiBind,
             .unlock = [](S s) { s.NearAtk = true; }}},
    {{5},   {.changeStats = silence, .resistance = &Bonuses::ResiSilence, .unlock = endSilence}},
    {{78},  {.changeStats = silence, .unlock = endSilence}},
    {{6},   {.changeStats = fear, .resistance = &Bonuses::ResiFear}},
    {{79},  {.changeStats = fear}},
    {{7},   {.resistance = &Bonuses::ResiBurn, .tick = burn}},
    {{80},  {.tick = burn}},
    {{8},   {.changeStats = freeze, .resistance = &Bonuses::ResiFrostbite,
             .pose = still, .unlock = [](S s) { s.ActionFreez = false; }}},
    {{9},   {.changeStats = blind, .resistance = &Bonuses::ResiBlind, .unlock = endBlindness}},
    {{81},  {.changeStats = blind, .unlock = endBlindness}},
    {{146}, {.changeStats = shock, .resistance = &Bonuses::ResiElectric,
             .pose = still, .unlock = [](S s) { s.ActionShock = false; }}},

    // Healing over time, shields, immunities and revivals
    {{30},     {.tick = healByAttack}},
    {{36},     {.tick = heal}},
    {{37},     {.tick = healByShare}},
    {{41, 42}, {.grant = shieldByAttack, .revoke = removeShield}},
    {{131},    {.grant = shieldByDamage, .revoke = removeShield}},
    {{75},     {.grant = [](S s, V b) { s.ImmuneShield = static_cast<int>(b.value); }}},
    {{155},    {.grant = [](S s, V b) { s.ImmuneAtkNum = static_cast<int>(b.value); },
                .revoke = [](S s) { s.ImmuneAtkNum = 0; }}},
    {{165},    {.grant = [](S s, V b) { s.ImmuneALLAtkNum = static_cast<int>(b.value); },
                .revoke = [](S s) { s.ImmuneALLAtkNum = 0; }}},
    {{54, 160}, {.grant = [](S s, V) { ++s.Revival; }, .revoke = removeRevival}},
    {{140},    {.changeStats = [](S s, V) { s.Immune = true; }, .unlock = [](S s) { s.Immune = false; }}},
    {{156},    {[](S s, V) { s.ImmuneALLAtk = true; }}},
    {{158},    {[](S s, V) { s.NotCounterATK = true; }}},

    // Attack and defence
    {{16},              {addPoints<&B::Atk>}},
    {{17, 57, 58, 132}, {addShare<&B::AtkPer>}},
    {{10},      {takeShare<&B::AtkPer>}},
    {{18},      {addPoints<&B::Def>}},
    {{19, 133}, {addShare<&B::DefPer>}},
    {{11},      {takeShare<&B::DefPer>}},
    {{55},      {addPoints<&B::Atk, &B::Def>}},
    {{56},      {addShare<&B::AtkPer, &B::DefPer>}},
    {{73},      {takeShare<&B::AtkPer, &B::DefPer>}},
    {{59},      {recklessness}},
    {{62},      {addPoints<&B::Def, &B::Hp>}},
    {{63},      {addShare<&B::DefPer, &B::HpPer>}},
    {{64},      {addPoints<&B::Def, &B::Counter>}},
    {{65},      {addShare<&B::DefPer, &B::CounterPer>}},
    {{66},      {[](S s, V b) { s.Atk += b.fighter.MemChrStatus.MemMaxHp * b.share; }}},
    {{67},      {[](S s, V b) { s.Atk += b.fighter.MemChrStatus.MemDef * b.share; }}},
    {{69},      {addPoints<&B::Atk, &B::Acc>}},
    {{71},      {addPoints<&B::Atk, &B::Hp>}},

    // Damage and healing, dealt and received
    {{147}, {addShare<&B::IncreasedDam>}},
    {{151}, {takeShare<&B::IncreasedDam>}},
    {{148}, {addShare<&B::ReceivedDama>}},
    {{152}, {takeShare<&B::ReceivedDama>}},
    {{86},  {addShare<&B::nearDefPer>}},
    {{87},  {addShare<&B::farDefPer>}},
    {{33},  {addShare<&B::Heal>}},
    {{34},  {addShare<&B::Healed>}},
    {{12},  {takeShare<&B::Healed>}},

    // Chances
    {{21},     {addPoints<&B::Acc>}},
    {{15},     {takePoints<&B::Acc>}},
    {{20},     {addPoints<&B::Flee>}},
    {{14},     {takePoints<&B::Flee>}},
    {{72},     {addPoints<&B::Acc, &B::Flee>}},
    {{70},     {addPoints<&B::Flee, &B::Counter>}},
    {{24},     {addPoints<&B::Counter>}},
    {{22, 84}, {addPoints<&B::Cri>}},
    {{23},     {addPoints<&B::CriDam>}},
    {{85},     {takePoints<&B::CriDam>}},
    {{149},    {addPoints<&B::Weak>}},
    {{153},    {takePoints<&B::Weak>}},
    {{150},    {addPoints<&B::WeakDam>}},
    {{154},    {takePoints<&B::WeakDam>}},
    {{31},     {[](S s, V b) { s.SpearPer += b.chance; }}},

    // Resistances
    {{43},  {[](S s, V b) { s.resistAll(b.value); }}},
    {{130}, {[](S s, V b) { s.resistAll(-b.value); }}},
    {{44},  {addPoints<&B::ResiBleed>}},
    {{45},  {addPoints<&B::ResiPoison>}},
    {{46},  {addPoints<&B::ResiStun>}},
    {{47},  {addPoints<&B::ResiBind>}},
    {{48},  {addPoints<&B::ResiSilence>}},
    {{49},  {addPoints<&B::ResiFear>}},
    {{50},  {addPoints<&B::ResiBurn>}},
    {{51},  {addPoints<&B::ResiFrostbite>}},
    {{52},  {addPoints<&B::ResiBlind>}},
    {{159}, {addShare<&B::ResiElectric>}},
};
// clang-format on
}

const BuffKind& BuffKind::of(std::uint32_t id) {
    static const auto byId = [] {
        std::array<BuffKind, 256> all;
        for (auto& row : rows)
            for (auto one : row.ids) all.at(one) = row.kind;
        return all;
    }();
    return byId[id < byId.size() ? id : 0];
}
