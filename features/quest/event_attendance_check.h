#pragma once
#include "player/player_manager.h"

// Six gifts, one a day, for newcomers or for players who come back. Each of the two has its window.
struct Welcome {
    const char* window;
    int Type;  // in the table
    std::int32_t CPlayerManager::*taken;
    DateTime CPlayerManager::*lastTaken;
    void (*ask)(int number);
    int help, title, greeting;

    void received(int number, DateTime when) const;

    static const Welcome newcomer, comeback;
};
