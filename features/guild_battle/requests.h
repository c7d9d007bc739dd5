#pragma once
#include <cstdint>
#include <vector>

// What is asked of the server: the guild's battles. Zones count from 0.
void SendGuildBattleInfo();
void SendGuildBattleRank();
void SendGuildBattleOccupyInfo();
void SendGuildBattlePccupyDetailInfo(int zone);
enum class Occupy { take = 1, won = 3, lost = 4 };
void SendGuildBattleOccupy(int zone, Occupy how, std::vector<std::int32_t> hp = {});  // of the defenders, in percent
void SendGuildBattleStart(int zone);
void SendGuildBattleDefFormationSave();
