#pragma once
#include <cstdint>

// What the arena and the panther hall ask of the server.
void SendArenaEnter();
void SendArenaFind();
void ArenaDefFormationSave();
void ArenaDefFormationInitSave();  // a first defence, for a player who has none
void ArenaTopRankDataLoad(int tab, int page);
void ArenaBattleRecordLoad();
void SendArenaBattleStart(std::int64_t opponent, int spendCarat);
void SendArenaBattleEnd(std::int64_t defPK, int reward, int runAway);

void PantherBuy(int checkCash);
void PantherRefresh(int checkCash);
