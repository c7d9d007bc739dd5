#pragma once

// Numbers that a screen shows and the server holds the player to.
namespace Limits {
constexpr int arenaAttacks = 5;  // a day
constexpr int festivalWins = 3;  // a day, in each group of the festival's stages
constexpr int cardPrice = 30;    // crystals for another card of the panther's
constexpr int chatLine = 40;     // in units of UTF-16
}
