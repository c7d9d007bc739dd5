#pragma once
#include "features/web_guild/hollin_data_manager.h"
#include "ui/open_window.h"
#include "ui/web_window.h"

// A window that is hidden until its list has been received. If that fails, it closes.
class ListedWindow : public WebWindow {
protected:
    virtual void fill() = 0;
    void Appear(bool on) override { MemWin->show(on && listed); }
    void Close() override { listed = false; }

    // Returns the callback for the request. It finds the window by name, since the window may be gone with its scene.
    HollinDataManager::Answered fillCallback() const {
        return [name = MemClassName](bool ok) {
            auto* window = findOpenWindow<ListedWindow>(name);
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
