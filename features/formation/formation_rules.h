#pragma once
#include <bitset>

#include "player/formation.h"

namespace Common {
enum class eFormationState {
    None,
    Select,      // a soldier in the list is selected, and there is room
    SlotChange,  // a place is selected
    MaxSelect,   // a soldier in the list is selected, and the formation is full
    ChangeType   // a soldier in the list is selected, and one of the same name is in the formation
};
}

// The rules for arranging soldiers. `limit` is the highest number of the player's own soldiers; a friend's soldier
// isn't counted.
namespace FormationRules {
using Places = std::bitset<9>;

// The player's selection: a soldier in the list, a place, or nothing.
struct Selection {
    std::int64_t listed = 0;  // the soldier's key; 0: none
    int place = -1;
};

Common::eFormationState ChackState(const Formation& formation, int limit, Selection selection);
Places targets(const Formation& formation, int limit, Selection selection);  // where the selection can be moved

// Moves the selection to a place. If a place is selected, the two places are swapped. A soldier from the list replaces
// the soldier on the place, but a friend's soldier moves to a free place instead. Returns false, without any change, if
// the selection can't be moved there.
bool moveSelection(Formation& formation, int limit, Selection selection, int place);

// The rows, columns and diagonals of the formation that are full.
struct FullLines {
    std::bitset<3> kinds;  // vertical, horizontal, diagonal
    Places places;
};
FullLines fullLines(const Formation& formation);
}
