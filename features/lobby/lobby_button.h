#pragma once
#include "engine/object.h"
#include "player/player_manager.h"

// A button of the lobby does nothing while a window is about to open, so that no second one queues behind it.
OnClick unlessWaiting(std::function<void()> act);

// Where a button leads.
struct Door {
    const char* window = "";
    Value data = {};

    void open() const;
    OnClick button() const {
        return unlessWaiting([door = *this] { door.open(); });
    }
};

// The player's level is high enough for it.
inline bool unlocked(Common::eContent content) { return CPlayerManager::GetInst().unlocked(content); }
