#pragma once
#include <cstdint>
#include <map>

// A copy of the player's currencies and stones at a certain moment, such as the start of a battle. A gain is computed
// by comparing the new totals in a response with such a copy. The current totals wouldn't do: after a reconnect, they
// already include the gain when the response arrives.
struct Holdings {
    std::int32_t gold = 0, honor = 0, cash = 0;  // cash: only crystals received for free
    std::map<std::int64_t, int> stones;          // count of each stack, by its server id

    static Holdings current();
};
