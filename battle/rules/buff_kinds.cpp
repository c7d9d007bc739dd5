#include "battle/rules/buff_kinds.h"

namespace {
using S = BuffStat&;
using G = BuffKind::Given;
using enum BuffKind::Tick;
using enum BuffKind::Pose;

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
    // What can be resisted, and its twins that can't
    {{1},   {.resisted = &Bonuses::ResiBleed, .tick = bleeding}},
    {{76},  {.tick = bleeding}},
    {{2},   {.resisted = &Bonuses::ResiPoison, .tick = poison}},
    {{77},  {.tick = poison}},
    {{3},   {.adds = [](S s, G b) { s.Action = false;
s.resistAll(b.x); }, .resisted = &Bonuses::ResiStun,
             .pose = tired, .unlocks = [](S s) { s.Action = true; }}},
    {{4},   {.adds = [](S s, G) { s.NearAtk = false; }, .resisted = &Bonuses::ResiBind,
             .unlocks = [](S s) { s.NearAtk = true; }}},
    {{5},   {.adds = silence, .resisted = &Bonuses::ResiSilence, .unlocks = speaks}},
    {{78},  {.adds = silence, .unlocks = speaks}},
    {{6},   {.adds = fear, .resisted = &Bonuses::ResiFear}},
    {{79},  {.adds = fear}},
    {{7},   {.resisted = &Bonuses::ResiBurn, .tick = burn}},
    {{80},  {.tick = burn}},
    {{8},   {.adds = [](S s, G) { s.ActionFreez = true;
s.Healed = -99999; }, .resisted = &Bonuses::ResiFrostbite,
             .pose = still, .unlocks = [](S s) { s.ActionFreez = false; }}},
    {{9},   {.adds = blind, .resisted = &Bonuses::ResiBlind, .unlocks = sees}},
    {{81},  {.adds = blind, .unlocks = sees}},
    {{146}, {.adds = [](S s, G) { s.ActionShock = true;
s.ReceivedDama -= 0.5f; }, .resisted = &Bonuses::ResiElectric,
             .pose = still, .unlocks = [](S s) { s.ActionShock = false; }}},

    // Healing over time, shields, charges and second lives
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
    {{16},              {[](S s, G b) { s.Atk += b.x; }}},
    {{17, 57, 58, 132}, {[](S s, G b) { s.AtkPer += b.share; }}},
    {{10},      {[](S s, G b) { s.AtkPer -= b.share; }}},
    {{18},      {[](S s, G b) { s.Def += b.x; }}},
    {{19, 133}, {[](S s, G b) { s.DefPer += b.share; }}},
    {{11},      {[](S s, G b) { s.DefPer -= b.share; }}},
    {{55},      {[](S s, G b) { s.Atk += b.x;
s.Def += b.x; }}},
    {{56},      {[](S s, G b) { s.AtkPer += b.share;
s.DefPer += b.share; }}},
    {{73},      {[](S s, G b) { s.AtkPer -= b.share;
s.DefPer -= b.share; }}},
    {{59},      {[](S s, G b) { s.AtkPer += b.share;
s.DefPer -= 0.3f; }}},
    {{62},      {[](S s, G b) { s.Def += b.x;
s.Hp += b.x; }}},
    {{63},      {[](S s, G b) { s.DefPer += b.share;
s.HpPer += b.share; }}},
    {{64},      {[](S s, G b) { s.Def += b.x;
s.Counter += b.x; }}},
    {{65},      {[](S s, G b) { s.DefPer += b.share;
s.CounterPer += b.share; }}},
    {{66},      {[](S s, G b) { s.Atk += b.on.MemChrStatus.MemMaxHp * b.share; }}},
    {{67},      {[](S s, G b) { s.Atk += b.on.MemChrStatus.MemDef * b.share; }}},
    {{69},      {[](S s, G b) { s.Atk += b.x;
s.Acc += b.x; }}},
    {{71},      {[](S s, G b) { s.Atk += b.x;
s.Hp += b.x; }}},

    // Damage and healing, given and taken
    {{147}, {[](S s, G b) { s.IncreasedDam += b.share; }}},
    {{151}, {[](S s, G b) { s.IncreasedDam -= b.share; }}},
    {{148}, {[](S s, G b) { s.ReceivedDama += b.share; }}},
    {{152}, {[](S s, G b) { s.ReceivedDama -= b.share; }}},
    {{86},  {[](S s, G b) { s.nearDefPer += b.share; }}},
    {{87},  {[](S s, G b) { s.farDefPer += b.share; }}},
    {{33},  {[](S s, G b) { s.Heal += b.share; }}},
    {{34},  {[](S s, G b) { s.Healed += b.share; }}},
    {{12},  {[](S s, G b) { s.Healed -= b.share; }}},

    // Chances
    {{21},     {[](S s, G b) { s.Acc += b.x; }}},
    {{15},     {[](S s, G b) { s.Acc -= b.x; }}},
    {{20},     {[](S s, G b) { s.Flee += b.x; }}},
    {{14},     {[](S s, G b) { s.Flee -= b.x; }}},
    {{72},     {[](S s, G b) { s.Acc += b.x;
s.Flee += b.x; }}},
    {{70},     {[](S s, G b) { s.Flee += b.x;
s.Counter += b.x; }}},
    {{24},     {[](S s, G b) { s.Counter += b.x; }}},
    {{22, 84}, {[](S s, G b) { s.Cri += b.x; }}},
    {{23},     {[](S s, G b) { s.CriDam += b.x; }}},
    {{85},     {[](S s, G b) { s.CriDam -= b.x; }}},
    {{149},    {[](S s, G b) { s.Weak += b.x; }}},
    {{153},    {[](S s, G b) { s.Weak -= b.x; }}},
    {{150},    {[](S s, G b) { s.WeakDam += b.x; }}},
    {{154},    {[](S s, G b) { s.WeakDam -= b.x; }}},
    {{31},     {[](S s, G b) { s.SpearPer += b.chance; }}},

    // Resistances
    {{43},  {[](S s, G b) { s.resistAll(b.x); }}},
    {{130}, {[](S s, G b) { s.resistAll(-b.x); }}},
    {{44},  {[](S s, G b) { s.ResiBleed += b.x; }}},
    {{45},  {[](S s, G b) { s.ResiPoison += b.x; }}},
    {{46},  {[](S s, G b) { s.ResiStun += b.x; }}},
    {{47},  {[](S s, G b) { s.ResiBind += b.x; }}},
    {{48},  {[](S s, G b) { s.ResiSilence += b.x; }}},
    {{49},  {[](S s, G b) { s.ResiFear += b.x; }}},
    {{50},  {[](S s, G b) { s.ResiBurn += b.x; }}},
    {{51},  {[](S s, G b) { s.ResiFrostbite += b.x; }}},
    {{52},  {[](S s, G b) { s.ResiBlind += b.x; }}},
    {{159}, {[](S s, G b) { s.ResiElectric += b.share; }}},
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
