#pragma once
#include "battle/engine/frame_battle.h"
#include "protocol/records.h"

// The player's gains and losses in a siege.
struct SiegeResult {
    struct Gain {
        int icon = 0, count = 0;
    };
    int honor = 0, score = 0, stars = 0;
    std::vector<Gain> materials{};
};

// A siege: soldiers and engines fight by themselves. Every other week, the player's own town is attacked.
class CFrameWarfare : public IFrameBattle {
public:
    using IFrameBattle::StartBattleReward;
    void StartBattleReward(const C2G_SIEGE_ENDBATTLE_ACK& ack);

protected:
    Mode choose() override;
    void setUp() override;
    Routine opening() override { co_await realSeconds(0.3f); }
    void turnBegins() override { engines = Engines::loaded; }
    bool beforeActions() override;
    static void surrender();  // shows the town as it surrenders

private:
    Routine fireEngines();
    Routine win() override;
    Routine lose() override;
    void report(bool won);
    void celebrate();
    int stars() const override;
    BattleExit giveUp(bool running) override;
    BattleExit giveUpOffline() override;

    enum class Engines { loaded, firing, done } engines = Engines::loaded;
    SiegeResult result;

    int scoreBefore = 0;  // the player's score when the result was reported
};
