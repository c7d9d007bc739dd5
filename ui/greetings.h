#pragma once
#include <initializer_list>

// Chooses what somebody says who greets the player again and again: returns the next of these texts, and the first one
// after the last one. The device remembers the place, so that no text repeats before all others have been shown.
int nextGreeting(std::initializer_list<int> texts);
