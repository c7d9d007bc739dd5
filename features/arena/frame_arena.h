#pragma once
#include "battle/engine/frame_battle.h"
#include "battle/loading.h"

// A battle against another player's defence.
class CFrameArena : public IFrameBattle {
public:
    using IFrameBattle::StartBattleReward;
    void StartBattleReward(int rank, int score);

private:
    Mode choose() override;
    void setUp() override;
    void createWave(int wave) override;
    bool winIsDue() override;
    Routine win() override;
    Routine lose() override;
    BattleExit giveUp(bool running) override;
    void report(bool won);
};

// Loads the battle behind the window that introduces both sides.
class CFrameLoad_Arena : public CFrameLoad_Fighters {
public:
    CFrameLoad_Arena() : CFrameLoad_Fighters(Names::asInTable) {}

private:
    void Initialize() override;
    void step() override;
};
