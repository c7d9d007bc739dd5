#pragma once
#include "features/web_guild/hollin_data_manager.h"
#include "ui/open_window.h"
#include "ui/web_window.h"

// A window that shows itself once its list has come, and closes when none comes.
class ListedWindow : public WebWindow {
protected:
    virtual void fill() = 0;
    void Appear(bool on) override { MemWin->show(on && listed); }
    void Close() override { listed = false; }

    // What to do with the answer. It may come when the scene has gone, and this window with it.
    HollinDataManager::Answered filling() const {
        return [name = MemClassName](bool ok) {
            auto* window = openWindow<ListedWindow>(name);
            if (!window) return;
            if (!ok) return windows().ClouseWindow(name);
            window->listed = true;
            window->MemWin->show();
            window->fill();
        };
    }

private:
    bool listed = false;
};
