#include "net/server_converter.h"

#include "app/frame_manager.h"
#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "protocol/sent_again.h"

static const ComponentClass<CServerConverter> known{"CServerConverter"};

ILoginFrame* ILoginFrame::now() { return dynamic_cast<ILoginFrame*>(frames().GetNowScene()); }

void CServerConverter::SocketConnect() {
    CSceneLoadingManager::GetInst().OpenServerLoding();
    Log::note("ip : {}, port : {}", server().MemSerIP, server().MemSerPort);
    connecting.stop();
    if (server().MemSerPort > 0 && server().MemSerPort < 65536) {
        Client.connect(server().MemSerIP, server().MemSerPort);
        begunAt = Clock::realNow();
        connecting = start(giveUp());
        return;
    }
    Log::error("GameServerPort = {}", server().MemSerPort);
    CSceneLoadingManager::GetInst().CloseRunLoading();
    Client_OnClose();
}

// Some networks swallow the request to connect.
Routine CServerConverter::giveUp() {
    co_await realSeconds(24);
    Log::note("the server does not answer");
    Client_OnClose();
}

void CServerConverter::SocketDisconnect() {
    Log::note("SocketDisconnect");
    closed();
}

// A battle that is paid for can't begin while scenes change: what leads into it waits for the scene. If the link breaks
// before that, the entry is sent again, and answered again.
static bool comesTooEarly(const SocketClient::Event& event) {
    const bool message = event.kind == SocketClient::Event::Message && event.bytes.size() >= packetHead;
    if (!message || !frames().ChangingScene()) return false;
    const auto id = static_cast<PACKET>(int32At(event.bytes, 0));
    return std::ranges::any_of(requestsSentAgain,
                               [=](auto& one) { return one.kind == SentAgain::entry && answerOf(one.request) == id; });
}

// One message a frame; what happened to the link before and after it keeps its place. Nothing is heard of a link in
// the frame that began it, however fast the server is: so the same taps always take the same course.
void CServerConverter::update() {
    for (bool applied = false; !applied && Clock::realNow() != begunAt;) {
        auto event = Client.next(comesTooEarly);
        if (!event) break;
        switch (event->kind) {
            case SocketClient::Event::Connected: Client_OnConnect(); break;
            case SocketClient::Event::Message:
                News::serverSpeaks.tell(true);
                server().RecivePacket(event->bytes);
                News::serverSpeaks.tell(false);
                applied = true;
                break;
            case SocketClient::Event::Closed:
                Log::note("the link was closed: {}", event->bytes);
                Client_OnClose();
                break;
        }
    }
    server().watchLink();
}

void CServerConverter::Client_OnConnect() {
    connecting.stop();
    auto* title = ILoginFrame::now();
    server().NewLink(title);
    if (!title) return;  // the login goes out by itself
    CPlayerManager::GetInst().SetConnectData();
    title->Connected();
}

void CServerConverter::Client_OnClose() {
    closed();
    if (auto* title = ILoginFrame::now()) title->LinkLost();
}

void CServerConverter::closed() {
    connecting.stop();
    Client.close();  // with what has come too early
    auto& state = server().MemLoginState;
    if (state != Common::eLoginState::Unwanted) state = Common::eLoginState::None;
    server().hearsFrom = Clock::realNow();
    server().m_TryQarvoLogin = false;
}
