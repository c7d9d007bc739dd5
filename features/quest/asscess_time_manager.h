#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

// Counts how long the player has been in the game today.
class CAsscessTimeManager : public CSingleton<CAsscessTimeManager> {
public:
    static constexpr int steps = 5;

    void Reset() {
        MemAsscessTime = MemGetReward = 0;
        deltavalue = 0;  // or a step would seem reached before the server thinks so
    }
    void SetAcessTime(int counted) {
        Reset();
        MemAsscessTime = counted;
    }
    void SetGetReward(int bits);
    void SetRewardAck(const C2G_TR_ACCESSTIME_REWARD_ACK& ack);
    void Update();

    int GetAsscessTime() const { return MemAsscessTime; }
    bool GetGetReward(int index) const { return MemGetReward >> index & 1; }  // it was taken; steps count from 0 here
    bool isDue(int index) const;
    bool GetAccessRewardState() const;  // some step is

private:
    int MemAsscessTime = 0;  // seconds
    int MemGetReward = 0;    // a bit for each that was taken
    double deltavalue = 0;   // of the second that has begun
};
