#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendDungeonEnterReq(int, std::int64_t, const Keys&) { sayNotBuiltYet("dungeons"); }
void ServerManager::DungeonClearReward(int, int, int, std::int64_t, const Keys&, bool) { sayNotBuiltYet("dungeons"); }
void ServerManager::SendDunPlayInfo(int, int, int) { sayNotBuiltYet("dungeons"); }
void ServerManager::HellDungeonCountInit() { sayNotBuiltYet("dungeons"); }
void ServerManager::SendWeekDunEnter(int) { sayNotBuiltYet("dungeons"); }
void ServerManager::SendWeekDunOpenEnter(int) { sayNotBuiltYet("dungeons"); }
void ServerManager::SendClearWeekDun(int, int, const Keys&, int) { sayNotBuiltYet("dungeons"); }
void ServerManager::SendDestinyTowerEnter(int) { sayNotBuiltYet("dungeons"); }
void ServerManager::SendClearDestinyTower(int, const Keys&, int) { sayNotBuiltYet("dungeons"); }
void ServerManager::SendStarReward(int) { sayNotBuiltYet("dungeons"); }
void ServerManager::SendEventDunReward(int) { sayNotBuiltYet("dungeons"); }
