#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendItemInvenAdd() { sayNotBuiltYet("items"); }
void ServerManager::SendItemEquip(std::int64_t, std::int64_t, int) { sayNotBuiltYet("items"); }
void ServerManager::SendCombinationMat(int) { sayNotBuiltYet("items"); }
void ServerManager::SendItmSale(std::int64_t) { sayNotBuiltYet("items"); }
void ServerManager::SendListItmSale(const Keys&) { sayNotBuiltYet("items"); }
