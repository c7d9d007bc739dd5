#pragma once

// Numbers that a screen shows and the server keeps to. Those of the guilds, the shop and the crusade have their own
// headers.
namespace Limits {
constexpr int team = 5;          // soldiers of the player in a battle, without the friend's
constexpr int arenaAttacks = 5;  // a day
constexpr int festivalWins = 3;  // a day, in each group of the festival's stages
constexpr int cardPrice = 30;    // crystals for another card of the panther's
constexpr int boardLevel = 40;   // of a formation's board
constexpr int friends = 30;
constexpr int nickname = 8, chatLine = 40;              // in units of UTF-16
constexpr int rankingPage = 50;                         // players
constexpr int webGuildName = 8, webGuildMembers = 100;  // of the second guild
constexpr int depositPoints = 15;                       // for each item that the market is given
}
