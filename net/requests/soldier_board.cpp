#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendMarkSoldierVisitorbook(int, int) { sayNotBuiltYet("comment boards"); }
void ServerManager::SendSoldierBoardData(int, int) { sayNotBuiltYet("comment boards"); }
void ServerManager::SendSoldierBoardWriteComment(int, const std::string&) { sayNotBuiltYet("comment boards"); }
void ServerManager::SendSoldierBoardLike(int, const std::string&) { sayNotBuiltYet("comment boards"); }
void ServerManager::SendSoldierBoardReport(int, const std::string&) { sayNotBuiltYet("comment boards"); }
void ServerManager::SendSoldierBoardDelete(int) { sayNotBuiltYet("comment boards"); }
