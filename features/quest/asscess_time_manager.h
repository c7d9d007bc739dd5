#pragma once
#include "engine/singleton.h"

// Counts how long the player has been in the game today.
class CAsscessTimeManager : public CSingleton<CAsscessTimeManager> {
public:
    void Reset();
    void SetAcessTime(int counted) { Reset(), MemAsscessTime = counted; }
    void SetGetReward(int bits) { MemGetReward = bits; }
    void Update();
    bool GetAccessRewardState() const;  // a reward for it can be taken

private:
    double MemAsscessTime = 0;  // seconds
    int MemGetReward = 0;       // a bit for each that was taken
};
