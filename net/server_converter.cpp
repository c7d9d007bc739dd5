#include "net/server_converter.h"

#include "app/frame_manager.h"
#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "protocol/resent_requests.h"

static const ComponentClass<CServerConverter> known{"CServerConverter"};

ILoginFrame* ILoginFrame::current() { return dynamic_cast<ILoginFrame*>(frames().GetNowScene()); }

void CServerConverter::SocketConnect() {
    CSceneLoadingManager::GetInst().OpenServerLoding();
    Log::note("ip : {}, port : {}", server().MemSerIP, server().MemSerPort);
    connecting.stop();
    if (server().MemSerPort > 0 && server().MemSerPort < 65536) {
        Client.connect(server().MemSerIP, server().MemSerPort);
        connectStartedAt = Clock::realNow();
        connecting = start(giveUp());
        return;
    }
    Log::error("GameServerPort = {}", server().MemSerPort);
    CSceneLoadingManager::GetInst().CloseRunLoading();
    Client_OnClose();
}

// Gives up after 24 seconds without a connection: some networks drop the attempt without an error.
Routine CServerConverter::giveUp() {
    co_await realSeconds(24);
    Log::note("the server hasn't accepted the connection within 24 seconds");
    Client_OnClose();
}

void CServerConverter::SocketDisconnect() {
    Log::note("SocketDisconnect");
    closed();
}

// Returns whether a message has to wait. The response to a battle's entry starts the battle, which isn't possible while
// scenes change. If the connection breaks before that, the entry is sent again, and gets its response again.
static bool comesTooEarly(const SocketClient::Event& event) {
    const bool message = event.kind == SocketClient::Event::Message && event.bytes.size() >= packetHead;
    if (!message || !frames().ChangingScene()) return false;
    const auto id = static_cast<PACKET>(int32At(event.bytes, 0));
    return std::ranges::any_of(
        resentRequests, [=](auto& one) { return one.kind == ResentRequest::entry && answerOf(one.request) == id; });
}

// Handles the events of the connection, with one message a frame at most; later ones overtake a message that has to
// wait. In the frame in which SocketConnect() was called, nothing is handled, no matter how fast the server is: so the
// same taps always have the same result.
void CServerConverter::update() {
    for (bool applied = false; !applied && Clock::realNow() != connectStartedAt;) {
        auto event = Client.next(comesTooEarly);
        if (!event) break;
        switch (event->kind) {
            case SocketClient::Event::Connected: Client_OnConnect(); break;
            case SocketClient::Event::Message:
                News::applyingMessage.announce(true);
                server().RecivePacket(event->bytes);
                News::applyingMessage.announce(false);
                applied = true;
                break;
            case SocketClient::Event::Closed:
                Log::note("the connection was closed: {}", event->bytes);
                Client_OnClose();
                break;
        }
    }
    server().watchLink();
}

void CServerConverter::Client_OnConnect() {
    connecting.stop();
    auto* title = ILoginFrame::current();
    server().NewLink(title);
    if (!title) return;  // watchLink() sends the login
    CPlayerManager::GetInst().SetConnectData();
    title->Connected();
}

void CServerConverter::Client_OnClose() {
    closed();
    if (auto* title = ILoginFrame::current()) title->LinkLost();
}

void CServerConverter::closed() {
    connecting.stop();
    Client.close();  // discards waiting messages too
    auto& state = server().MemLoginState;
    if (state != Common::eLoginState::Unwanted) state = Common::eLoginState::None;
    server().offerReconnectAt = Clock::realNow();
    server().m_TryQarvoLogin = false;
}
