#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendGuildBattleInfo() { sayNotBuiltYet("guild battles"); }
void ServerManager::SendGuildBattleRank() { sayNotBuiltYet("guild battles"); }
void ServerManager::SendGuildBattleOccupyInfo() { sayNotBuiltYet("guild battles"); }
void ServerManager::SendGuildBattlePccupyDetailInfo(int) { sayNotBuiltYet("guild battles"); }
void ServerManager::SendGuildBattleOccupy(int, int, const std::vector<std::int32_t>&) {
    sayNotBuiltYet("guild battles");
}
void ServerManager::SendGuildBattleStart(int) { sayNotBuiltYet("guild battles"); }
void ServerManager::SendGuildBattleDefFormationSave() { sayNotBuiltYet("guild battles"); }
