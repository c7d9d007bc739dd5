#pragma once
#include "battle/engine/frame_battle.h"
#include "features/raid/raid_data_manager.h"

class CBattleChr;

// A team's battle against a beast that many wear down. What the team does to it counts, also when it is beaten.
class CFrameRaid : public IFrameBattle {
public:
    void StartBattleReward() override { answered = true; }
    void StartBattleLose(int type);  // the battle doesn't count. 1: the player is told so
    void leaveWithoutResult() override { StartBattleLose(1); }
    bool counts(std::int64_t room) const;  // it is fought there, and not reported yet
    int damage() const;                    // that is reported

private:
    Mode choose() override;
    void setUp() override;
    Routine opening() override;
    void entry() override;
    bool arrived() override;
    bool winIsDue() override;
    bool lossIsDue() override;
    Routine win() override { return end(); }
    Routine lose() override { return end(); }
    WayOut giveUp(bool running) override;
    bool cameBack(bool) override { return true; }  // the beast doesn't wait
    void Update() override;

    Routine end();
    void film(std::string_view camera);
    void cut();  // back to the main camera
    bool filming() const;

    RaidBossData room;  // as it was at the start: the server's next word replaces the other one
    Ref<CBattleChr> beast;
    Ref<Object> camera;
    bool isVoid = false;
    float slowMotion = 0.8f;  // real seconds that the beast's fall takes
};
