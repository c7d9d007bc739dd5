#pragma once
#include <string>

// What the player is shown once a day. This device keeps the day of the month, under the nickname and this name.
bool seenToday(const std::string& what);  // the mark of another day goes
void markSeenToday(const std::string& what);

// For what also counts as seen with the first question. This device keeps month and day.
bool firstLookToday(const std::string& what);
