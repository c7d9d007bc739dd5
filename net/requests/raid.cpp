#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendGetRaidBossList() { sayNotBuiltYet("raids"); }
void ServerManager::SendGetRaidBossRoomInfo(std::int64_t) { sayNotBuiltYet("raids"); }
void ServerManager::SendRaidBattleStart(std::int64_t) { sayNotBuiltYet("raids"); }
void ServerManager::SendRaidBattleEnd(int) { sayNotBuiltYet("raids"); }
void ServerManager::SendRaidGetReward(std::int64_t) { sayNotBuiltYet("raids"); }
