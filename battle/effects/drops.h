#pragma once
#include "engine/object.h"

// A kind of treasure that enemies drop when they fall. Coins fly to their counter in the HUD; all others open where
// they lie.
struct DropKind {
    const char* name;
    const char* end = nullptr;  // effect that plays when it opens; null for coins
};

namespace Drops {
inline constexpr DropKind gold{"hfx-ui-item-coin01"}, eventCoin{"hfx-ui-item-coin02"},
    eventStone{"jfx-eventStone", "jfx-eventstone_end"}, card{"cfx-item@card_nomal", "cfx-item@card_nomal_end"},
    rareCard{"cfx-item@card_rare", "cfx-item@card_rare_end"}, box{"cfx-item@box_nomal", "cfx-item@box_nomal_end"},
    rareBox{"cfx-item@box_rare", "cfx-item@box_rare_end"}, jewel{"sfx-ui@jewellery01", "sfx-ui@jewellery01_end"},
    otherJewel{"sfx-ui@jewellery02", "sfx-ui@jewellery02_end"}, other{"cfx-item@box_etc", "cfx-item@box_etc_end"};

// Drops a treasure at a place in world space. It becomes the first entry of CEffectManager's MemLastDropItem. `value`:
// how much a coin adds to its counter.
void drop(const DropKind& kind, vec3 place, int value = 0);

// Opens and removes the first drop if it has landed, and returns its kind. Null: there is none, it is a coin, or it is
// still falling.
const DropKind* finishFirst();
}
