#pragma once
#include "data/collection_tables.h"
#include "ui/window_manager.h"

// Opens a window with the details of a soldier or an item.
namespace LookAt {
// One of the player's soldiers, with its equipment. Rows open this on a long press.
inline void soldier(std::int64_t key) { windows().OpenWindow("CGUISoldierInfoPopup", key); }

// A soldier in the inventory, the player's or a visited player's, with buttons to upgrade it.
inline void soldierDetails(std::int64_t key) { windows().OpenWindow("CGUICharDetailPopup", key); }

// Any soldier or monster of the table, as the collection book shows it.
inline void soldierKind(std::uint32_t code) {
    windows().OpenWindow("CGUICollectionSoldierInfo", CollectionSoilderData{.SoilderCode = code});
}

// A kind of equipment, with the ranges of its options. Not for skill books.
inline void itemKind(std::uint32_t code) { windows().OpenWindow("CGUICollectionItemPopup", code); }
}
