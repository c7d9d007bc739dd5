#pragma once
#include "battle/engine/frame_battle.h"
#include "features/raid/raid_data_manager.h"

class CBattleChr;

// A battle against a raid's beast, which many players wear down. The team's damage counts even if the team is beaten.
class CFrameRaid : public IFrameBattle {
public:
    void StartBattleReward() override { answered = true; }
    void StartBattleLose(int type);  // ends the battle, which doesn't count; type 1: a notice says so
    void leaveWithoutResult() override { StartBattleLose(1); }
    bool isActiveIn(std::int64_t room) const;  // the battle is in this room, and not reported yet
    int damage() const;                        // the damage to report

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
    BattleExit giveUp(bool running) override;
    bool resumed(bool) override { return true; }  // no pause: the beast's time goes on
    void Update() override;

    Routine end();
    void playClip(std::string_view camera);
    void endClip();  // returns to the main camera
    bool clipIsPlaying() const;

    RaidBossData room;  // a copy from the start, since the server may update the original
    Ref<CBattleChr> beast;
    Ref<Object> camera;
    bool isVoid = false;      // the battle doesn't count
    float slowMotion = 0.8f;  // real seconds left for the beast's fall
};
