#pragma once
#include "devserver/hooks.h"
#include "devserver/saved.h"

namespace Server {

// Sends a PerUser value to the game in a message of its own: after the user's data whenever that is loaded, and before
// the response to a request that has changed the value. `makeMessage` creates the message:
//
// const SeparateMessage<climbs, [](const Climb& own) { return C2G_USER_DATA_VEVUVETOWER_ACK{.TowerInfo = own.best}; }>
//     sendClimb;
template <const auto& values, auto makeMessage>
struct SeparateMessage {
    const Loaded onLoad{[](World& world, User& user) { world.send(user, makeMessage(values.read(world, user))); }};
    const ExtraMessages extraMessages{[](const World& world, const User& user, std::vector<Message>& all) {
        all.push_back(Message::of(makeMessage(values.read(world, user))));
    }};
    const Changed onChange{[](World& world, const User&, User& user) {
        const auto message = makeMessage(values.read(world, user));
        if (encode(message) != encode(makeMessage(values.before(world, user)))) world.sendBeforeResponse(user, message);
    }};
};

}
