#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::ChangeLeaderReq(std::int64_t soldier) { Ask(C2G_SOLDIER_CHANGELEADER_REQ{.SoldierPK = soldier}); }

void ServerManager::SingleSoliderSale(std::int64_t soldier) { Ask(C2G_SOLDIER_SALE_REQ{.SaleSoldierPK = soldier}); }
void ServerManager::ListSoliderSale(const Keys& soldiers) {
    Ask(C2G_SOLDIER_SALE_MULTI_REQ{.SaleSoldierPK = soldiers});
}

void ServerManager::SendSoldierInvenAdd() { Ask(C2G_USER_SOLDIERINVEN_UPGRADE_REQ{.Check = 1}); }
void ServerManager::SendItemInvenAdd() { Ask(C2G_USER_ITEMINVEN_UPGRADE_REQ{.Check = 1}); }
