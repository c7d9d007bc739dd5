#pragma once

// Every random number of the game.
namespace Random {
void seed(unsigned seed);
int whole(int from, int below);    // the upper end is never given; from when there is no room
float real(float from, float to);  // both ends may be given
}
