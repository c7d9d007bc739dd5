#pragma once
#include "devserver/world.h"

namespace Server {

// Updates what depends on a user's soldiers and items: the collection book with its stars, and the data of the leader
// that other players see. World::transact calls this for each changed user before the Changed hooks, so that these can
// send the book's new entries to the game.
void updateDerivedData(User& user, const std::function<Key()>& nextPk);

// Returns what other players may look at: a player's soldiers, and the items that these wear.
template <class Ack>
Ack publicBelongings(const World& world, Key pk) {
    const auto& data = require(world.findUser(pk), ERR_FRIEND_SEARCH_FAIL).data;
    Ack ack{.SoldierdataList = data.SoldierDataList, .ItemdataList = data.ItemDataList};
    std::erase_if(ack.ItemdataList, [](auto& item) { return !item.equiped_soldier; });
    return ack;
}

}
