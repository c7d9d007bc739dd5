#include "battle/engine/frame_battle.h"

#include "app/asset_bundle.h"
#include "app/define.h"
#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/effects/effect_manager.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/hud/banners.h"
#include "battle/hud/overlay.h"
#include "battle/map_layers.h"
#include "battle/news.h"
#include "battle/opponent.h"
#include "battle/rules/buffs.h"
#include "battle/rules/life.h"
#include "battle/rules/turn_order.h"
#include "engine/clock.h"
#include "engine/tween.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/exit_manager.h"
#include "ui/frame_load.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eBattleProc;

IFrameBattle* IFrameBattle::current() {
    auto* frame = dynamic_cast<IFrameBattle*>(frames().GetNowScene());
    return frame && battle().banners ? frame : nullptr;
}

IFrameBattle* IFrameBattle::awaitingResponse(Common::eSceneID scene) {
    auto* frame = current();
    const bool waits = frame && frame->MemSendBattleRewardReq && !frame->answered;
    return waits && frames().GetNowSceneID() == scene && !frames().ChangingScene() ? frame : nullptr;
}

Holdings IFrameBattle::holdingsBefore(Common::eSceneID scene) {
    const auto* frame = awaitingResponse(scene);
    return frame ? frame->holdingsAtStart : Holdings::current();
}

void IFrameBattle::leaveWithoutResult() { server().GoLobby(); }

bool IFrameBattle::resumed(bool connected) {
    if (answered) return true;  // the battle is over: there is nothing to pause
    if (mode_.pausesWhenAway) {
        if (hud().IsTalk()) windows().OpenWindow("CGUIBattleStopWin");  // a dialogue halts the battle anyway
    } else if (!connected && !MemSendBattleRewardReq) {
        navi().SelectLobbyReturn = giveUpOffline().target;
        frames().ChangeSceneID(Common::eSceneID::Frame_Lobby, false, Common::eSceneEffectType::FideInOut, 0, 0);
    }
    return true;
}

// Once the result has been sent, the response and everything after it need a connection. The rewards of a won battle
// are shown first, because their window would close the question about the lost connection.
DisconnectPolicy IFrameBattle::disconnectPolicy() const {
    if (answered && outcome == Outcome::won && windows().MemOpenList.empty()) return DisconnectPolicy::continueScene;
    return MemSendBattleRewardReq ? DisconnectPolicy::askPlayer : mode_.disconnectPolicy;
}

void IFrameBattle::Initialize() {
    mode_ = choose();
    dungeonRun().FormationSlot = mode_.slot;
    CEffectManager::GetInst().MemLastDropItem.clear();
    battle().Init(mode_.type, mode_.firstBattle);
    FModManager::GetInst().PlaySoundBgm(mode_.music, 0.7f);
    hud().Start();
    hud().CreateBattleStopBtn([this] { MemLoadLv = BEFORE_ATTACK_BUFF; });
    News::battleBegins.announce();
    director().Init();
    director().SetBattleMoveCamera(false);
    overlay().showTopBar(!mode_.walksBetweenWaves);  // a travelling team gets it at its first stop
    if (mode_.walksBetweenWaves)
        CBattleFormation::GetInst().SetWavePosition(0);
    else if (!FieldLayout::current().large())
        director().MemCamChr->size *= 1.1f;  // a wider view until both sides have arrived
    setUp();
    fadeForeground(false, 0);
}

void IFrameBattle::markResultSent() {
    MemSendBattleRewardReq = true;
    hud().hideBars();
    overlay().showTopBar(false);
}

void IFrameBattle::FadeInEnd() {
    closeLoadingScreen();
    if (mode_.turnBar) windows().OpenWindow("CGUIBattle_BottomLeft_Turn");
    run(playOpening());
}

Routine IFrameBattle::playOpening() {
    run(opening());
    const auto openingIndex = routines.size() - 1;
    co_await until{[this, openingIndex] { return routines[openingIndex].done(); }};
    go(BATTLE_INIT);
}

void IFrameBattle::run(Routine routine) {
    routines.push_back(FieldLayout::current().MemFormation->start(std::move(routine)));
}

void IFrameBattle::LoadBattle() {
    const auto& formation = roster().GetFormation(mode_.slot);
    const auto& lent = dungeonRun().SelectFriend;
    for (int place = 0; place < 9; ++place)
        if (formation[place] > 0) battle().MemBingo[Common::Ally].count(place);
    for (int place = 0; place < 9; ++place) {
        const auto key = formation[place];
        if (battle().find(key)) continue;
        if (const auto soldier = roster().FindFormationNum(mode_.slot, place)) {
            auto recruit = Recruit::ownSoldier(*soldier, place);
            if (mode_.keepsWounds) recruit.share = soldier->MemBurningHP;
            CCharMngr::GetInst().Create(recruit);
        } else if (key == Define::FRIEND && lent && CCharMngr::GetInst().Create(Recruit::friendSoldier(*lent, place))) {
            battle().MemFriendUserPK = lent->FriendUserPK;
        }
    }
}

// Fighters get the bonuses of full lines when they are created, so the lines are counted first.
void IFrameBattle::LoadOpponent(std::span<const CServerMatchSoldierData> places, bool inPlace) {
    auto& lines = battle().MemBingo[Common::Enemy] = {};
    for (int place = 0; place < std::ssize(places); ++place)
        if (places[place].SoldierPK > 0) lines.count(place);
    for (int place = 0; place < std::ssize(places); ++place)
        if (const auto& one = places[place]; one.SoldierPK > 0)
            CCharMngr::GetInst().Create({.code = static_cast<std::uint32_t>(one.SoldierCode),
                                         .key = one.SoldierPK,
                                         .team = Common::Enemy,
                                         .place = place,
                                         .enchant = one.Level,
                                         .level = one.Level2,
                                         .wave = battle().MemNowWave,
                                         .share = one.share});
    if (!inPlace) return;
    for (auto* one : battle().MemFormationID[Common::Enemy])
        if (one) CBattleChr::of(*one).wrapper().place(vec3(0));
}

void IFrameBattle::showAllies(bool on) {
    for (auto* one : battle().MemFormationID[Common::Ally])
        if (one) CBattleChr::of(*one).show(on);
}

std::vector<std::int64_t> IFrameBattle::soldiers() const { return ownSoldiers(roster().GetFormation(mode_.slot)).keys; }

void IFrameBattle::fadeForeground(bool in, float seconds) {
    if (auto* layer = battle().MemMapMeshColor.get())
        in ? layer->StartUpAlpha(seconds) : layer->StartDownAlpha(seconds);
}

void IFrameBattle::Update() {
    battle().pace.Update();
    battle().Update();
    BattleProc();
    if (const bool lost = lossIsDue(); outcome == Outcome::open && (lost || winIsDue())) {
        outcome = lost ? Outcome::lost : Outcome::won;
        CExitManager::GetInst().SetCloseFlag(true);
        run(outcome == Outcome::lost ? lose() : win());
    }
    overlay().Update();
    hud().Update();
    if (outcome == Outcome::open) NextWaveProc();
    director().Update();
}

void IFrameBattle::Release() {
    for (auto& routine : routines) routine.stop();
    dungeonRun().SelectFriend.reset();
    dungeonRun().FormationSlot = Common::eFormationSlot::Dungeon;  // the loading screen of the story reads it
    hud().Release();
    overlay().Release();
    CCharMngr::GetInst().dismissAll();
    CEffectManager::GetInst().ALLDestroyAsset();
    if (auto* map = battle().MemMapObj.get()) {
        map->destroy();
        CLoadAssetBundle::GetInstance().DestroyAsset(map->name());
    }
    battle().Destroy();
}

// Sieges and raids have no victory pose. They wait until all fighters are idle, including a boss that reels from the
// last blow.
bool IFrameBattle::winIsDue() {
    if (battle().MemNextWave <= mode_.waves) return false;
    if (FieldLayout::current().large()) return battle().IsEndAtkAni();
    return director().MemEndBattle >= Common::eEndBattleEffect::ViectoryPose;
}

bool IFrameBattle::lossIsDue() { return battle().MemLostProc; }

bool IFrameBattle::hasWaited(float seconds) { return (MemBattleDelayTime += Clock::dt()) > seconds; }

bool IFrameBattle::byHand() const {
    return CTurnManager::GetNowTurnType(battle()) == Common::Ally && !CBattleManager::automatic();
}

// Waves

void IFrameBattle::NextWaveProc() {
    const int wave = battle().MemNextWave;
    if (wave > 0 && wave <= mode_.waves && MemLoadLv != CHAR_MOVING && battle().IsEndAtkAni() && waveMayChange())
        NextWave(wave);
}

// The pause between two waves counts as two turns for skills, and as one for buffs.
void IFrameBattle::NextWave(int wave) {
    constexpr int skillsRecover = 460;
    auto& field = battle();
    field.pace.stop();
    CTurnManager::CalculationCoolDown(field);
    CTurnManager::CalculationCoolDown(field);
    CBuffManager::EndTurnBuff(field);
    for (auto* one : field.MemCharData) {
        if (wave > 1 && one->team() == Common::Ally && one->alive())
            field.show->name(*one, GetString(skillsRecover), Show::Name::buff);
        CBattleChr::of(*one).removeMarkers();
    }
    if (mode_.walksBetweenWaves) CBattleFormation::GetInst().SetWavePosition(wave - 1);
    createWave(wave);
    fadeForeground(true, 0.5f);
    field.MemNowWave = wave;
    field.MemNextWave = field.MemNowTurn = 0;
    go(CHAR_MOVE);
}

void IFrameBattle::entry() {
    const bool large = FieldLayout::current().large();
    const float seconds = mode_.walksBetweenWaves ? CBattleFormation::MemMoveTime : large ? 1 : 1.1f;
    for (auto* one : battle().MemCharData)
        if (auto& walker = CBattleChr::of(*one); one->alive() && glm::length(walker.wrapper().place()) > 1) {
            walker.walkIn(seconds);
            MemLoadLv = CHAR_MOVING;
        }
    auto& cameras = director();
    if (mode_.walksBetweenWaves) {
        battle().runAt(battle().MemTimeScale * 0.85f);
        const auto& cameraStops = CBattleFormation::MemWaveCamera;
        const auto wave = std::min<std::size_t>(battle().MemNowWave, std::size(cameraStops));
        tween(*cameras.CamRoot).move({cameraStops[wave - 1] * CBattleFormation::MemMoveLen, 0, 0}, seconds);
    } else if (!large) {
        cameras.MemDelayCamZoom.push_back({{}, cameras.MemCamChr->size, Define::BATTLE_CAM_BASE_SIZE, 0.7f, 0.3f});
    }
}

// The procedure

void IFrameBattle::BattleProc() {
    auto& field = battle();
    auto& pace = field.pace;
    switch (MemLoadLv) {
        case INIT:
        case CHAR_MOVING:  // the first fighter to arrive ends it (StartMoveTo)
        case Intro_Talk1: break;
        case BATTLE_INIT: field.MemNextWave = 1; break;
        case CHAR_MOVE:
            go(DUN_TALK);
            entry();
            break;
        case DUN_TALK:
            if (!arrived()) break;
            field.resume();
            fadeForeground(false, 0.5f);
            overlay().showTopBar(true);
            go(CHECK_TALK);
            break;
        case CHECK_TALK:
            if (hud().IsTalk()) go(BATTLE_START);
            break;
        case BATTLE_START:
            if (!waveBegins()) break;
            field.StartWaveEffect();
            go(START_EFFECT);
            break;
        case START_EFFECT:
            if (!isWaveBannerPlaying() && fightBegins()) go(SET_AURA);
            break;
        case SET_AURA: startFight(); break;
        case AURA_EFFECT:
            if (hasWaited(Define::BuffViewTime) && !field.over()) go(TEAM_TURN);
            break;
        case TEAM_TURN: TeamTurn(); break;
        case START_TEAM_BUFF:
            if (pace.IsState()) go(TEAM_TURN_EFFECT);
            break;
        case TEAM_TURN_EFFECT:
            if (field.banners->MemBattleStart.IsTeamTurnEffect() || !pace.IsState()) break;
            field.InitAttack();
            go(WEAPON_ATTACK);
            [[fallthrough]];
        case WEAPON_ATTACK:
            if (!beforeActions()) break;
            pace.TurnStart();
            go(byHand() ? ATTACK_Wait : BEFORE_ATTACK_BUFF);
            break;
        case BEFORE_ATTACK_BUFF:
            field.StartAttack();
            go(START_ATTACK);
            break;
        case START_ATTACK:
            if (hasWaited(MemBuffDelayTime)) go(ATTACK);
            break;
        case ATTACK_Wait:
        case ATTACK:
            act();
            if (MemLoadLv != UI_WAIT_ATK) break;
            [[fallthrough]];  // the action that was chosen is shown in the same frame
        case UI_WAIT_ATK:
            pace.TargetStart();
            go(UI_WAIT_ATK_UPDATE);
            break;
        case UI_WAIT_ATK_UPDATE:
            if (pace.IsState()) {
                go(ATTACK);
                field.ReserveAttack();
            }
            break;
        case END_ATTACK:
            if ((field.CheckFirstHit() || !mode_.waitsForHits) && !field.IsAction()) go(COUNTERATTACK_TURN);
            break;
        case COUNTERATTACK_TURN: endTurn(); break;
        case COUNTERATTACK:
            if (!field.CounterAttack()) go(ATTACK);
            break;
    }
}

bool IFrameBattle::isWaveBannerPlaying() const {
    const auto& banners = *battle().banners;
    return mode_.waitsForWave ? banners.MemBattleStart.IsWaveEffect() : banners.MemBossAppear.MemIsPlay;
}

void IFrameBattle::startFight() {
    auto& field = battle();
    field.MemWaveProc = false;
    field.BuffBattle();
    // Ends the wave or the battle if a side is empty.
    for (auto team : {Common::Ally, Common::Enemy}) Rules::CheckAnnihilation(field, team);
    go(AURA_EFFECT);
}

void IFrameBattle::TeamTurn() {
    auto& field = battle();
    const auto tick = [&] {
        field.pace.MemTargetIdx.clear();
        MemBuffDelayTime = CBuffManager::StartTurnBuff(field) + 0.3f;
        field.pace.EndActionStart(false, true);
    };
    go(START_TEAM_BUFF);
    if (mode_.movingCamera) director().SetBattleMoveCamera(true);
    if (mode_.buffsFirst) tick();
    field.banners->MemBattleStart.PlayPlayerTurn();
    ++field.MemNowTurn;
    CTurnManager::StartReadyAct(field);
    if (!mode_.buffsFirst) tick();
    turnBegins();
    field.pace.BattleStart();
    for (auto* one : field.MemCharData)
        if (one->alive()) CBattleChr::of(*one).wrapper().place(vec3(0));
}

// The player can switch between automatic play and play by hand at any time.
void IFrameBattle::act() {
    if (!battle().pace.IsState()) return;
    if (battle().IsCounterAttack()) return go(COUNTERATTACK);
    MemLoadLv = byHand() ? ATTACK_Wait : ATTACK;
    if (byHand() ? battle().ManualAttack() : !battle().AttackUpdate() && !battle().IsAction()) go(END_ATTACK);
}

void IFrameBattle::endTurn() {
    const bool counter = battle().IsCounterAttack();
    if ((mode_.pausesAtEnd || counter) && !hasWaited(0.5f)) return;
    go(counter ? COUNTERATTACK : CTurnManager::IsReadyAct(battle()) ? ATTACK : TEAM_TURN);
}
