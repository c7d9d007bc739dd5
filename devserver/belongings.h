#pragma once
#include "devserver/world.h"

namespace Server {

// What follows from a user's soldiers and items: the collection book with its stars, and the leader as others see it.
// This runs by itself at the end of each transaction, before the hooks, and the game hears of the book's new entries.
void followBelongings(User& user, const std::function<Key()>& nextPk);

// What others see of a player: the soldiers, and what these wear.
template <class Ack>
Ack seenOf(const World& world, Key pk) {
    const auto& data = require(world.findUser(pk), ERR_FRIEND_SEARCH_FAIL).data;
    Ack ack{.SoldierdataList = data.SoldierDataList, .ItemdataList = data.ItemDataList};
    std::erase_if(ack.ItemdataList, [](auto& item) { return !item.equiped_soldier; });
    return ack;
}

}
