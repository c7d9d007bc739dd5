#pragma once
#include <string>

// Tells the player that what they asked for is still to be built, and notes it in the log. The window manager does so
// by itself for a window whose class does not exist.
void sayNotBuiltYet(const std::string& what);
