#pragma once
#include "battle/hud/defeat.h"
#include "engine/log.h"

// Tells that a battle, a wave or a turn begins.
struct CBMBattleStart {
    void PlayPlayerTurn() { notBuiltYet("the battle's banners"); }  // before the turn is counted
    bool IsTeamTurnEffect() const { return false; }
    bool IsWaveEffect() const { return false; }
};

struct CBMBossAppear {
    bool MemIsPlay = false;
    void Play() {}
    void Update() {}
};

struct CBMBattleWin {
    bool MemIsPlay = false;
    void Play() {}
    void Update() {}
};

// Those of one battle.
struct Banners {
    CBMBattleStart MemBattleStart;
    CBMBossAppear MemBossAppear;
    CBMBattleLose MemLostBattle;
    CBMBattleWin MemWinBattle;

    void Update() { MemWinBattle.Update(), MemLostBattle.Update(), MemBossAppear.Update(); }
};
