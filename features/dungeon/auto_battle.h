#pragma once

// Implemented by windows from which a battle is entered, for the handler of the server's response.
class BattleStarter {
public:
    virtual ~BattleStarter() = default;
    virtual void BattleChackOK() = 0;  // the server has accepted the entry: starts the battle
};

// Implemented by the window "CGUIBattleReadyWin", so that the lobby can make it repeat a battle.
class AutoBattleStarter {
public:
    virtual ~AutoBattleStarter() = default;
    bool MemAutoBattle = false;  // the window starts the battle automatically
    float MemAutoTimer = 1;      // seconds until it starts the battle
    virtual void EndAuto() { MemAutoBattle = false; }
};
