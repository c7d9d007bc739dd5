#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

struct CSiegeUnitRacipe;

namespace Common {
enum class eTownUnitType { Siege, Garrison };  // engines that storm a town, and those that hold one
}

// What the siege's windows and the server agree on.
namespace SiegeRules {
using Side = Common::eTownUnitType;
using Slots = std::array<std::int32_t, 4>;  // the numbers of the engines by place, from 1; 0: an empty place

const std::vector<std::uint32_t>& kinds(Side side);  // by number, their codes without the rank
int kindsOpen(Side side, int playerLevel);           // the first so many numbers
int placesOpen(Side side, int playerLevel);          // how many engines may stand at once
int placesOf(Side side, int number);                 // how many of one kind
int openedAt(Side side, int number);                 // the player level that brings a kind; -1: none does

// Whether this engine may stand on this place, beside those on the others.
bool mayStand(Side side, int playerLevel, const Slots& slots, int place, int number);

// How an engine grows: by levels, for gold, and from the last one to the next rank, for cogs too.
struct Growth {
    std::uint32_t code = 0;  // what it becomes
    int enchant = 0;
    int gold = 0;
    const CSiegeUnitRacipe* cogs = nullptr;  // null: a level, which takes none
};
std::optional<Growth> nextGrowth(std::uint32_t code, int enchant);  // none: it has reached the end
}
