#include "features/arena/requests.h"
#include "net/server_manager.h"
#include "protocol/records.h"

void PantherBuy(int checkCash) {
    server().Ask(C2G_PANTER_RECEIPT_REQ{.CheckCash = static_cast<std::uint8_t>(checkCash), .check = 1});
}

void PantherRefresh(int checkCash) {
    server().Ask(C2G_PANTER_REFRESH_REQ{.CheckCash = static_cast<std::uint8_t>(checkCash), .check = 1});
}
