#pragma once
#include "devserver/world.h"

// Keys refill with time, up to a limit. Only their count and the time when they will be full are saved, from which the
// game and these functions calculate how many there are now. Handlers use pay() and grant() instead: see goods.h.
namespace Server {

enum class KeyKind { dungeon, siege };

SKeyData keysOf(const User& user, DateTime now);  // including those refilled since the last change
int maxKeys(const User& user, KeyKind kind);
void setKeys(User& user, KeyKind kind, int count, DateTime now);  // doesn't restart the wait for the next key

C2G_KEY_LOAD_ACK keyNotice(const World& world, const User& user);

}
