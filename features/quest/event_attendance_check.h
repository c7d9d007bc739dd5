#pragma once
#include "player/player_manager.h"

// Six gifts, one a day, for new players or for players who return after a long absence. Each kind has its own window.
struct Welcome {
    const char* window;
    int Type;                             // its type in the table of gifts
    std::int32_t CPlayerManager::*taken;  // number of gifts taken; -1: the player doesn't get these gifts
    DateTime CPlayerManager::*lastTaken;
    bool (CPlayerManager::*mayTake)();  // whether the player gets these gifts, and hasn't taken today's
    void (*request)(int number);        // asks the server for the gift with this number, from 1
    int help;                           // help topic
    int title, greeting;                // text ids

    bool isDue() const;                              // there is a gift for the player today
    void received(int number, DateTime when) const;  // called when the server has sent the gift by mail

    static const Welcome newcomer, comeback;
};
