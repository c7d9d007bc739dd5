#pragma once
#include "app/frame_manager.h"
#include "battle/result/way_out.h"
#include "ui/window.h"
#include "ui/window_manager.h"

// Base of the result windows after a battle against another team. However the window is closed, the battle is left.
class VersusResult : public INGUIWin {
protected:
    explicit VersusResult(WayOut usual) : way(usual) { way.asksForNews = true; }

    void leadsTo(const char* button, WayOut where) {
        where.asksForNews = true;
        at(button)->onClick([this, where] {
            way = where;
            windows().ClouseWindow(MemClassName);
        });
    }

private:
    void Close() final {
        if (!frames().ChangingScene()) way.take();
    }
    // Stays visible until the battle has faded out.
    void Appear(bool on) final { MemWin->show(on || frames().ChangingScene()); }
    bool staysWithoutLink() const final { return true; }

    WayOut way;
};
