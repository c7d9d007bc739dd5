#include "battle/rules/buff_kinds.h"

namespace {
using S = BuffStat&;
using G = BuffKind::Given;
using enum BuffKind::Tick;
using enum BuffKind::Pose;
using B = Bonuses;

// Change the given bonuses by the buff's first value (...Points) or by a ten-thousandth of it (...Share).
template <auto... bonuses>
void addPoints(S s, G b) {
    ((s.*bonuses += b.x), ...);
}
template <auto... bonuses>
void takePoints(S s, G b) {
    ((s.*bonuses -= b.x), ...);
}
template <auto... bonuses>
void addShare(S s, G b) {
    ((s.*bonuses += b.share), ...);
}
template <auto... bonuses>
void takeShare(S s, G b) {
    ((s.*bonuses -= b.share), ...);
}

void stun(S s, G b) {
    s.Action = false;
    s.resistAll(b.x);
}
void freeze(S s, G) {
    s.ActionFreez = true;
    s.Healed = -99999;
}
void jolt(S s, G) {
    s.ActionShock = true;
    s.ReceivedDama -= 0.5f;
}
void recklessness(S s, G b) {
    s.AtkPer += b.share;
    s.DefPer -= 0.3f;
}
void silence(S s, G) { s.SkillAttack = false; }
void speaks(S s) { s.SkillAttack = true; }
void fear(S s, G b) {
    s.Flee -= b.x;
    s.Counter -= b.y;
}
void blind(S s, G b) { s.Acc -= b.x; }
void sees(S s) { s.NormalAtk = true; }
void unshield(S s) { s.Shield = s.MaxShield = 0; }
void mortal(S s) { s.Revival = std::max(s.Revival - 1, 0); }

void shieldByAttack(S s, G b) { s.Shield = s.MaxShield = b.caster->baseAttack * b.caster->MemBuffSt.AtkPer * b.share; }
void shieldByDamage(S s, G b) {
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
    {{1},   {.resisted = &Bonuses::ResiBleed, .tick = bleeding}},
    {{76},  {.tick = bleeding}},
    {{2},   {.resisted = &Bonuses::ResiPoison, .tick = poison}},
    {{77},  {.tick = poison}},
    {{3},   {.adds = stun, .resisted = &Bonuses::ResiStun,
             .pose = tired, .unlocks = [](S s) { s.Action = true; }}},
    {{4},   {.adds = [](S s, G) { s.NearAtk = false; }, .resisted = &Bonuses::ResiBind,
             .unlocks = [](S s) { s.NearAtk = true; }}},
    {{5},   {.adds = silence, .resisted = &Bonuses::ResiSilence, .unlocks = speaks}},
    {{78},  {.adds = silence, .unlocks = speaks}},
    {{6},   {.adds = fear, .resisted = &Bonuses::ResiFear}},
    {{79},  {.adds = fear}},
    {{7},   {.resisted = &Bonuses::ResiBurn, .tick = burn}},
    {{80},  {.tick = burn}},
    {{8},   {.adds = freeze, .resisted = &Bonuses::ResiFrostbite,
             .pose = still, .unlocks = [](S s) { s.ActionFreez = false; }}},
    {{9},   {.adds = blind, .resisted = &Bonuses::ResiBlind, .unlocks = sees}},
    {{81},  {.adds = blind, .unlocks = sees}},
    {{146}, {.adds = jolt, .resisted = &Bonuses::ResiElectric,
             .pose = still, .unlocks = [](S s) { s.ActionShock = false; }}},

    // Healing over time, shields, immunities and revivals
    {{30},     {.tick = healByAttack}},
    {{36},     {.tick = heal}},
    {{37},     {.tick = healByShare}},
    {{41, 42}, {.lands = shieldByAttack, .takesBack = unshield}},
    {{131},    {.lands = shieldByDamage, .takesBack = unshield}},
    {{75},     {.lands = [](S s, G b) { s.ImmuneShield = static_cast<int>(b.x); }}},
    {{155},    {.lands = [](S s, G b) { s.ImmuneAtkNum = static_cast<int>(b.x); },
                .takesBack = [](S s) { s.ImmuneAtkNum = 0; }}},
    {{165},    {.lands = [](S s, G b) { s.ImmuneALLAtkNum = static_cast<int>(b.x); },
                .takesBack = [](S s) { s.ImmuneALLAtkNum = 0; }}},
    {{54, 160}, {.lands = [](S s, G) { ++s.Revival; }, .takesBack = mortal}},
    {{140},    {.adds = [](S s, G) { s.Immune = true; }, .unlocks = [](S s) { s.Immune = false; }}},
    {{156},    {[](S s, G) { s.ImmuneALLAtk = true; }}},
    {{158},    {[](S s, G) { s.NotCounterATK = true; }}},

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
    {{66},      {[](S s, G b) { s.Atk += b.on.MemChrStatus.MemMaxHp * b.share; }}},
    {{67},      {[](S s, G b) { s.Atk += b.on.MemChrStatus.MemDef * b.share; }}},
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
    {{31},     {[](S s, G b) { s.SpearPer += b.chance; }}},

    // Resistances
    {{43},  {[](S s, G b) { s.resistAll(b.x); }}},
    {{130}, {[](S s, G b) { s.resistAll(-b.x); }}},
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
            for (auto one : row.ids) all[one] = row.kind;
        return all;
    }();
    return byId[id < byId.size() ? id : 0];
}
