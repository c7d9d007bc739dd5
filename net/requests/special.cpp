#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::HellDungeonCountInit() { sayNotBuiltYet("special dungeons"); }
void ServerManager::SendWeekDunOpenEnter(int) { sayNotBuiltYet("special dungeons"); }
void ServerManager::VevuveTowerStart(const Keys&) { sayNotBuiltYet("special dungeons"); }
void ServerManager::SendVevuveStarReward(int) { sayNotBuiltYet("special dungeons"); }
void ServerManager::VevuveRankingView() { sayNotBuiltYet("special dungeons"); }
void ServerManager::SendBurningCrusadeEnter() { sayNotBuiltYet("special dungeons"); }
void ServerManager::SendBurningCrusadeMatch() { sayNotBuiltYet("special dungeons"); }
void ServerManager::SendBurningCrusadeBoxOpen() { sayNotBuiltYet("special dungeons"); }
void ServerManager::SendBurningCrusadeRecovery() { sayNotBuiltYet("special dungeons"); }
void ServerManager::SendBurningCrusadeReward(int, const Crusaders&, const Crusaders&) {
    sayNotBuiltYet("special dungeons");
}
void ServerManager::SendBurningCrusadeRewardPuzzle(int) { sayNotBuiltYet("special dungeons"); }
