#include "net/server_converter.h"
#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/exit_manager.h"

void ServerManager::SendPing() { Send(C2G_SERVER_HEARTBEAT_ACK{.Pong = 1}); }

void ServerManager::SendCheckVer(int ver1, int ver2, int ver3) {
    Send(C2G_SERVER_VERSION_REQ{.Version_First = ver1, .Version_Second = ver2, .Version_Third = ver3, .Check = 1});
}

void ServerManager::SendAskServerTime() { Ask(C2G_SERVER_TIME_REQ{.Check = 1}); }

void ServerManager::HomeBtPushReq(const std::string& text) { Ask(C2G_CLIENT_REPORT_REQ{.Report = text}); }
void ServerManager::SendClientReporting(const std::string& text) { Ask(C2G_CLIENT_REPORT_REQ{.Report = text}); }

// Which events run now. During a tutorial nobody asks.
void ServerManager::SendEventReq() {
    if (CExitManager::GetInst().CheckTutorial()) Send(C2G_PROCESS_EVENT_REQ{.Check = 1});
}

void ServerManager::SendAccountLink(const std::string& id, int type) {
    MemSaveLoginAccessType = type;
    Ask(C2G_ACCOUNT_INTERLOCK_REQ{.ChangeID = id, .AccessType = static_cast<std::int8_t>(type)});
    if (MemServer) MemServer->start(SomeDelay());
}

// The other account's service may never answer. The link is looked after again then.
Routine ServerManager::SomeDelay() {
    co_await seconds(10);
    GetInst().m_TryQarvoLogin = false;
}

void ServerManager::SendAccountEmailInsert(int type, const std::string& id, const std::string& email) {
    Ask(C2G_ACCOUNT_EMAIL_INSERT_REQ{.Type = static_cast<std::uint8_t>(type), .Id = id, .Email = email, .Check = 1});
}
void ServerManager::SendAccountEmailInfo() { Ask(C2G_ACCOUNT_EMAIL_INFO_REQ{.Check = 1}); }

void ServerManager::SendGameLeave() { Ask(C2G_ACCOUNT_LEAVE_REQ{.Check = 1}); }
