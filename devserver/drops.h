#pragma once
#include "devserver/goods.h"

namespace Server {

// For a story stage: a soldier in one run of five, otherwise as drawListedReward.
Gift drawStoryReward(Dice& dice, std::int32_t stage);
// One of the rewards that the stage's popup shows, or gold.
Gift drawListedReward(Dice& dice, std::int32_t stage);

}
