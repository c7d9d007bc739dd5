#pragma once
#include "devserver/hooks.h"
#include "devserver/saved.h"

namespace Server {

// What the game learns of a PerUser by a message of its own: behind the user's data, and before the answer to whatever
// has changed it. `tells` makes the message:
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
