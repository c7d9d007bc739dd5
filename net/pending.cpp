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

using Common::eLoginState;

// What it takes when no answer comes. All other requests are given up after 24 seconds, and a reconnect is offered.
namespace {
struct Rule {
    bool looksEarly = false;  // after 12 seconds already: is the link still there?
    bool lastChance = false;  // the player would lose what was won: the game ends if the server stays silent
    bool watchAgain = false;  // instead of giving it up
};
Rule ruleOf(PACKET request) {
    switch (request) {
        case PACKET::C2G_REWARD_DUNGEON_CLEAR_REQ:
        case PACKET::C2G_ANCIENTTEMPLE_REWARD_REQ:
        case PACKET::C2G_DESTINYTOWER_CLEAR_REQ: return {true, true, true};
        case PACKET::C2G_ARENA_BATTLEEND_REQ:
        case PACKET::C2G_RAID_BATTLEEND_REQ: return {false, true, true};
        case PACKET::C2G_DUNGEON_ENTER_REQ:
        case PACKET::C2G_ARENA_BATTLESTART_REQ: return {false, false, true};
        default: return {};
    }
}

bool isWatched(PACKET request) {
    return isAnswered(request) && request != PACKET::C2G_SERVER_TIME_REQ &&
           request != PACKET::C2G_ACCOUNT_INTERLOCK_REQ && request != PACKET::C2G_CHAT_CHANNEL_SETTING_REQ &&
           request != PACKET::C2G_CHAT_MESSAGE_REQ;
}

// The outcome of a battle, when the request reports one.
enum class Battle { none, won, lost };
Battle reported(PACKET request, std::string_view packet) {
    const auto body = packet.substr(packetHead);
    const auto lostIf = [](bool lost) { return lost ? Battle::lost : Battle::won; };
    switch (request) {
        case PACKET::C2G_REWARD_DUNGEON_CLEAR_REQ:
            return lostIf(decode<C2G_REWARD_DUNGEON_CLEAR_REQ>(body).Result == 2);
        case PACKET::C2G_ANCIENTTEMPLE_REWARD_REQ:
            return lostIf(decode<C2G_ANCIENTTEMPLE_REWARD_REQ>(body).Result == 2);
        case PACKET::C2G_DESTINYTOWER_CLEAR_REQ: return lostIf(!decode<C2G_DESTINYTOWER_CLEAR_REQ>(body).win);
        case PACKET::C2G_ARENA_BATTLEEND_REQ: return lostIf(decode<C2G_ARENA_BATTLEEND_REQ>(body).RunAway == 1);
        default: return Battle::none;
    }
}
}

// Without an answer the link is taken for dead, unless a popup already tells the player what is wrong.
static const Listener waiting{News::answerAwaited, [](float seconds) {
                                  auto& overlay = CSceneLoadingManager::GetInst();
                                  if (server().m_TryQarvoLogin || server().m_TryQarvoLogout)
                                      return overlay.OpenServerLoding();  // the wait begins anew
                                  if (seconds < 12) return;
                                  if (!windows().isOpen("CPopup")) server().SocketDisconnect();
                                  overlay.CloseRunLoading();
                              }};

void ServerManager::ServerReqTimeCheckOut(PACKET request, const std::string& packet) {
    if (!isWatched(request)) return;
    const auto battle = reported(request, packet);
    if (battle == Battle::lost) return;  // nothing was won that could get lost
    if (battle == Battle::won) armLastChance();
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

// Any sign of life calls off the last chance. An answer settles the oldest request of its kind.
bool ServerManager::answered(PACKET answer) {
    lastChance.stop();
    const auto found =
        std::ranges::find_if(MemDisconnectCheck, [&](auto& one) { return answerOf(one.first) == answer; });
    if (found != MemDisconnectCheck.end()) {
        found->second.packets.pop_front();
        if (found->second.packets.empty()) {
            found->second.watch.stop();
            MemDisconnectCheck.erase(found);
        }
    }
    const bool awaited = std::erase_if(waits, [&](PACKET request) { return answerOf(request) == answer; });
    if (awaited) CSceneLoadingManager::GetInst().CloseRunLoading();
    return awaited;
}

void ServerManager::NewLink(bool newLogin) {
    for (auto at = MemDisconnectCheck.begin(); at != MemDisconnectCheck.end();) {
        const auto request = at++->first;
        if (!newLogin && isSentAgain(request))
            watch(request);
        else
            drop(request);
    }
    if (newLogin) lastChance.stop();
    MemUserDataAck.reset();
}

void ServerManager::SendFailToGetAckReq() {
    for (auto& [request, pending] : MemDisconnectCheck) {
        if (!isSentAgain(request)) continue;
        Log::note("{} is sent again", nameOf(request));
        for (auto& packet : pending.packets) {
            if (reported(request, packet) == Battle::won) armLastChance();
            MemServer->Client.send(packet);
        }
        watch(request);
    }
}

Routine ServerManager::CheckAckTimeout(PACKET request) {
    const auto rule = ruleOf(request);
    do {
        do co_await realSeconds(12);
        while (GetInst().m_PauseReconnect);
        if (rule.looksEarly && (!GetInst().linked() || GetInst().MemLoginState == eLoginState::None))
            GetInst().ReConnectSocket();
        co_await realSeconds(12);
        if (rule.lastChance) GetInst().armLastChance();
    } while (GetInst().unanswered(request) && rule.watchAgain);
    if (GetInst().waits.contains(request)) CSceneLoadingManager::GetInst().CloseRunLoading();
    GetInst().drop(request);
}

// 24 seconds without an answer. False: the request is not to be watched any longer.
bool ServerManager::unanswered(PACKET request) {
    const bool title = ILoginFrame::now();  // nothing else would lead on there, after a logout either
    if (!title && (m_TryQarvoLogin || m_TryQarvoLogout)) return false;
    Log::note("no answer to {}", nameOf(request));
    if (request == PACKET::C2G_USER_DATA_REQ && !title) {
        connectAgain();
    } else if (title || request == PACKET::C2G_ACCOUNT_LOGIN_REQ || mayOfferReconnect()) {
        SocketDisconnect();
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
    server.MemDisconnectCoroutine.stop();
    for (auto& [request, pending] : server.MemDisconnectCheck) pending.watch.stop();
}
