#pragma once

// What the lobby tells the window "CGUIBattleReadyWin" when a battle is to be repeated.
class AutoBattleStarter {
public:
    virtual ~AutoBattleStarter() = default;
    bool MemAutoBattle = false;  // it starts the battle by itself,
    float MemAutoTimer = 0;      // after so many seconds
};
