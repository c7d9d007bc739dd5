#pragma once
#include <cstdint>

// One of the three rewards on the board of the panther hall.
struct PantherReward {
    enum Type : std::int32_t { none, soldier, equipment, skillBook, material, gold, aurelLight = 21 };

    bool AlreadyReceipt = false;  // the player has received it
    std::int32_t RewardType = none;
    std::int32_t RewardCode = 0;   // of a soldier or an item
    std::int32_t RewardValue = 0;  // an amount

    // The stats of a piece of equipment
    std::int32_t ItemOptionType1 = 0, ItemOptionValue1 = 0;
    std::int32_t ItemOptionType2 = 0, ItemOptionValue2 = 0;
    std::int32_t ItemOptionType3 = 0, ItemOptionValue3 = 0;
};
