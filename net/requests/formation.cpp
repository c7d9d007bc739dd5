#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::SendFomationUpgrade(int board) {
    Ask(C2G_BOARD_LEVELUP_REQ{.BoardType = static_cast<std::int8_t>(board), .Check = 1});
}
