#pragma once
#include <cstdint>

// Requests to the server about the arena and the panther hall.

void SendArenaEnter();                         // the response opens the arena's lobby
void SendArenaFind();                          // searches for opponents
void ArenaDefFormationInitSave();              // saves a default defence for a player without one
void ArenaTopRankDataLoad(int tab, int page);  // `tab` is the server's number for the ranking
void ArenaBattleRecordLoad();
void SendArenaBattleStart(std::int64_t opponent, int spendCarat);  // spendCarat 1: pays crystals for the attack
// `reward` is 1 for a victory, 2 for a defeat; `runAway` is 1 if the player has left the battle.
void SendArenaBattleEnd(std::int64_t defPK, int reward, int runAway);

void PantherBuy(int checkCash);  // takes a card; 0: for free, 1: another one for crystals, 2: at once for honor

// Not called by the game:
void ArenaDefFormationSave();        // saves the arena's team as the defence
void PantherRefresh(int checkCash);  // draws new rewards; 1: for crystals
