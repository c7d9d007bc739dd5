#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/singleton.h"

// What the lobby does by itself: one thing at a time, and only while it is bare.
class INGUIEventStack : public CSingleton<INGUIEventStack> {
public:
    struct Popup {
        std::string window;
        std::int64_t lesson = 0;  // noted among the player's lessons as it opens
    };
    std::vector<Popup> MemFirstStackList;  // those that are due; what was not shown waits for the next visit
    bool FristPowerON = false;             // a login has just ended: the offers to newcomers are looked at once

    void ChackLobbyOpenStack();  // a visit begins
    void Update();               // begins the next thing

private:
    void add(const Popup& popup);
    void checkNewcomer();
    void checkChapters();
    void openPopup();

    bool guideMayCome = false;  // once in each visit
};

bool lobbyIsBare();  // the link is up, nothing is open there or about to open, and no lesson runs
