#pragma once
#include "engine/web.h"

// Checks on the content server whether this version of the game is still supported.
class VersionCheck {
public:
    // Call every frame. Returns less than 1 while loading, 1 if this build may run, and -1 if the file is missing or
    // invalid or this build is too old.
    float CheckVer();
    // Reads the oldest supported version, such as "1.0.4.2" or "1.0.4.2,1", and returns true if this build may run. The
    // first number is ignored; the one after the comma goes to CGameSettingMgr::MemFloating.
    bool ParsingFileVerList(const std::string& text);

    bool m_VerPopup = false;  // this build is too old, and a popup leads the player to the store

private:
    Web::Reply MemWWW;
};
