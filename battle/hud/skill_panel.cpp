#include "battle/hud/skill_panel.h"

#include "battle/dungeon_run.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/overlay.h"
#include "battle/rules/plans.h"
#include "battle/rules/use_conditions.h"
#include "data/string_manager.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/prefs.h"
#include "net/server_manager.h"
#include "ui/other_converter.h"

namespace {
constexpr int attack = CSkillManager::ReserveManual::attack;
constexpr float MemToolTipOpenTime = 2.5f;
constexpr auto silenced = "silence", rooted = "bind", forbidden = "🚫";

CBattleChr* fighter(std::int64_t key) {
    auto* found = key ? battle().find(key) : nullptr;
    return found ? &CBattleChr::of(*found) : nullptr;
}

std::string modeKey() { return server().GetAccountID() + "_AutoMode"; }
bool knownMode(int mode) { return mode >= 0 && mode < 3; }

int refusalOf(const CActSkillData& skill) {
    switch (skill.SkillEmployCondition) {
        using enum Common::eSkillEnployCondition;
        case Resurrection: return 562;  // nobody has fallen
        case Heal: return 561;          // nobody is hurt
        case DebuffDispel: return 560;  // nobody has a debuff
        default: return 563;            // no enemy has a buff
    }
}
}

void CGUIBattleBottomRight::Init() {
    NormalAtk.put(at("TopBar/Grid/Char/NormalAtk"));
    NormalAtk.onClick([this] { return NormalAtkDelegate(); });
    explainOnHold(NormalAtk.object(), -1, [] { return GetString(4910); });
    TurnOver.put(at("TopBar/Grid/Char/turn_icon"));
    TurnOver.onClick([this] { return TurnOverDelegate(); });
    explainOnHold(TurnOver.object(), -1, [] { return GetString(4912); });
    MemFriendBtn->onClick([this] { FriendDelegate(); });
    for (int slot = 0; slot < SkillBtns.size(); ++slot) {
        auto& skill = SkillBtns[slot];
        skill.onClick([this, slot] { return SkillDelegate(slot); });
        for (auto* part : {&skill.object(), &*skill.Impossible})
            explainOnHold(*part, slot, [this, slot] {
                const auto& row = *fighter(commanded)->record;
                return COtherConverter::GetActSkillInfo(row.MemActiveSkill[slot], row.MemRank);
            });
    }

    constexpr std::pair<const char*, const char*> modeParts[] = {
        {"ToolTip_B", "jfx-ui@normal_mode"}, {"ToolTip_N", "jfx-ui@attack_mode"}, {"ToolTip_S", "jfx-ui@skill_mode"}};
    for (std::size_t i = 0; i < modes.size(); ++i) {
        modes[i].put(AutoObj->child(modeParts[i].first));
        modes[i].ModeEfc = AutoObj->child(modeParts[i].second);
        if (battle().is(Common::eMapType::Arena)) modes[i].explanation->say(95755);  // skills first in any mode
    }
    Mode->target = at("TopBar/Grid/Auto/Mode/Icon");
    Mode->onClick([this] { AutoModeDelegate(); });
    battle().MemAutoModeType = battle().firstBattle ? 0 : Prefs::get(modeKey(), 0);
    showMode(0);
    AutoObj->show(battle().siege());
}

void CGUIBattleBottomRight::Update() {
    chooseGroup();
    if (MemToolTip) {
        preview();
        if ((MemToolTipTime += Clock::realDt()) > MemToolTipOpenTime) CloseExplain();
    }
}

// Filling the panel

void CGUIBattleBottomRight::Command::bar(std::string_view reason, float turns) {
    Impossible->show(!reason.empty() || turns > 0);
    why->name(reason);
    Count->text(reason.empty() && turns > 0 ? std::to_string(static_cast<int>(turns)) : "");
}

void CGUIBattleBottomRight::SetSkillData(std::int64_t key) {
    const auto* soldier = fighter(key);
    commanded = soldier ? key : 0;
    soldier ? fill(*soldier) : empty();
}

void CGUIBattleBottomRight::fill(const CBattleChr& soldier) {
    const auto& may = soldier.MemBuffSt;
    NormalAtk.bar(!may.NormalAtk ? forbidden : soldier.melee() && !may.NearAtk ? rooted : "");
    for (int slot = 0; slot < SkillBtns.size(); ++slot) {
        auto& button = SkillBtns[slot];
        const auto* skill = soldier.skills[slot].row;
        button.show(skill != nullptr);
        if (!skill) continue;
        button.Icon->cell(static_cast<int>(skill->SkillIcon));
        button.name->text(skill->SkillName.now());
        const bool tooFar = !may.NearAtk && skill->Distance != Common::eDistance::Long;
        button.bar(!may.SkillAttack ? silenced : tooFar ? rooted : "", soldier.MemCoolDownTime[slot].MemSkill);
    }
    for (auto* button : {&NormalAtk, &SkillBtns[0], &SkillBtns[1], &TurnOver}) {
        button->fade->delay = 0;
        button->fade->forward();
    }
}

// The command that was given stays visible a little longer than the others.
void CGUIBattleBottomRight::empty() {
    CloseExplain();
    NormalAtk.bar("");
    const auto& given = CSkillManager::GetInst().MemReserveManual;
    int action = 0;
    for (auto* button : {&SkillBtns[0], &SkillBtns[1], &NormalAtk, &TurnOver}) {
        button->fade->delay = ++action == (given ? given->Action : 0) ? 1.5f : 0;
        button->fade->back();
    }
}

// Commands

CBattleChr* CGUIBattleBottomRight::commandable() const {
    auto* one = battle().awaitsCommand(commanded) ? fighter(commanded) : nullptr;
    return one && one->soldier() && one->MemState != AniState::Tired ? one : nullptr;
}

bool CGUIBattleBottomRight::ready(int slot) const {
    const auto* soldier = commandable();
    return soldier && soldier->skills[slot].row && soldier->MemCoolDownTime[slot].MemSkill <= 0 &&
           soldier->MemBuffSt.SkillAttack;
}

bool CGUIBattleBottomRight::useful(int slot) const {
    const auto* soldier = ready(slot) ? fighter(commanded) : nullptr;
    return soldier && Rules::ofUse(battle(), *soldier, *soldier->skills[slot].row);
}

// False: the skill would do nothing, and the player is told why.
bool CGUIBattleBottomRight::CheckReserveSkill(int slot) {
    const auto* soldier = fighter(commanded);
    const auto* skill = soldier ? soldier->skills[slot].row : nullptr;
    if (!skill || Rules::ofUse(battle(), *soldier, *skill)) return true;
    explain(GetString(refusalOf(*skill)));
    return false;
}

void CGUIBattleBottomRight::reserve(int action) {
    CSkillManager::GetInst().MemReserveManual = {.ChrPK = commanded, .Action = action};
    CloseExplain();
    const auto& ripple = ClickEfc[action == attack ? 0 : action];
    ripple->show(false);
    ripple->show(true);
}

Click CGUIBattleBottomRight::NormalAtkDelegate() {
    if (!commanded) return Click::Ignored;
    if (!commandable()) return Click::Ignored;
    reserve(attack);
    return Click::Done;
}

Click CGUIBattleBottomRight::SkillDelegate(int slot) {
    if (!commanded) return Click::Ignored;
    if (battle().automatic()) return Click::Ignored;
    if (!CheckReserveSkill(slot)) return Click::Done;
    if (!ready(slot)) return Click::Ignored;
    const auto& soldier = *fighter(commanded);
    if (!soldier.MemBuffSt.NearAtk && Rules::closeRange(soldier.skills[slot].row->Distance)) return Click::Ignored;
    reserve(slot + 1);
    return Click::Done;
}

Click CGUIBattleBottomRight::TurnOverDelegate() {
    if (!commanded) return Click::Ignored;
    battle().pass();
    return Click::Done;
}

void CGUIBattleBottomRight::FriendDelegate() {
    if (const auto* frame = IFrameBattle::now(); !frame || frame->IsEndGame()) return;
    CSkillManager::GetInst().MemFriend = true;
}

void CGUIBattleBottomRight::offerFriend() {
    const auto& lent = dungeonRun().SelectFriend;
    const auto* kind = lent ? tables().GetMercenaryData(lent->LeaderCode) : nullptr;
    MemFriendBtn->show(kind != nullptr);
    if (kind) MemFriendIcon->cell(static_cast<int>(kind->MemTexture));
}

// Explanations

void CGUIBattleBottomRight::explainOnHold(Object& button, int slot, std::function<std::string()> text) {
    button.onPress([this, slot](bool down) {
        if (down && commanded) {
            CloseExplain();
            MemSkillIdx = slot;
        }
    });
    button.onHold([this, slot, text = std::move(text)] {
        if (fighter(commanded)) {
            explain(text());
            MemSkillIdx = slot;
        }
    });
}

void CGUIBattleBottomRight::explain(std::string_view text) {
    CloseExplain();
    MemToolTip.emplace(text, *MemTopBar, vec3(-10, 140, 0)).Open();
    MemToolTipTime = 0;
}

void CGUIBattleBottomRight::SpeedExplain() { explain(GetString(564)); }
void CGUIBattleBottomRight::AutoExplain() { explain(GetString(565)); }

// While a skill is explained, its targets are marked on the field.
void CGUIBattleBottomRight::preview() {
    auto* soldier = previewing || MemSkillIdx < 0 ? nullptr : fighter(battle().MemNowAtk);
    if (!soldier) return;
    previewing = true;
    (MemAttackEffect = soldier->ActionEffect)->show(false);
    (MemTargetEffect = soldier->TargetEffect)->show(false);
    overlay().SetSkillTile(*soldier, MemSkillIdx);
}

void CGUIBattleBottomRight::CloseExplain() {
    if (MemToolTip) {
        MemToolTip->Close();
        MemToolTip.reset();
    }
    if (!std::exchange(previewing, false)) return;
    MemAttackEffect->show();
    MemTargetEffect->show();
    overlay().CloseSkillTile();
}

// Automatic play

void CGUIBattleBottomRight::chooseGroup() {
    if (battle().automatic()) {
        showModes(true);
    } else if (battle().MemNowAtk) {
        showModes(false);
    } else {
        AutoObj->show(false);
    }
}

void CGUIBattleBottomRight::showModes(bool on) {
    if (on) CloseExplain();
    if (on && !AutoObj->shown()) showMode(0);
    if (on) foldMode();
    AutoObj->show(on);
    SkillObj->show(!on);
}

void CGUIBattleBottomRight::showMode(float delay) {
    const int chosen = battle().MemAutoModeType;
    modeShown = 0;
    if (!knownMode(chosen)) return;
    Mode->sellectIconNum(chosen);
    for (auto& mode : modes) {
        const bool on = &mode == &modes[chosen];
        mode.ModeEfc->show(on);
        mode.ToolTipAni->delay = on ? delay : 0;
        on ? mode.ToolTipAni->forward() : mode.ToolTipAni->back();
    }
}

// Hides the mode's text after five seconds.
void CGUIBattleBottomRight::foldMode() {
    constexpr float enough = 5;
    const float before = std::exchange(modeShown, modeShown + Clock::realDt());
    if (before >= enough || modeShown < enough) return;
    for (auto& mode : modes) mode.ToolTipAni->back();
}

// Switches to the next mode, in the order normal, skills, attacks.
void CGUIBattleBottomRight::AutoModeDelegate() {
    auto& mode = battle().MemAutoModeType;
    if (knownMode(mode)) mode = (mode + 2) % 3;
    showMode(0.3f);
    Prefs::set(modeKey(), mode);
}
