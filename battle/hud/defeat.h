#pragma once
#include "ui/to_build.h"

// Tells of the defeat, and what would help.
struct CBMBattleLose {
    bool MemIsPlay = false;
    void Play() { sayNotBuiltYet("the board of a defeat"); }
    void Update() {}
};
