#pragma once
#include "devserver/goods.h"

namespace Server {

// Draws the reward of a stage. If the stage's row names soldiers, one run in five gives one of them. All other runs
// give the result of drawListedReward().
Gift drawStoryReward(Dice& dice, std::int32_t stage);
// Draws one of the rewards that the stage's popup shows, or gold.
Gift drawListedReward(Dice& dice, std::int32_t stage);

}
