#pragma once
#include "engine/singleton.h"

// Counts how long the player has been in the game today.
class CAsscessTimeManager : public CSingleton<CAsscessTimeManager> {
public:
    int seconds = 0;  // when the player came
    int rewards = 0;  // a bit for each that was taken
    void SetAcessTime(int counted) { seconds = counted; }
    void SetGetReward(int bits) { rewards = bits; }
    void Update() {}
};
