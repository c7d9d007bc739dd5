#pragma once
#include "devserver/goods.h"

namespace Server {

// Draws the reward of a story stage: in one run of five a soldier, otherwise as drawListedReward().
Gift drawStoryReward(Dice& dice, std::int32_t stage);
// Draws one of the rewards that the stage's popup shows, or gold.
Gift drawListedReward(Dice& dice, std::int32_t stage);

}
