#pragma once
#include "player/player_manager.h"

// Six gifts, one a day, for new players or for players who return after a long absence. Each kind has its own window.
struct Welcome {
    const char* window;
    int Type;  // its type in the table of gifts
    std::int32_t CPlayerManager::*taken;
    DateTime CPlayerManager::*lastTaken;
    void (*request)(int number);
    int help, title, greeting;

    void received(int number, DateTime when) const;

    static const Welcome newcomer, comeback;
};
