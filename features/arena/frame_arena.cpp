#include "features/arena/frame_arena.h"

#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/report.h"
#include "battle/hud/battle_control.h"
#include "engine/literal.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "features/dungeon/requests.h"
#include "ui/window_manager.h"

namespace {
const CArenaMatchData& opponent() { return CArenaDataManager::GetInst().GetMatchList(); }

const FrameClass<CFrameArena> known{Common::eSceneID::Frame_Arena};
}

IFrameBattle::Mode CFrameArena::choose() {
    dungeonRun().SelectFriend.reset();
    return {.type = Common::eMapType::Arena,
            .slot = Common::eFormationSlot::ArenaAtt,
            .hud = &CGUIBattleControl::GetInst(),
            .music = "F_Arena",
            .pausesAtEnd = false,
            .waitsForWave = true,
            .pausesWhenAway = false,
            .disconnectPolicy = DisconnectPolicy::returnToLobby,
            .title = "VS " + literal(opponent().PlayerName),
            .opponent = {opponent().DuelUserSoldier, opponent().FormationTap, opponent().FormationLevel}};
}

void CFrameArena::setUp() { LoadBattle(); }
void CFrameArena::createWave(int) { LoadOpponent(opponent().DuelUserSoldier); }
bool CFrameArena::winIsDue() { return battle().MemNextWave > 1; }

void CFrameArena::report(bool won) {
    battle().setSpeed(1);
    SendArenaBattleEnd(opponent().PlayerPK, won ? 1 : 2, 0);
    markResultSent();
}

BattleExit CFrameArena::giveUp(bool running) {
    constexpr int lost = 2, ranAway = 1;
    if (running) SendArenaBattleEnd(opponent().PlayerPK, lost, ranAway);
    return {Common::eReturnLobby::GoArena};
}

Routine CFrameArena::win() {
    report(true);
    SendDunPlayInfo(Report::arena, 0, Report::deadCount(Common::Enemy));
    co_return;
}

Routine CFrameArena::lose() {
    report(false);
    hud().hide();
    uncoverBattle();
    co_return;
}

void CFrameArena::StartBattleReward(int rank, int score) {
    const bool won = outcome == Outcome::won;
    answered = true;
    if (won) {
        battle().MemAreaNextRank = rank;
        battle().MemAreaNextScore = score;
    }
    FModManager::GetInst().PlaySoundUI(won ? 6007 : 6003);
    windows().ALLCloseWindow();
    battle().setSpeed(1);
    windows().OpenWindow(won ? "CGUIArenaUI_Win" : "CGUIArenaUI_Lose");
}
