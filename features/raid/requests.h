#pragma once
#include <cstdint>

// What is asked of the server: raids. A room is one beast and those who fight it.
void SendGetRaidBossList();
void SendGetRaidBossRoomInfo(std::int64_t room);
void SendRaidBattleStart(std::int64_t room);
void SendRaidBattleEnd(std::int64_t room, int damage);
void SendRaidGetReward(std::int64_t room);
