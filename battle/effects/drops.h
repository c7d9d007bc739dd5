#pragma once
#include "engine/object.h"

// What a fallen enemy leaves on the field. A coin flies to its counter; the others open where they lie.
struct DropKind {
    const char* name;
    const char* end = nullptr;  // the effect in which it goes; a coin has none
};

namespace Drops {
inline constexpr DropKind gold{"hfx-ui-item-coin01"}, eventCoin{"hfx-ui-item-coin02"},
    eventStone{"jfx-eventStone", "jfx-eventstone_end"}, card{"cfx-item@card_nomal", "cfx-item@card_nomal_end"},
    rareCard{"cfx-item@card_rare", "cfx-item@card_rare_end"}, box{"cfx-item@box_nomal", "cfx-item@box_nomal_end"},
    rareBox{"cfx-item@box_rare", "cfx-item@box_rare_end"}, jewel{"sfx-ui@jewellery01", "sfx-ui@jewellery01_end"},
    otherJewel{"sfx-ui@jewellery02", "sfx-ui@jewellery02_end"}, other{"cfx-item@box_etc", "cfx-item@box_etc_end"};

// Lets it fall at a place of the world; it becomes the first of CEffectManager's MemLastDropItem.
void drop(const DropKind& kind, vec3 place, int value = 0);

// Opens the first drop once it has landed, and tells which kind went. Null: it is a coin, still falls, or was gone.
const DropKind* finishFirst();
}
