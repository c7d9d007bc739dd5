#pragma once
#include <cstdint>

// Requests to the server about the arena and the panther hall.
void SendArenaEnter();
void SendArenaFind();
void ArenaDefFormationSave();
void ArenaDefFormationInitSave();  // a default defence for a player without one
void ArenaTopRankDataLoad(int tab, int page);
void ArenaBattleRecordLoad();
void SendArenaBattleStart(std::int64_t opponent, int spendCarat);
void SendArenaBattleEnd(std::int64_t defPK, int reward, int runAway);

void PantherBuy(int checkCash);
void PantherRefresh(int checkCash);
