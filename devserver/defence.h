#pragma once
#include "devserver/world.h"

// Teams that defend for their player against other players' attacks.
namespace Server {

// The saved form of a team: only PK and Place are set.
using Team = std::vector<Defence_SoldierData>;

// Returns a team of one to five of the user's own soldiers, with different names and on different places. Anything else
// refuses the request with `error`.
Team checkedTeam(const User& user, const std::vector<Key>& soldiers, const std::vector<std::int8_t>& places,
                 ERR_CODE error);
Team firstTeam(const User& user);  // the first five with different names
Team bestTeam(const User& user);   // the strongest five with different names
Team arenaTeam(const User& user);  // the user's defence in the arena

// A team's soldiers with their present levels, and the items that they wear, without soldiers who are gone.
struct Defence {
    std::vector<Defence_SoldierData> soldiers;
    std::vector<Defence_SoldierItemData> items;
};
Defence defenceOf(const User& user, const Team& team);

// Returns the level of one of the user's three formation boards. 0: attack, 1: defence, 2: average.
std::int8_t boardLevel(const User& user, int board);

}
