#pragma once
#include <cstdint>
#include <vector>

// Requests to the server about the guild battle. Zones count from 0.
void SendGuildBattleInfo();
void SendGuildBattleRank();
void SendGuildBattleOccupyInfo();
void SendGuildBattlePccupyDetailInfo(int zone);
enum class Occupy { take = 1, won = 3, lost = 4 };
void SendGuildBattleOccupy(int zone, Occupy type, std::vector<std::int32_t> hp = {});  // the defenders' hp in percent
void SendGuildBattleStart(int zone);
void SendGuildBattleDefFormationSave();
