#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::ChangeLeaderReq(std::int64_t) { sayNotBuiltYet("soldiers"); }
void ServerManager::SingleSoliderSale(std::int64_t) { sayNotBuiltYet("soldiers"); }
void ServerManager::ListSoliderSale(const Keys&) { sayNotBuiltYet("soldiers"); }
void ServerManager::SendSoldierInvenAdd() { sayNotBuiltYet("soldiers"); }
