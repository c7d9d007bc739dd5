#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::PantherBuy(int checkCash) {
    Ask(C2G_PANTER_RECEIPT_REQ{.CheckCash = static_cast<std::uint8_t>(checkCash), .check = 1});
}

void ServerManager::PantherRefresh(int checkCash) {
    Ask(C2G_PANTER_REFRESH_REQ{.CheckCash = static_cast<std::uint8_t>(checkCash), .check = 1});
}
