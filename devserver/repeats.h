#pragma once
#include "devserver/world.h"

// After a lost connection, the game repeats a battle's entry or result if it got no response. Such a request must take
// effect only once, and gets the same response as the first time.
//
// Requests have no sequence number, so a repeat is recognised by its time: the game sends it as soon as it has loaded
// the user's data. The server sends a heartbeat after that data. Whatever arrives after the answer to this heartbeat is
// a new request, even if it looks the same.
namespace Server::Repeats {

void expect(const World& world, Session& session);  // called at login
void fence(Session& session);                       // called after sending the user's data
void pong(World& world, Session& session);          // called when the game answers a heartbeat

bool answer(const World& world, Session& session, const Message& request);  // false: not a repeat
// Called at the end of the transaction of each request that wasn't refused, with all messages that it has sent.
void remember(World& world, Session& session, const Message& request, std::span<const Message> sent);

}
