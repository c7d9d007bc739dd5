#pragma once
#include "devserver/hooks.h"
#include "devserver/saved.h"

namespace Server {

// Sends a PerUser value to the game in a message of its own: after the user's data whenever that is loaded, and before
// the response to a request that has changed the value. `tells` creates the message:
//
// const ToldApart<climbs, [](const Climb& is) { return C2G_USER_DATA_VEVUVETOWER_ACK{.TowerInfo = is.told}; }> told;
template <const auto& kept, auto tells>
struct ToldApart {
    const Loaded atLoad{[](World& world, User& user) { world.tell(user, tells(kept.read(world, user))); }};
    const ToldNow now{[](const World& world, const User& user, std::vector<Message>& all) {
        all.push_back(Message::of(tells(kept.read(world, user))));
    }};
    const Changed atChange{[](World& world, const User&, User& user) {
        const auto now = tells(kept.read(world, user));
        if (encode(now) != encode(tells(kept.before(world, user)))) world.tellFirst(user, now);
    }};
};

}
