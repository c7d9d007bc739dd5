#pragma once
#include "engine/web.h"

// Asks the content server for the oldest version of the game that may still play.
class VersionCheck {
public:
    // Asked in every frame: below 1 while it loads, 1 when this build may run, -1 when the file can't be had or read,
    // or when it refuses this build.
    float CheckVer();
    bool ParsingFileVerList(const std::string& text);  // "1.0.4.2" or "1.0.4.2,1"; the first part says nothing

    bool m_VerPopup = false;  // refused: the player has been sent to the store

private:
    Web::Reply MemWWW;
};
