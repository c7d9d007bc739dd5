#pragma once
#include <iterator>
#include <random>
#include <stdexcept>

namespace Server {

// The server's random numbers. The same seed gives the same sequence with any standard library.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : engine(seed) {}

    std::uint64_t bits() { return engine(); }
    int between(int min, int max) { return max <= min ? min : min + int(bits() % (max - min + 1ull)); }
    bool oneIn(int cases) { return between(1, cases) == 1; }

    template <class List>
    auto pick(const List& list) {
        if (std::empty(list)) throw std::logic_error("dice can't pick from an empty list");
        return *std::next(std::begin(list), bits() % std::size(list));
    }

    // Keeps `count` random elements, in their order, and removes the others.
    template <class List>
    void keepRandom(List& list, std::size_t count) {
        while (list.size() > count) list.erase(list.begin() + between(0, static_cast<int>(list.size()) - 1));
    }

private:
    std::mt19937_64 engine;
};

}
