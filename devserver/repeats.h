#pragma once
#include "devserver/world.h"

// After a lost connection, the game repeats a battle's entry or result if it got no response. Such a request must take
// effect only once, and gets the same response as the first time.
//
// Requests have no sequence number, so a repeat is recognised by its time: the game sends it as soon as it has loaded
// the user's data. The server sends a heartbeat after that data. All requests that arrive after the game's answer to
// this heartbeat are new, even if they are equal to earlier ones.
namespace Server::Repeats {

void expect(const World& world, Session& session);  // called at login
void markEnd(Session& session);                     // sends that heartbeat; called after sending the user's data
void handlePong(World& world, Session& session);    // called when the game answers a heartbeat

// Sends the stored response if the request is a repeat. Otherwise returns false.
bool answer(const World& world, Session& session, const Message& request);
// Called at the end of the transaction of each request that wasn't refused, with all messages that it has sent.
void remember(World& world, Session& session, const Message& request, std::span<const Message> sent);

}
