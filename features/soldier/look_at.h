#pragma once
#include "data/collection_tables.h"
#include "ui/window_manager.h"

// The ways to a closer look at a soldier or an item.
namespace LookAt {
// One of the player's soldiers, with what it wears: for a row that is held.
inline void soldier(std::int64_t key) { windows().OpenWindow("CGUISoldierInfoPopup", key); }

// All about a soldier of the inventory, also of one that is visited, and the ways to make it grow.
inline void soldierDetails(std::int64_t key) { windows().OpenWindow("CGUICharDetailPopup", key); }

// Any soldier or monster of the table, as the collection book shows it.
inline void soldierKind(std::uint32_t code) {
    windows().OpenWindow("CGUICollectionSoldierInfo", CollectionSoilderData{.SoilderCode = code});
}

// A kind of equipment, with the ranges of its options. Not for skill books.
inline void itemKind(std::uint32_t code) { windows().OpenWindow("CGUICollectionItemPopup", code); }
}
