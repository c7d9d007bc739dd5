#pragma once
#include "devserver/goods.h"

namespace Server {

Gift drawReward(Dice& dice, std::int32_t stage);  // of a stage of the story
Gift drawFind(Dice& dice, std::int32_t stage);    // only what its popup promises; gold where that is no thing

}
