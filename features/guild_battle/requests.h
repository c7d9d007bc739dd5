#pragma once
#include <cstdint>
#include <vector>

// Requests to the server about the guild battle. Zones count from 0.
void SendGuildBattleInfo();
void SendGuildBattleRank();
void SendGuildBattleOccupyInfo();
void SendGuildBattlePccupyDetailInfo(int zone);  // the zone's defenders
enum class Occupy {
    take = 1,  // takes a zone that nobody holds
    won = 3,   // the player's team has won the fight for the zone
    lost = 4
};
// `hp`: after a defeat, the hit points that the defenders have left, in percent and in the server's order.
void SendGuildBattleOccupy(int zone, Occupy type, std::vector<std::int32_t> hp = {});
void SendGuildBattleStart(int zone);
void SendGuildBattleDefFormationSave();
