#pragma once
#include "devserver/world.h"

// Keys come back with time, up to a limit. What is kept is a count, and when they are full again; the game works out
// the rest from that, as these do. Handlers pay and grant them: see goods.h.
namespace Server {

enum class KeyKind { dungeon, siege };

SKeyData keysOf(const User& user, DateTime now);  // with those that time has brought
int mostKeys(const User& user, KeyKind kind);
void setKeys(User& user, KeyKind kind, int count, DateTime now);  // the wait for the next one goes on

C2G_KEY_LOAD_ACK keyNotice(const World& world, const User& user);

}
