#pragma once
#include "engine/object.h"
#include "player/player_manager.h"

// A handler for the lobby's buttons. It ignores taps while a window is about to open, so that no second one is queued.
OnClick unlessWaiting(std::function<void()> act);

// The window that a button opens, and the data that it is opened with.
struct WindowLink {
    const char* window = "";
    Value data = {};

    void open() const;
    OnClick handler() const {
        return unlessWaiting([link = *this] { link.open(); });
    }
};

// True: the player's level is high enough for this content.
inline bool unlocked(Common::eContent content) { return CPlayerManager::GetInst().unlocked(content); }
