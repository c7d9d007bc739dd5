#pragma once
#include <cstdint>

// Requests to the server about raids. A room is one beast and the players who fight it.
void SendGetRaidBossList();
void SendGetRaidBossRoomInfo(std::int64_t room);
void SendRaidBattleStart(std::int64_t room);
void SendRaidBattleEnd(std::int64_t room, int damage);
void SendRaidGetReward(std::int64_t room);
