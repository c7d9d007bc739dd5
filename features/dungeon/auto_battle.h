#pragma once

// What the server's answer tells a window from which a battle is entered.
class BattleStarter {
public:
    virtual ~BattleStarter() = default;
    virtual void BattleChackOK() = 0;  // the entry is accepted: on to the battle
};

// What the lobby tells the window "CGUIBattleReadyWin" when a battle is to be repeated.
class AutoBattleStarter {
public:
    virtual ~AutoBattleStarter() = default;
    bool MemAutoBattle = false;  // it starts the battle by itself,
    float MemAutoTimer = 1;      // after so many seconds
    virtual void EndAuto() { MemAutoBattle = false; }
};
