#pragma once
#include "devserver/goods.h"

namespace Server {

// Draws the reward of a story stage: a soldier in one of five runs, otherwise the result of drawListedReward().
Gift drawStoryReward(Dice& dice, std::int32_t stage);
// Draws one of the rewards that the stage's popup shows, or gold.
Gift drawListedReward(Dice& dice, std::int32_t stage);

}
