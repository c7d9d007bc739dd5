#include "app/frame_manager.h"
#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "engine/log.h"
#include "net/notice.h"
#include "net/server_converter.h"
#include "net/server_manager.h"
#include "protocol/frame.h"
#include "protocol/records.h"
#include "protocol/sent_again.h"
#include "ui/window_manager.h"

namespace {
bool isWatched(PACKET request) {
    return isAnswered(request) && request != PACKET::C2G_SERVER_TIME_REQ &&
           request != PACKET::C2G_ACCOUNT_INTERLOCK_REQ && request != PACKET::C2G_CHAT_CHANNEL_SETTING_REQ &&
           request != PACKET::C2G_CHAT_MESSAGE_REQ;
}
}

// For the player's data a watch of its own connects again, after a longer time.
static bool mayTakeLonger() {
    return server().m_TryQarvoLogin ||
           (server().linked() && server().MemDisconnectCheck.contains(PACKET::C2G_USER_DATA_REQ));
}

// Without an answer the link is taken for dead, unless a popup already tells the player what is wrong.
static const Listener waiting{News::answerAwaited, [](float seconds) {
                                  auto& overlay = CSceneLoadingManager::GetInst();
                                  if (mayTakeLonger()) return overlay.OpenServerLoding();  // it begins anew
                                  if (seconds < 12) return;
                                  if (!windows().isOpen("CPopup")) server().SocketDisconnect();
                                  overlay.CloseRunLoading();
                              }};

void ServerManager::ServerReqTimeCheckOut(PACKET request, const std::string& packet) {
    if (!isWatched(request)) return;
    if (const auto* again = sentAgain(request); again && again->nothingWon) {
        if (again->nothingWon(std::string_view(packet).substr(packetHead))) return;
        armLastChance();
    }
    MemDisconnectCheck[request].packets.push_back(packet);
    watch(request);
}

// The watch counts from the newest request of its kind.
void ServerManager::watch(PACKET request) {
    auto& watch = MemDisconnectCheck[request].watch;
    watch.stop();
    if (MemServer) watch = MemServer->start(CheckAckTimeout(request));
}

void ServerManager::drop(PACKET request) {
    const auto found = MemDisconnectCheck.find(request);
    if (found == MemDisconnectCheck.end()) return;
    found->second.watch.stop();
    MemDisconnectCheck.erase(found);
    waits.erase(request);
    News::requestGivenUp.tell(request);
}

// The server takes requests in their order: when a battle begins, it has settled the one before, even if that answer
// got lost. Told again, the old result would count for the new battle.
void ServerManager::settleResults(PACKET entry) {
    for (auto& one : requestsSentAgain)
        if (one.kind == SentAgain::result && familyOf(one.request) == familyOf(entry)) drop(one.request);
}

// Any sign of life calls off the last chance. An answer settles the oldest request of its kind.
bool ServerManager::answered(PACKET answer) {
    lastChance.stop();
    const auto found =
        std::ranges::find_if(MemDisconnectCheck, [&](auto& one) { return answerOf(one.first) == answer; });
    if (found != MemDisconnectCheck.end()) {
        const auto request = found->first;
        found->second.packets.pop_front();
        if (found->second.packets.empty()) {
            found->second.watch.stop();
            MemDisconnectCheck.erase(found);
        }
        if (const auto* begun = sentAgain(request); begun && begun->kind == SentAgain::entry) settleResults(request);
    }
    const bool awaited = std::erase_if(waits, [&](PACKET request) { return answerOf(request) == answer; });
    if (awaited) CSceneLoadingManager::GetInst().CloseRunLoading();
    return awaited;
}

void ServerManager::NewLink(bool newLogin) {
    for (auto at = MemDisconnectCheck.begin(); at != MemDisconnectCheck.end();) {
        const auto request = at++->first;
        if (!newLogin && sentAgain(request))
            watch(request);
        else
            drop(request);
    }
    MemUserDataAck.reset();
    if (!newLogin) return;
    lastChance.stop();
    MemDunEnterSendable = true;
}

bool ServerManager::battleAwaits() const {
    return std::ranges::any_of(MemDisconnectCheck, [](auto& one) {
        const auto* again = sentAgain(one.first);
        return again && again->kind == SentAgain::entry;
    });
}

void ServerManager::SendFailToGetAckReq() {
    for (auto& [request, pending] : MemDisconnectCheck) {
        const auto* again = sentAgain(request);
        if (!again) continue;
        Log::note("{} is sent again", nameOf(request));
        if (again->nothingWon) armLastChance();
        for (auto& packet : pending.packets) MemServer->Client.send(packet);
        if (waits.contains(request)) CSceneLoadingManager::GetInst().OpenServerLoding();
        watch(request);
    }
}

Routine ServerManager::CheckAckTimeout(PACKET request) {
    const auto* again = sentAgain(request);
    do {
        do co_await realSeconds(12);
        while (GetInst().m_PauseReconnect);
        co_await realSeconds(12);
        if (again && again->kind == SentAgain::result) GetInst().armLastChance();  // what was won would get lost
    } while (GetInst().unanswered(request) && again);
    if (GetInst().waits.contains(request)) CSceneLoadingManager::GetInst().CloseRunLoading();
    GetInst().drop(request);
}

// 24 seconds without an answer. False: the request is not to be watched any longer.
bool ServerManager::unanswered(PACKET request) {
    const bool title = ILoginFrame::now();  // nothing else would lead on there, after a logout either
    if (!title && (m_TryQarvoLogin || MemLoginState == Common::eLoginState::Unwanted)) return false;
    Log::note("no answer to {}", nameOf(request));
    if (request == PACKET::C2G_USER_DATA_REQ && !title) {
        waits.erase(request);  // the screen stays covered
        ConnectServer();
    } else if (title || request == PACKET::C2G_ACCOUNT_LOGIN_REQ || mayOfferReconnect()) {
        BreakLink();
        // A fight that a broken link would end goes on if the player agrees to a new one.
        const auto* scene = frames().GetNowScene();
        if (scene && scene->withoutLink() == WithoutLink::ends && !frames().ChangingScene() && mayOfferReconnect())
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
    lastNotice(712, 713, 714, [] { GetInst().DisconnectBye(); });
    CSceneLoadingManager::GetInst().CloseRunLoading();
    for (auto& [request, pending] : server.MemDisconnectCheck) pending.watch.stop();
}
