#include "features/raid/frame_raid.h"

#include "app/define.h"
#include "app/sound_manager.h"
#include "app/time_manager.h"
#include "battle/dungeon_run.h"
#include "battle/effects/effect_manager.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/report.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/overlay.h"
#include "battle/hud/raid_control.h"
#include "battle/test_battles.h"
#include "data/raid.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "features/dungeon/requests.h"
#include "features/raid/requests.h"
#include "net/notice.h"
#include "ui/window_manager.h"

namespace {
constexpr std::int64_t beastKey = 0x7FFFFFFFFFFFFFFE;

const CBossCameraData& cameras(std::int32_t beast) {
    static const CBossCameraData none;
    const auto* row = tables().MemBossCameraData.find(Raid::kindOf(beast));
    return row ? *row : none;
}

// Whether this is a test with a fixed line-up. It has a beast of its own, and its result isn't reported.
bool inTest() { return CTESTIntroRaid::GetInst().MemTest; }

RaidBossData testRoom(std::int32_t beast) {
    const auto hp = static_cast<std::int32_t>(tables().GetMercenaryData(beast)->MemHp);
    return {.BossCode = beast, .BossEndTime = DateTime(DateTime::last), .BossMaxHp = hp, .BossHP = hp};
}

void loadTestTeam() {
    const auto& team = CTESTIntroRaid::GetInst().MemAtkFormation;
    for (int place = 0; place < std::ssize(team); ++place)
        if (team[place])
            CCharMngr::GetInst().Create({.code = team[place], .key = place + 1, .place = place, .level = 1});
}

const FrameClass<CFrameRaid> known{Common::eSceneID::Frame_Raid};
}

// The battle lasts until the beast's time is up, but ten minutes at most.
IFrameBattle::Mode CFrameRaid::choose() {
    if (inTest())
        room = testRoom(static_cast<std::int32_t>(CTESTIntroRaid::GetInst().MemDefFormation[0]));
    else if (const auto* now = raids().GetRaidBossRoomData(raids().RoomPK))
        room = *now;
    answered = inTest();
    dungeonRun().SelectFriend.reset();
    const auto left = std::chrono::duration<float>(room.BossEndTime - serverNow()).count();
    return {.type = Common::eMapType::Raid,
            .slot = Common::eFormationSlot::RaidDun,
            .hud = &CGUIBattleControl::GetInst(),
            .music = "1_GongSeongJeon_L1",
            .turnBar = false,
            .pausesAtEnd = false,
            .movingCamera = false,
            .waitsForWave = true,
            .disconnectPolicy = DisconnectPolicy::askPlayer,
            .seconds = std::min<float>(left, Define::RaidEndTIME)};
}

void CFrameRaid::setUp() {
    inTest() ? loadTestTeam() : LoadBattle();
    auto& raidControl = CGUIRaidControl::GetInst();
    raidControl.Start(CGUIBattleControl::GetInst().topLeft());
    if (battle().MemMapObj && raidControl.MemMapObj) battle().MemMapObj->moveTo(*raidControl.MemMapObj);
    if (!room.BossCode) return;
    beast = CCharMngr::GetInst().Create({.code = static_cast<std::uint32_t>(room.BossCode),
                                         .key = beastKey,
                                         .team = Common::Enemy,
                                         .level = 1,
                                         .hp = static_cast<float>(room.BossHP)});
    beast->show(false);
    hud().hideAll(true);  // until the beast's entrance is over
    overlay().showTopBar(false);
}

// Another player may have beaten the beast while the battle was loading.
Routine CFrameRaid::opening() {
    const auto* now = raids().GetRaidBossRoomData(room.RoomPK);
    if (!inTest() && (!now || now->RoomState != 0)) StartBattleLose(1);
    co_await realSeconds(0.3f);
}

void CFrameRaid::entry() {
    MemLoadLv = Common::eBattleProc::CHAR_MOVING;
    beast->show();
    beast->SetAnimationState(AniState::Appear);
    playClip(cameras(room.BossCode).Appearance);
    battle().runAt(1);
}

bool CFrameRaid::arrived() {
    if (clipIsPlaying()) return false;
    endClip();
    hud().hideAll(false);
    return true;
}

void CFrameRaid::Update() {
    IFrameBattle::Update();
    CGUIRaidControl::GetInst().Update(damage());
}

// Plays a camera clip of the beast. The clip is attached to the beast's place, since the beast itself may be hidden.
void CFrameRaid::playClip(std::string_view name) {
    if (!name.empty()) camera = spawnEffect(name, beast->wrapper());
    if (camera) director().MemCamChr->object().show(false);  // otherwise everything would be drawn twice
}

void CFrameRaid::endClip() {
    camera->destroy();
    director().MemCamChr->object().show();
}

bool CFrameRaid::clipIsPlaying() const {
    const auto* clips = camera ? camera->find<Animator>() : nullptr;
    return clips && clips->progress() < 1;
}

int CFrameRaid::damage() const {
    if (isVoid) return 0;
    return outcome == Outcome::won ? room.BossHP
                                   : std::min(static_cast<int>(std::ceil(battle().MemRaidCumulateHP)), room.BossHP);
}

bool CFrameRaid::isActiveIn(std::int64_t where) const {
    return where == room.RoomPK && !MemSendBattleRewardReq && !isVoid;
}

void CFrameRaid::StartBattleLose(int type) {
    if (type == 1) notice(1843, 2205);  // the raid is over, and the battle doesn't count
    isVoid = answered = true;
    if (IsEndGame())
        outcome = Outcome::lost;
    else
        battle().MemLostProc = true;
}

BattleExit CFrameRaid::giveUp(bool running) {
    if (running) SendRaidBattleEnd(room.RoomPK, 0);
    return {Common::eReturnLobby::GoLobby};
}

// The beast is the only wave, so it is beaten when a second wave is due. Its fall is shown in slow motion before the
// battle is won.
bool CFrameRaid::winIsDue() {
    if (battle().MemNextWave <= 1) return false;
    if (slowMotion > 0) {
        slowMotion -= Clock::realDt();
        return false;
    }
    battle().setSpeed(1);
    return battle().IsEndAtkAni();
}

// An action that is already chosen is still carried out, and may beat the beast.
bool CFrameRaid::lossIsDue() {
    using enum Common::eBattleProc;
    if (isVoid) return true;
    const bool chosen = MemLoadLv == UI_WAIT_ATK || MemLoadLv == UI_WAIT_ATK_UPDATE;
    return battle().MemLostProc && !chosen && battle().MemNextWave <= 1 && battle().IsEndAtkAni_Counter();
}

Routine CFrameRaid::end() {
    const bool isBeaten = outcome == Outcome::won;
    const int dealt = damage();
    battle().setSpeed(1);
    hud().hide();
    overlay().show(false);
    uncoverBattle();
    if (!answered) {
        if (!isBeaten && static_cast<int>(*mode().seconds - battle().MemSecond) < 0) notice(1843, 2206);  // time is up
        SendRaidBattleEnd(room.RoomPK, dealt);
        MemSendBattleRewardReq = true;
        if (isBeaten) SendDunPlayInfo(Report::raid, 0, 1);
    }
    if (beast && beast->shown()) {
        beast->SetAnimationState(isBeaten ? AniState::Die : AniState::Victory);
        playClip(isBeaten ? cameras(room.BossCode).MyWin : cameras(room.BossCode).MyLose);
    }
    co_await until{[this] { return answered && !clipIsPlaying(); }};
    endClip();

    const bool won = outcome == Outcome::won;
    if (won) {
        CTriggerManager::cheer();
        co_await seconds(2);
    }
    windows().OpenWindow(won ? "CRaidVictory" : "CRaidLose", isVoid ? 0 : dealt);
    FModManager::GetInst().PlaySoundUI(won ? 6007 : 6003);
}
