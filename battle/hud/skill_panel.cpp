#include "battle/hud/skill_panel.h"

#include "battle/dungeon_run.h"
#include "battle/effects/field_layout.h"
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
constexpr auto silenceIcon = "silence", bindIcon = "bind", forbiddenIcon = "🚫";

CBattleChr* findFighter(std::int64_t key) {
    auto* found = key ? battle().find(key) : nullptr;
    return found ? &CBattleChr::of(*found) : nullptr;
}

std::string modeKey() { return server().GetAccountID() + "_AutoMode"; }
bool isValidMode(int mode) { return mode >= 0 && mode < 3; }

int refusalText(const CActSkillData& skill) {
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
    explainOnHold(NormalAtk.object(), -1, [this] {
        const auto* passive = tables().GetPasSkillData(findFighter(commandedKey)->record->MemPassiveSkill);
        if (!passive) return GetString(4910);
        return fmt::format("{}\n{}: {}", GetString(4910), passive->SkillName.localized(),
                           COtherConverter::GetPasSkillInfo(passive->SkillCode));
    });
    TurnOver.put(at("TopBar/Grid/Char/turn_icon"));
    TurnOver.onClick([this] { return TurnOverDelegate(); });
    explainOnHold(TurnOver.object(), -1, [] { return GetString(4912); });
    MemFriendBtn->onClick([this] { FriendDelegate(); });
    for (int slot = 0; slot < SkillBtns.size(); ++slot) {
        auto& skill = SkillBtns[slot];
        skill.onClick([this, slot] { return SkillDelegate(slot); });
        for (auto* part : {&skill.object(), &*skill.Impossible})
            explainOnHold(*part, slot, [this, slot] {
                const auto& row = *findFighter(commandedKey)->record;
                return COtherConverter::GetActSkillInfo(row.MemActiveSkill[slot], row.MemRank);
            });
    }

    constexpr std::pair<const char*, const char*> modeParts[] = {
        {"ToolTip_B", "jfx-ui@normal_mode"}, {"ToolTip_N", "jfx-ui@attack_mode"}, {"ToolTip_S", "jfx-ui@skill_mode"}};
    for (std::size_t i = 0; i < modes.size(); ++i) {
        modes[i].put(AutoObj->child(modeParts[i].first));
        modes[i].ModeEfc = AutoObj->child(modeParts[i].second);
        if (battle().is(Common::eMapType::Arena)) modes[i].explanation->showText(95755);  // skills first in any mode
    }
    Mode->target = at("TopBar/Grid/Auto/Mode/Icon");
    Mode->onClick([this] { AutoModeDelegate(); });
    battle().MemAutoModeType = battle().firstBattle ? 0 : Prefs::get(modeKey(), 0);
    showMode(0);
    AutoObj->show(battle().isSiege());
}

void CGUIBattleBottomRight::Update() {
    chooseGroup();
    if (MemToolTip) {
        preview();
        if ((MemToolTipTime += Clock::realDt()) > MemToolTipOpenTime) CloseExplain();
    }
}

// Filling the panel

void CGUIBattleBottomRight::Command::cover(std::string_view reason, float turns) {
    Impossible->show(!reason.empty() || turns > 0);
    reasonIcon->name(reason);
    Count->text(reason.empty() && turns > 0 ? std::to_string(static_cast<int>(turns)) : "");
}

void CGUIBattleBottomRight::SetSkillData(std::int64_t key) {
    const auto* soldier = findFighter(key);
    commandedKey = soldier ? key : 0;
    soldier ? fill(*soldier) : clear();
}

void CGUIBattleBottomRight::fill(const CBattleChr& soldier) {
    const auto& can = soldier.MemBuffSt;
    NormalAtk.cover(!can.NormalAtk ? forbiddenIcon : soldier.isMelee() && !can.NearAtk ? bindIcon : "");
    for (int slot = 0; slot < SkillBtns.size(); ++slot) {
        auto& button = SkillBtns[slot];
        const auto* skill = soldier.skills[slot].row;
        button.show(skill != nullptr);
        if (!skill) continue;
        button.Icon->cell(static_cast<int>(skill->SkillIcon));
        button.name->text(skill->SkillName.localized());
        const bool tooFar = !can.NearAtk && skill->Distance != Common::eDistance::Long;
        button.cover(!can.SkillAttack ? silenceIcon : tooFar ? bindIcon : "", soldier.MemCoolDownTime[slot].MemSkill);
    }
    for (auto* button : {&NormalAtk, &SkillBtns[0], &SkillBtns[1], &TurnOver}) {
        button->fade->delay = 0;
        button->fade->forward();
    }
}

// The command that was given stays visible a little longer than the others.
void CGUIBattleBottomRight::clear() {
    CloseExplain();
    NormalAtk.cover("");
    const auto& given = CSkillManager::GetInst().MemReserveManual;
    int action = 0;
    for (auto* button : {&SkillBtns[0], &SkillBtns[1], &NormalAtk, &TurnOver}) {
        button->fade->delay = ++action == (given ? given->Action : 0) ? 1.5f : 0;
        button->fade->back();
    }
}

// Commands

CBattleChr* CGUIBattleBottomRight::commandedSoldier() const {
    auto* one = battle().awaitsCommand(commandedKey) ? findFighter(commandedKey) : nullptr;
    return one && one->isSoldier() && one->MemState != AniState::Tired ? one : nullptr;
}

bool CGUIBattleBottomRight::isReady(int slot) const {
    const auto* soldier = commandedSoldier();
    return soldier && soldier->skills[slot].row && soldier->MemCoolDownTime[slot].MemSkill <= 0 &&
           soldier->MemBuffSt.SkillAttack;
}

bool CGUIBattleBottomRight::isUseful(int slot) const {
    const auto* soldier = isReady(slot) ? findFighter(commandedKey) : nullptr;
    return soldier && Rules::isUseful(battle(), *soldier, *soldier->skills[slot].row);
}

// False: the skill would do nothing, and the player is told why.
bool CGUIBattleBottomRight::CheckReserveSkill(int slot) {
    const auto* soldier = findFighter(commandedKey);
    const auto* skill = soldier ? soldier->skills[slot].row : nullptr;
    if (!skill || Rules::isUseful(battle(), *soldier, *skill)) return true;
    explain(GetString(refusalText(*skill)));
    return false;
}

void CGUIBattleBottomRight::reserve(int action) {
    CSkillManager::GetInst().MemReserveManual = {.ChrPK = commandedKey, .Action = action};
    CloseExplain();
    const auto& ripple = ClickEfc[action == attack ? 0 : action];
    ripple->show(false);
    ripple->show(true);
}

Click CGUIBattleBottomRight::NormalAtkDelegate() {
    if (!commandedKey) return Click::Ignored;
    if (!commandedSoldier()) return Click::Ignored;
    reserve(attack);
    return Click::Done;
}

Click CGUIBattleBottomRight::SkillDelegate(int slot) {
    if (!commandedKey) return Click::Ignored;
    if (battle().automatic()) return Click::Ignored;
    if (!CheckReserveSkill(slot)) return Click::Done;
    if (!isReady(slot)) return Click::Ignored;
    const auto& soldier = *findFighter(commandedKey);
    if (!soldier.MemBuffSt.NearAtk && Rules::isCloseRange(soldier.skills[slot].row->Distance)) return Click::Ignored;
    reserve(slot + 1);
    return Click::Done;
}

Click CGUIBattleBottomRight::TurnOverDelegate() {
    if (!commandedKey) return Click::Ignored;
    battle().pass();
    return Click::Done;
}

void CGUIBattleBottomRight::FriendDelegate() {
    if (const auto* frame = IFrameBattle::current(); !frame || frame->IsEndGame()) return;
    CSkillManager::GetInst().MemFriend = true;
}

void CGUIBattleBottomRight::showFriendButton() {
    const auto& lent = dungeonRun().SelectFriend;
    const auto* kind = lent ? tables().GetMercenaryData(lent->LeaderCode) : nullptr;
    MemFriendBtn->show(kind != nullptr);
    if (kind) MemFriendIcon->cell(static_cast<int>(kind->MemTexture));
}

// Explanations

void CGUIBattleBottomRight::explainOnHold(Object& button, int slot, std::function<std::string()> text) {
    button.onPress([this, slot](bool down) {
        if (down && commandedKey) {
            CloseExplain();
            MemSkillIdx = slot;
        }
    });
    button.onHold([this, slot, text = std::move(text)] {
        if (findFighter(commandedKey)) {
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

// While a skill is explained, its targets are marked on the field.
void CGUIBattleBottomRight::preview() {
    auto* soldier = previewing || MemSkillIdx < 0 ? nullptr : findFighter(battle().MemNowAtk);
    if (!soldier) return;
    previewing = true;
    (MemAttackEffect = soldier->ActionEffect)->show(false);
    (MemTargetEffect = soldier->TargetEffect)->show(false);
    overlay().SetSkillTile(*soldier, MemSkillIdx);
    for (auto* target : soldier->MemTargeting[MemSkillIdx + 1].Target)
        FieldLayout::current().MemTargetingObjs.push_back(CBattleChr::of(*target).pointAt(
            target->team() == soldier->team() ? "sfx-ui@targetgreen" : "sfx-ui@targetred"));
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
    if (on) hideModeText();
    AutoObj->show(on);
    SkillObj->show(!on);
}

void CGUIBattleBottomRight::showMode(float delay) {
    const int chosen = battle().MemAutoModeType;
    modeShown = 0;
    if (!isValidMode(chosen)) return;
    Mode->sellectIconNum(chosen);
    for (auto& mode : modes) {
        const bool on = &mode == &modes[chosen];
        mode.ModeEfc->show(on);
        mode.ToolTipAni->delay = on ? delay : 0;
        on ? mode.ToolTipAni->forward() : mode.ToolTipAni->back();
    }
}

// Hides the mode's text after five seconds.
void CGUIBattleBottomRight::hideModeText() {
    constexpr float visibleSeconds = 5;
    const float before = std::exchange(modeShown, modeShown + Clock::realDt());
    if (before >= visibleSeconds || modeShown < visibleSeconds) return;
    for (auto& mode : modes) mode.ToolTipAni->back();
}

// Switches to the next mode, in the order normal, skills, attacks.
void CGUIBattleBottomRight::AutoModeDelegate() {
    auto& mode = battle().MemAutoModeType;
    if (isValidMode(mode)) mode = (mode + 2) % 3;
    showMode(0.3f);
    Prefs::set(modeKey(), mode);
}

// Not called by the game

void CGUIBattleBottomRight::SpeedExplain() { explain(GetString(564)); }
void CGUIBattleBottomRight::AutoExplain() { explain(GetString(565)); }
