#include "random.h"

#include <random>

namespace {
std::mt19937 dice{std::random_device{}()};
double fraction() { return dice() / 4294967296.0; }  // 0 to below 1; the same on every machine
}

void Random::seed(unsigned seed) { dice.seed(seed); }
int Random::integer(int from, int below) {
    return below > from ? static_cast<int>(from + std::int64_t(fraction() * (std::int64_t(below) - from))) : from;
}
float Random::real(float from, float to) { return static_cast<float>(from + (dice() / 4294967295.0) * (to - from)); }
