#include "app/frame_manager.h"
#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "engine/log.h"
#include "net/notice.h"
#include "net/server_converter.h"
#include "net/server_manager.h"
#include "protocol/frame.h"
#include "protocol/records.h"
#include "protocol/resent_requests.h"
#include "ui/window_manager.h"

namespace {
// Returns whether the request has a timeout.
bool isWatched(PACKET request) {
    return isAnswered(request) && request != PACKET::C2G_SERVER_TIME_REQ &&
           request != PACKET::C2G_ACCOUNT_INTERLOCK_REQ && request != PACKET::C2G_CHAT_CHANNEL_SETTING_REQ &&
           request != PACKET::C2G_CHAT_MESSAGE_REQ;
}
}

// Returns whether the wait overlay may stay open for more than 12 seconds: while the platform signs the player in, and
// until the player's data arrives. If the data doesn't arrive, handleTimeout() connects again.
static bool mayTakeLonger() {
    return server().m_TryQarvoLogin ||
           (server().isConnected() && server().MemDisconnectCheck.contains(PACKET::C2G_USER_DATA_REQ));
}

// Gives up the connection after 12 seconds without a response, unless a popup already tells the player what is wrong.
static const Listener waiting{News::waitingForResponse, [](float seconds) {
                                  auto& overlay = CSceneLoadingManager::GetInst();
                                  if (mayTakeLonger()) return overlay.OpenServerLoding();  // restarts the wait
                                  if (seconds < 12) return;
                                  if (!windows().isOpen("CPopup")) server().SocketDisconnect();
                                  overlay.CloseRunLoading();
                              }};

void ServerManager::ServerReqTimeCheckOut(PACKET request, const std::string& packet) {
    if (!isWatched(request)) return;
    if (const auto* again = findResentRequest(request); again && again->nothingWon) {
        if (again->nothingWon(std::string_view(packet).substr(packetHead))) return;  // this result may get lost
        armLastChance();
    }
    MemDisconnectCheck[request].packets.push_back(packet);
    restartTimeout(request);
}

// Restarts the timeout for this kind of request, which counts from the newest one.
void ServerManager::restartTimeout(PACKET request) {
    auto& timeout = MemDisconnectCheck[request].timeout;
    timeout.stop();
    if (MemServer) timeout = MemServer->start(CheckAckTimeout(request));
}

void ServerManager::forgetRequest(PACKET request) {
    const auto found = MemDisconnectCheck.find(request);
    if (found == MemDisconnectCheck.end()) return;
    found->second.timeout.stop();
    MemDisconnectCheck.erase(found);
    blockingRequests.erase(request);
    News::requestGivenUp.announce(request);
}

// Called when the response to a battle's entry has arrived. The server handles requests in order, so it has already
// handled the previous battle's result, even if its response was lost. If that result were sent again, it would count
// for the new battle.
void ServerManager::settleResults(PACKET entry) {
    for (auto& one : resentRequests)
        if (one.kind == ResentRequest::result && familyOf(one.request) == familyOf(entry)) forgetRequest(one.request);
}

// Called for every message from the server. Any message stops LastChanceToReconnect(), and a response also settles the
// oldest request of its kind.
bool ServerManager::settleRequest(PACKET answer) {
    lastChance.stop();
    const auto found =
        std::ranges::find_if(MemDisconnectCheck, [&](auto& one) { return answerOf(one.first) == answer; });
    if (found != MemDisconnectCheck.end()) {
        const auto request = found->first;
        found->second.packets.pop_front();
        if (found->second.packets.empty()) {
            found->second.timeout.stop();
            MemDisconnectCheck.erase(found);
        }
        if (const auto* begun = findResentRequest(request); begun && begun->kind == ResentRequest::entry)
            settleResults(request);
    }
    const bool awaited = std::erase_if(blockingRequests, [&](PACKET request) { return answerOf(request) == answer; });
    if (awaited) CSceneLoadingManager::GetInst().CloseRunLoading();
    return awaited;
}

void ServerManager::NewLink(bool newLogin) {
    for (auto at = MemDisconnectCheck.begin(); at != MemDisconnectCheck.end();) {
        const auto request = at++->first;
        if (!newLogin && findResentRequest(request))
            restartTimeout(request);
        else
            forgetRequest(request);
    }
    MemUserDataAck.reset();
    if (!newLogin) return;
    lastChance.stop();
    MemDunEnterSendable = true;
}

bool ServerManager::isBattleEntryPending() const {
    return std::ranges::any_of(MemDisconnectCheck, [](auto& one) {
        const auto* again = findResentRequest(one.first);
        return again && again->kind == ResentRequest::entry;
    });
}

void ServerManager::SendFailToGetAckReq() {
    for (auto& [request, pending] : MemDisconnectCheck) {
        const auto* again = findResentRequest(request);
        if (!again) continue;
        Log::note("{} is sent again", nameOf(request));
        if (again->nothingWon) armLastChance();
        for (auto& packet : pending.packets) MemServer->Client.send(packet);
        if (blockingRequests.contains(request)) CSceneLoadingManager::GetInst().OpenServerLoding();
        restartTimeout(request);
    }
}

Routine ServerManager::CheckAckTimeout(PACKET request) {
    const auto* again = findResentRequest(request);
    do {
        do co_await realSeconds(12);
        while (GetInst().m_PauseReconnect);
        co_await realSeconds(12);
        if (again && again->kind == ResentRequest::result)
            GetInst().armLastChance();  // the battle's result may not have arrived
    } while (GetInst().handleTimeout(request) && again);
    if (GetInst().blockingRequests.contains(request)) CSceneLoadingManager::GetInst().CloseRunLoading();
    GetInst().forgetRequest(request);
}

// Called after 24 seconds without a response. Returns false if the request needs no timeout any more.
bool ServerManager::handleTimeout(PACKET request) {
    // The title scene needs a connection even after a logout, since the player can't do anything there without one.
    const bool title = ILoginFrame::current();
    if (!title && (m_TryQarvoLogin || MemLoginState == Common::eLoginState::Unwanted)) return false;
    Log::note("{} has had no response for 24 seconds", nameOf(request));
    if (request == PACKET::C2G_USER_DATA_REQ && !title) {
        blockingRequests.erase(request);  // so that the overlay stays open until the data arrives
        ConnectServer();
    } else if (title || request == PACKET::C2G_ACCOUNT_LOGIN_REQ || mayOfferReconnect()) {
        BreakLink();
        // A battle that needs a connection can still go on if the player agrees to reconnect now.
        const auto* scene = frames().GetNowScene();
        if (scene && scene->disconnectPolicy() == DisconnectPolicy::returnToLobby && !frames().ChangingScene() &&
            mayOfferReconnect())
            ReConnectSocket();
    }
    return true;
}

void ServerManager::armLastChance() {
    if (lastChance.done() && MemServer) lastChance = MemServer->start(LastChanceToReconnect());
}

Routine ServerManager::LastChanceToReconnect() {
    co_await realSeconds(360);
    auto& server = GetInst();
    fatalNotice(712, 713, 714, [] { GetInst().DisconnectBye(); });
    CSceneLoadingManager::GetInst().CloseRunLoading();
    for (auto& [request, pending] : server.MemDisconnectCheck) pending.timeout.stop();
}
