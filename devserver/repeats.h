#pragma once
#include "devserver/world.h"

// A game that lost its link sends a battle's entry or result again. It has its effect once, and is answered as before.
//
// Requests carry no number, so a repeat is known by when it comes: the game sends them as soon as it has the user's
// data. A heartbeat goes behind that data, and whatever comes after its answer is a new request, however alike.
namespace Server::Repeats {

void expect(const World& world, Session& session);  // at the login
void fence(Session& session);                       // behind the user's data
void pong(World& world, Session& session);          // the game has answered a heartbeat

bool answer(const World& world, Session& session, const Message& request);  // false: it is no repeat
// At the end of the transaction of each request that was not refused.
void remember(World& world, Session& session, const Message& request, std::span<const Message> told);

}
