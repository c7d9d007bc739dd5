#pragma once
#include "devserver/world.h"

namespace Server {

// What follows from a user's soldiers and items: the collection book with its stars, and the leader as others see it.
// This runs by itself at the end of each transaction, and the game hears of the book's new entries.
void followBelongings(User& user, const std::function<Key()>& nextPk);

}
