#include "net/server_manager.h"
#include "protocol/records.h"

// Each code is the number of a board.
void ServerManager::SendSoldierBoardData(int code, int searchType) {
    Ask(C2G_REQUEST_SOLDIER_VISITORBOOK_REQ{
        .Code = code, .SearchType = static_cast<std::uint8_t>(searchType), .Check = 1});
}
void ServerManager::SendSoldierBoardWriteComment(int code, const std::string& text) {
    Ask(C2G_WRITE_SOLDIER_VISITORBOOK_REQ{.Code = code, .Message = text});
}
void ServerManager::SendSoldierBoardLike(int code, const std::string& nickname) {
    Ask(C2G_LIKE_SOLDIER_VISITORBOOK_REQ{.Code = code, .Nickname = nickname});
}
void ServerManager::SendSoldierBoardReport(int code, const std::string& nickname) {
    Ask(C2G_REPORT_SOLDIER_VISITORBOOK_REQ{.Code = code, .Nickname = nickname});
}
void ServerManager::SendSoldierBoardDelete(int code) {
    Ask(C2G_DELETE_SOLDIER_VISITORBOOK_REQ{.Code = code, .Check = 1});
}
void ServerManager::SendMarkSoldierVisitorbook(int code, int points) {
    Ask(C2G_MARK_SOLDIER_VISITORBOOK_REQ{.Code = code, .Point = points, .Check = 1});
}
