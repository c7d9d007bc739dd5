#pragma once

// The source of all random numbers of the game.
namespace Random {
void seed(unsigned seed);
int integer(int from, int below);  // never returns `below`; returns `from` if the range is empty
float real(float from, float to);  // may return both ends
}
