#pragma once
#include "devserver/goods.h"

namespace Server {

// What a run of this stage will bring, of all that its popup promises: gold, a soldier, an item or stones.
Gift drawReward(Dice& dice, std::int32_t stage);

}
