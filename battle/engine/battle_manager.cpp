#include "battle/engine/battle_manager.h"

#include "app/define.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/effects/warfare_formation.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/frame_battle.h"
#include "battle/engine/on_stage.h"
#include "battle/engine/presentation.h"
#include "battle/hud/banners.h"
#include "battle/news.h"
#include "battle/rules/buffs.h"
#include "battle/rules/plans.h"
#include "battle/rules/turn_order.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/prefs.h"
#include "engine/touch.h"
#include "engine/tween.h"
#include "engine/world.h"
#include "player/game_setting_mgr.h"

template class CSingleton<CBattleManager>;

using Common::eBattleProc;
using Common::eMapType;

static const Listener haltsWhenCutOff{News::battleAborted, [] { battle().halt(CBattleManager::cutOff, true); }};
static const Listener setsVibration{News::settingChanged, [](Common::eGameSettingType setting, bool on) {
                                        if (setting == Common::eGameSettingType::eVibration) battle().MemVibration = on;
                                    }};

CBattleManager::CBattleManager() {
    dice = &gameDice();
    show = &onStage();
}
CBattleManager::~CBattleManager() = default;

bool CBattleManager::automatic() {
    const auto* frame = IFrameBattle::current();
    return (frame && !frame->mode().allowsManualPlay) || Prefs::get("AutoSkill", 0) == 1;
}

void CBattleManager::Init(eMapType type, bool first) {
    static_cast<Field&>(*this) = {.dice = dice,
                                  .show = show,
                                  .MemBattleType = type,
                                  .MemIntroBattle = MemIntroBattle,
                                  .firstBattle = first,
                                  .allCritical = MemALL_Critical,
                                  .MemAutoModeType = MemAutoModeType};
    halts = 0;
    setSpeed(1);
    MemSecond = 0;
    MemNextWave = 0;
    MemBossWave = MemGateRun = false;
    MemBossPK = MemFriendUserPK = MemNowAtk = 0;
    MemTimeOpenGuide = 5;
    MemReserveATK = nullptr;
    MemDelayChr = {};
    MemSoldierInfo = {};
    pace.InitSetting();
    CSkillManager::GetInst().MemFriend = false;
    InitAttack();

    World::light(MemAmbientLight);
    if (type == eMapType::Warfare)
        CWarfareFormation::GetInst().Init();
    else if (type == eMapType::Raid)
        CRaidFormation::GetInst().Init();
    else
        CBattleFormation::GetInst().Init();
    banners = std::make_unique<Banners>();
}

void CBattleManager::Destroy() {
    banners = nullptr;
    pace.setView(nullptr);
    static_cast<Field&>(*this) = {
        .dice = dice, .show = show, .MemBattleType = MemBattleType, .MemAutoModeType = MemAutoModeType};
    MemReserveATK = nullptr;
    halts = 0;
    setSpeed(1);
}

void CBattleManager::setSpeed(float chosen) { runAt(MemTimeScale = chosen); }

void CBattleManager::runAt(float factor) {
    speed = factor;
    Clock::speed(halts ? 0 : speed);
}

void CBattleManager::halt(Halt why, bool on) {
    halts = on ? halts | why : halts & ~why;
    runAt(speed);
}

void CBattleManager::Update() {
    const auto& frame = *IFrameBattle::current();
    const bool walking = frame.MemLoadLv == eBattleProc::CHAR_MOVING;
    CBuffManager::CheackAuraCaster(*this);
    if (!walking) CBuffManager::UpdateStat(*this);
    Rules::findNextVictims(*this);
    const bool decided =
        director().MemEndBattle != Common::eEndBattleEffect::None || frame.outcome == IFrameBattle::Outcome::won;
    for (auto* one : MemCharData) CBattleChr::of(*one).showBuffEffects(!walking && !decided);

    updateGuide();
    if (auto* caster = std::exchange(MemDelayChr, {}).get()) presentSkill(*caster);
    requestNextWave();
    if (!firstBattle && !frame.IsEndGame() && (Clock::speed() > 0 || is(eMapType::Guild)) && frame.hud().IsTalk())
        MemSecond += Clock::realDt();
    banners->Update();
}

// After five seconds without a touch, the player is shown what to tap.
void CBattleManager::updateGuide() {
    const auto& frame = *IFrameBattle::current();
    const bool awaitsPlayer = frame.MemLoadLv == eBattleProc::ATTACK_Wait &&
                              CTurnManager::GetNowTurnType(*this) == Common::Ally && !IsAction();
    MemTimeOpenGuide = awaitsPlayer && Touch::points().empty() ? MemTimeOpenGuide - Clock::realDt() : 5;
    if (MemTimeOpenGuide > 0 || !firstBattle) frame.hud().OpenGuideAttack(MemTimeOpenGuide <= 0);
}

// Requests the next wave once all enemies lie on the ground. The gate of a siege and the boss of a raid request it when
// they fall.
void CBattleManager::requestNextWave() {
    if (!MemWaveProc || MemNextWave > 0 || atTheGate()) return;
    const auto allowsNextWave = [](auto* one) {
        return one->team() == Common::Ally || !one->isSoldier() ||
               (one->MemState == AniState::Dead && !one->willRevive());
    };
    if (IFrameBattle::current()->MemLoadLv >= eBattleProc::AURA_EFFECT &&
        std::ranges::all_of(MemCharData, allowsNextWave))
        MemNextWave = MemNowWave + 1;
}

void CBattleManager::StartWaveEffect() {
    if (MemBossWave) {
        if (!isSiege()) banners->MemBossAppear.Play();
    } else if (isSiege() && MemNowWave > 1) {
        MemGateRun = true;
        if (auto* camera = director().MemCamChr.get())
            tween(camera->object()).value(1.4f, 1.6f, 3, [camera](float size) { camera->size = size; });
    }
}

// The friend's soldier gets no starting buffs: its key is negative.
void CBattleManager::BuffBattle() {
    Define::BuffViewTime = 0.1f;  // seconds; CreateUIEffect sets more if there is an effect to see
    std::vector<std::uint32_t> codes;
    News::skillsBegin.announce(codes);
    std::vector<const CPasSkillData*> guildSkills;
    for (const auto code : codes)
        if (const auto* row = tables().GetPasSkillData(code)) guildSkills.push_back(row);
    const auto buff = [&](const auto& fighters) {
        for (auto* one : fighters)
            if (one && one->MemPkID > 0 && !std::exchange(one->MemBattleInfo.StartBuff, true)) {
                CBuffManager::GuildSkill(*this, *one, guildSkills);
                CBuffManager::BattleStartBuff(*this, *one);
            }
    };
    for (auto team : {Common::Ally, Common::Enemy}) {
        buff(MemFormationID[team]);
        buff(MemFormationWeapon[team]);
    }
}

bool CBattleManager::anyone(bool (*is)(const CBattleChr&)) const {
    return std::ranges::any_of(MemCharData, [&](auto* one) { return is(CBattleChr::of(*one)); });
}

bool CBattleManager::IsEndAtkAni_Counter() const {
    return !anyone([](auto& one) { return !one.isIdle(); });
}

bool CBattleManager::IsPassRevival() const {
    return anyone([](auto& one) { return one.willRevive() && one.fallen() && !one.MemBattleInfo.TypeTutorial; });
}

bool CBattleManager::IsEndAtkAni() const { return IsEndAtkAni_Counter() && !IsPassRevival(); }

bool CBattleManager::CheckFirstHit() const {
    return !anyone([](auto& one) { return !one.MemEndAtkAni() || one.MemLastBuffHit(); }) && !IsPassRevival();
}

// Not called by the game

bool CBattleManager::CheckEndAttack() const {
    return anyone([](auto& one) { return one.acting(); });
}
