#pragma once
#include <string>

// Remembers in the preferences what a player has already been shown today. `what` is any name; each nickname has marks
// of its own.
bool seenToday(const std::string& what);
void markSeenToday(const std::string& what);

// Returns true for the first call on each day, and marks `what` as seen. Its marks are separate from those above.
bool firstLookToday(const std::string& what);
bool lookedToday(const std::string& what);  // whether firstLookToday was called today; marks nothing
