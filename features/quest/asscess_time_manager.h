#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

// Counts how long the player has been in the game today. This time earns five rewards, the steps.
class CAsscessTimeManager : public CSingleton<CAsscessTimeManager> {
public:
    static constexpr int steps = 5;

    void Reset() {
        MemAsscessTime = MemGetReward = 0;
        deltavalue = 0;  // otherwise a reward could be due here before it is due on the server
    }
    void SetAcessTime(int counted) {
        Reset();
        MemAsscessTime = counted;
    }
    void SetGetReward(int bits);
    void SetRewardAck(const C2G_TR_ACCESSTIME_REWARD_ACK& ack);
    void Update();

    int GetAsscessTime() const { return MemAsscessTime; }
    bool GetGetReward(int index) const { return MemGetReward >> index & 1; }  // the step's reward was taken; from 0
    bool isDue(int index) const;
    bool GetAccessRewardState() const;  // whether any step is due

private:
    int MemAsscessTime = 0;  // seconds
    int MemGetReward = 0;    // a bit for each reward taken
    double deltavalue = 0;   // seconds that MemAsscessTime doesn't contain yet
};
