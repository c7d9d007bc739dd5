#pragma once
#include "devserver/goods.h"

namespace Server {

Gift drawReward(Dice& dice, std::int32_t stage);  // for a story stage: a soldier in one run of five, else as drawFind
Gift drawFind(Dice& dice, std::int32_t stage);    // one of the rewards that the stage's popup shows, or gold

}
