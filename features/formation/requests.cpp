#include "features/formation/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"

void SendFomationUpgrade(int board) {
    server().Ask(C2G_BOARD_LEVELUP_REQ{.BoardType = static_cast<std::int8_t>(board), .Check = 1});
}
