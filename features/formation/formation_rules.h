#pragma once
#include <bitset>

#include "player/formation.h"

namespace Common {
enum class eFormationState {
    None,
    Select,      // a soldier of the list is picked, and there is room
    SlotChange,  // a place is picked
    MaxSelect,   // a soldier of the list is picked, and the formation is full
    ChangeType   // one is picked whose namesake stands in the formation
};
}

// How the player's soldiers may be arranged. `limit` is how many of them may stand; the friend's doesn't count.
namespace FormationRules {
using Places = std::bitset<9>;

// What the player has in hand: one of the two, or nothing.
struct Pick {
    std::int64_t listed = 0;  // a soldier of the list
    int place = -1;
};

Common::eFormationState ChackState(const Formation& formation, int limit, Pick pick);
Places targets(const Formation& formation, int limit, Pick pick);  // where it may go

// Two places swap; a soldier of the list takes the place of whoever stood there, but the friend only steps aside.
// False: it can't go there, and nothing has changed.
bool putDown(Formation& formation, int limit, Pick pick, int place);

// The lines of three that are full.
struct FullLines {
    std::bitset<3> kinds;  // vertical, horizontal, diagonal
    Places places;
};
FullLines fullLines(const Formation& formation);
}
