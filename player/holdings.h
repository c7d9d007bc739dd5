#pragma once
#include <cstdint>
#include <map>

// What the player has at a moment. Answers tell totals, and a reconnect brings the new ones before the answer.
struct Holdings {
    std::int32_t gold = 0, honor = 0, cash = 0;
    std::map<std::int64_t, int> stones;  // by their stack

    static Holdings now();
};
