#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/singleton.h"

// The popups and guides that the lobby opens automatically: one at a time, and only while nothing else is open.
class INGUIEventStack : public CSingleton<INGUIEventStack> {
public:
    struct Popup {
        std::string window;
        std::int64_t lesson = 0;  // bit in the player's lessons that is set when the popup opens; 0: none
    };
    std::vector<Popup> MemFirstStackList;  // popups to open; those that weren't shown are kept for the next visit
    bool FristPowerON = false;             // set after a login: the offers to new players are checked once

    void ChackLobbyOpenStack();  // called when the player enters the lobby
    void Update();               // opens the next popup, if the lobby is idle

private:
    void add(const Popup& popup);
    void checkNewcomer();
    void checkChapters();
    void openPopup();

    // Set when the player enters the lobby, and cleared at the first attempt to start a guide.
    bool guideMayStart = false;
};

bool isLobbyIdle();  // true: the player is connected, no window is open or about to open, and no lesson runs
