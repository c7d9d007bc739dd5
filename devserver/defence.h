#pragma once
#include "devserver/world.h"

// A team that fights for a player who is away.
namespace Server {

// What is kept of it: only PK and Place count.
using Team = std::vector<Defence_SoldierData>;

// One to five of the user's own soldiers of different names, on different places. Anything else refuses the request.
Team teamOf(const User& user, const std::vector<Key>& soldiers, const std::vector<std::int8_t>& places, ERR_CODE wrong);
Team firstTeam(const User& user);    // the first five of different names
Team bestTeam(const User& user);     // the strongest five
Team defendersOf(const User& user);  // who stand for the player in the arena

// Its soldiers as they are now, and what they wear. Who is gone is left out.
struct Defence {
    std::vector<Defence_SoldierData> soldiers;
    std::vector<Defence_SoldierItemData> items;
};
Defence defenceOf(const User& user, const Team& team);

std::int8_t boardLevel(const User& user, int board);  // the first board is 0

}
