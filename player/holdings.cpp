#include "player/holdings.h"

#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"

Holdings Holdings::current() {
    Holdings holdings{player().Gold, player().Honor, player().FreeCash, {}};
    for (auto& [key, stack] : ownItems().MemStoneLIst) holdings.stones[key] = static_cast<int>(stack->ItemCount);
    return holdings;
}
