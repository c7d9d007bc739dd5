#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

struct CSiegeUnitRacipe;

namespace Common {
// Siege engines for the attack and for the defence. Many names call them weapons, units or town units.
enum class eTownUnitType { Siege, Garrison };
}

// Siege rules, shared by the client and the server.
namespace SiegeRules {
using Side = Common::eTownUnitType;
using Slots = std::array<std::int32_t, 4>;  // the engine number in each place, counted from 1; 0 for an empty place

const std::vector<std::uint32_t>& kinds(Side side);  // codes without the rank; engine number n is element n − 1
int kindsOpen(Side side, int playerLevel);           // how many kinds are open; they open in order
int placesOpen(Side side, int playerLevel);          // how many engines may be placed
int maxPlaced(Side side, int number);                // how many engines of one kind may be placed
int unlockLevel(Side side, int number);              // the player level that opens a kind; -1 if none does

// Whether an engine may be put in a place, given the engines in the other places.
bool canPlace(Side side, int playerLevel, const Slots& slots, int place, int number);

// The next upgrade of an engine. An enchant level costs gold; after the last one, the next rank costs gold and cogs,
// which are material items.
struct Growth {
    std::uint32_t code = 0;  // code of the upgraded engine
    int enchant = 0;
    int gold = 0;
    const CSiegeUnitRacipe* cogs = nullptr;  // null for an enchant level
};
std::optional<Growth> nextGrowth(std::uint32_t code, int enchant);  // nothing if the engine is fully upgraded
}
