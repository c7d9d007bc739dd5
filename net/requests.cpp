// Requests that don't belong to a feature.
#include "engine/prefs.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "protocol/records.h"
#include "ui/exit_manager.h"

void ServerManager::SendPing() { Send(C2G_SERVER_HEARTBEAT_ACK{.Pong = 1}); }

void ServerManager::HomeBtPushReq(const std::string& text) { Ask(C2G_CLIENT_REPORT_REQ{.Report = text}); }

// Asks which events are running now, except during a tutorial.
void ServerManager::SendEventReq() {
    if (CExitManager::GetInst().CheckTutorial()) Send(C2G_PROCESS_EVENT_REQ{.Check = 1});
}

void ServerManager::SendUserDataReq() { SendDungeonUserDataReq(1); }
void ServerManager::SendDungeonUserDataReq(int type) {
    const C2G_USER_DATA_REQ request{
        .Type = static_cast<std::uint8_t>(type), .RepeatCount = Prefs::get("accCreateCnt", 0), .Check = 1};
    // Covers the screen during a reconnect, since any window that the player opened meanwhile would close again.
    if (MemLoginState == Common::eLoginState::Login_ing)
        Ask(request);
    else
        Send(request);
    MemUserDataType = type;
    CPlayerManager::GetInst().MemAskUserData = true;
    CPlayerManager::GetInst().MemSetEndUserData = false;
}

void ServerManager::SendTutorial(std::int64_t state) {
    MemTutorialSent |= state;
    player().Tutorial |= state;
    Send(C2G_USER_TUTORIAL_REQ{.SideTutorial = state});
}

// Not called by the game

void ServerManager::SendAskServerTime() { Ask(C2G_SERVER_TIME_REQ{.Check = 1}); }
void ServerManager::SendClientReporting(const std::string& text) { Ask(C2G_CLIENT_REPORT_REQ{.Report = text}); }
