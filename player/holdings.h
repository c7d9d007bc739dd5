#pragma once
#include <cstdint>
#include <map>

// The player's possessions at a certain moment, such as the start of a battle. Responses contain totals, and after a
// reconnect the new totals arrive before the response. So gains can only be computed from such a copy.
struct Holdings {
    std::int32_t gold = 0, honor = 0, cash = 0;
    std::map<std::int64_t, int> stones;  // count of each stack, by its server id

    static Holdings current();
};
