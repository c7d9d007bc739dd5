#pragma once
#include <cstdint>

// What is asked of the server: raids.
void SendGetRaidBossList();
void SendGetRaidBossRoomInfo(std::int64_t room);
void SendRaidBattleStart(std::int64_t room);
void SendRaidBattleEnd(int damage);
void SendRaidGetReward(std::int64_t room);
