#pragma once
#include "app/frame_manager.h"
#include "battle/result/battle_exit.h"
#include "ui/window.h"
#include "ui/window_manager.h"

// Base of the result windows after a battle against another team. However the window is closed, the battle is left.
class VersusResult : public INGUIWin {
protected:
    explicit VersusResult(BattleExit usual) : exit(usual) { exit.fetchesNews = true; }

    void setExit(const char* button, BattleExit where) {
        where.fetchesNews = true;
        at(button)->onClick([this, where] {
            exit = where;
            windows().ClouseWindow(MemClassName);
        });
    }

private:
    void Close() final {
        if (!frames().ChangingScene()) exit.go();
    }
    // Stays visible until the battle has faded out.
    void Appear(bool on) final { MemWin->show(on || frames().ChangingScene()); }
    bool staysOpenOnDisconnect() const final { return true; }

    BattleExit exit;
};
