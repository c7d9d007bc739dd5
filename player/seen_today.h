#pragma once
#include <string>

// Remembers what the player has been shown today. This device stores the day of the month, under the nickname and
// `what`.
bool seenToday(const std::string& what);  // also removes a mark from another day
void markSeenToday(const std::string& what);

// Returns true for the first call on each day. This device stores month and day.
bool firstLookToday(const std::string& what);
