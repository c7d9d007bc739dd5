#pragma once
#include "battle/engine/frame_battle.h"
#include "protocol/records.h"

// What a siege has changed for the player.
struct SiegeResult {
    struct Gain {
        int icon = 0, count = 0;
    };
    int honor = 0, score = 0, stars = 0;
    std::vector<Gain> materials{};
};

// A siege: soldiers and engines fight by themselves. In every other week it is the player's town that is stormed.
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
    static void surrender();  // the view lingers on the town that gives in

private:
    Routine volleys();
    Routine win() override;
    Routine lose() override;
    void report(bool won);
    void crown();
    int stars() const override;
    WayOut giveUp(bool running) override;
    WayOut flee() override;

    enum class Engines { loaded, fire, rest } engines = Engines::loaded;
    SiegeResult result;

    int scoreBefore = 0;  // when it was reported
};
