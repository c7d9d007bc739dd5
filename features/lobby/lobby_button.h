#pragma once
#include <vector>

#include "engine/object.h"
#include "player/player_manager.h"

// A button of the lobby does nothing while a window is about to open, so that no second one queues behind it.
OnClick unlessWaiting(std::function<void()> act);

// Where a button leads, and the tutorial quests that may be waiting for it.
struct Door {
    const char* window = "";
    Value data = {};
    std::vector<int> acts = {};

    void open() const;
    void report() const;  // to those quests
    bool built() const;   // there is such a window
    OnClick button() const {
        return unlessWaiting([door = *this] { door.open(); });
    }
};

// The player's level is high enough for it.
inline bool unlocked(Common::eContent content) { return CPlayerManager::GetInst().unlocked(content); }
