#pragma once

// Limits and prices that the client shows and the server enforces. Guilds, shop and crusade have headers of their own.
namespace Limits {
constexpr int team = 5;          // the player's soldiers in a battle, without a borrowed one
constexpr int arenaAttacks = 5;  // per day
constexpr int festivalWins = 3;  // per day, in each group of festival stages
constexpr int cardPrice = 30;    // crystals for another reward in the panther hall
constexpr int boardLevel = 40;   // the highest level of a formation board
constexpr int friends = 30;
constexpr int nickname = 8, chatLine = 40;              // in UTF-16 units
constexpr int rankingPage = 50;                         // players per page
constexpr int webGuildName = 8, webGuildMembers = 100;  // of the guild on the web service
constexpr int depositPoints = 15;                       // for each item deposited in the outside item market
}
