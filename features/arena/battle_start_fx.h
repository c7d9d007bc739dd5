#pragma once
#include "engine/log.h"
#include "ui/window.h"

// The two sides face each other while their battle loads.
class CGUIBattleReady_BattleStartFX : public INGUIWin {
public:
    bool IsEffectAni() const { return MemOpen; }  // they have come in
    void StartEndAni() { MemEndLoad = true; }
    bool IsEndEffectAni() const { return MemEndLoad; }  // they have gone

private:
    bool MemEndLoad = false;

    void Open() override {
        notBuiltYet("the two sides before a battle");
        MemEndLoad = false;
    }
};

class CGUIBattleReady_BattleStartFX_Siege : public CGUIBattleReady_BattleStartFX {};
