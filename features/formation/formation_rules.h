#pragma once
#include <bitset>

#include "player/formation.h"

namespace Common {
enum class eFormationState {
    None,
    Select,      // a soldier in the list is selected, and there is room
    SlotChange,  // a place is selected
    MaxSelect,   // a soldier in the list is selected, and the formation is full
    ChangeType   // one is selected, and a soldier of the same name stands in the formation
};
}

// The rules for arranging soldiers. `limit` is the highest number of the player's own; a friend's soldier doesn't
// count.
namespace FormationRules {
using Places = std::bitset<9>;

// What the player has selected: a soldier in the list, a place, or nothing.
struct Selection {
    std::int64_t listed = 0;  // the soldier's key; 0: none
    int place = -1;
};

Common::eFormationState ChackState(const Formation& formation, int limit, Selection selection);
Places targets(const Formation& formation, int limit, Selection selection);  // the places to which it can go

// Moves the selection to a place. Two places are swapped. A soldier from the list replaces the one that stood there,
// but a friend's soldier moves to a free place instead. Returns false, without any change, if the selection can't go
// there.
bool moveSelection(Formation& formation, int limit, Selection selection, int place);

// The full lines of three soldiers.
struct FullLines {
    std::bitset<3> kinds;  // vertical, horizontal, diagonal
    Places places;
};
FullLines fullLines(const Formation& formation);
}
