#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "data/string_manager.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/web.h"
#include "engine/world.h"
#include "net/notice.h"
#include "net/server_converter.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "ui/exit_manager.h"
#include "ui/frame_load.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

using Common::eLoginState;
using Common::eSceneID;
using Purpose = CPopupData::Purpose;

bool ServerManager::mayOfferReconnect() const { return windows().find("CPopup") && !CPopupManager::GetInst().popup(); }

// Called every frame. If the player closes the question whether to reconnect, it is asked again after 12 seconds. If a
// battle that was paid for is still to begin, it is asked again at once: otherwise the player could choose another
// stage meanwhile, and the battle would begin there.
void ServerManager::watchLink() {
    const auto* popup = CPopupManager::GetInst().popup();
    if (popup && popup->purpose == Purpose::reconnect)
        offerReconnectAt = Clock::realNow() + (isBattleEntryPending() ? 0 : 12);
    if (m_PauseReconnect) offerReconnectAt = Clock::realNow() + 5;  // leaves time to look at the effect's result
    const auto* scene = frames().GetNowScene();
    const auto policy = scene ? scene->disconnectPolicy() : DisconnectPolicy::deferToNextScene;
    if (policy == DisconnectPolicy::deferToNextScene) return;
    if (MemLoginState == eLoginState::Login_Ready && isConnected()) return Login(MemID, 1, 0);  // connected again
    if (MemLoginState != eLoginState::None || frames().ChangingScene() || !mayOfferReconnect()) return;
    const double late = Clock::realNow() - offerReconnectAt;
    if (policy == DisconnectPolicy::askPlayer && late >= 0) ReConnectSocket();
    if (policy == DisconnectPolicy::returnToLobby && late >= 12 &&
        notice(2192, 2193, 2194, [] { GetInst().GoLobby(); }))
        News::battleAborted.announce();
}

void ServerManager::holdScreen(bool on) { CExitManager::GetInst().SetCloseFlag(m_PauseReconnect = on); }

// A scene's effects no longer hold the screen once the next scene loads.
static const Listener released{News::sceneLoading, [] { server().holdScreen(false); }};

void ServerManager::ReConnectSocket() {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    windows().closeOnDisconnect();
    News::connectionLost.announce();
    navi().SelectLobbyReturn = Common::eReturnLobby::None;

    const auto& texts = CStringManager::GetInst();
    CPopupManager::GetInst().OpenPopup({.purpose = Purpose::reconnect,
                                        .MemTitle = texts.GetString(715),
                                        .MemBody = texts.GetString(716),
                                        .MemOktext = texts.GetString(717),
                                        .MemCancletext = texts.GetString(95402),  // "Quit"
                                        .MemOkdelegate = [] { GetInst().ReconnectOkButtonDelegate(); },
                                        .MemCancledelegate = [] { GetInst().ReconnectCancelButtonDelegate(); }});
}

void ServerManager::ReconnectOkButtonDelegate() {
    if (m_PauseReconnect) return;
    CSceneLoadingManager::GetInst().OpenServerLoding();
    CPopupManager::GetInst().ClosePopup();
    if (MemLoginState == eLoginState::None) ConnectServer();
}

void ServerManager::ReconnectCancelButtonDelegate() {
    Log::note("Quit");
    World::quit();
}

void ServerManager::LoginFailed() {
    CPlayerManager::GetInst().MemAskUserData = false;
    auto* title = ILoginFrame::current();
    if (!title) return SocketDisconnect();  // a reconnect will be offered
    MemLoginState = eLoginState::Login_Ready;
    title->LoginFailed();
}

void ServerManager::DisconnectBye() { World::quit(); }

void ServerManager::PlaystoreURL() {
    Log::note("PlaystoreURL");
    Web::browse(CStringManager::GetInst().GetString(2814));
    World::quit();
}

void ServerManager::GoLobby() {
    CPopupManager::GetInst().ClosePopup();
    frames().ChangeSceneClass<CFrameLoad_Lobby>(eSceneID::Frame_Load);
}

void ServerManager::Logout() {
    auto& player = CPlayerManager::GetInst();
    player.MemAskUserData = player.MemSetEndUserData = player.MemSetAttendanceData = false;
    player.MemPlayerData.QarvoID.clear();
    player.ReturnNewStateReset();
    m_bazzoHasAccount = 0;
    SocketDisconnect();
    MemLoginState = eLoginState::Unwanted;
    if (CPopupManager::GetInst().popup()) CPopupManager::GetInst().ClosePopup();
    if (auto* title = ILoginFrame::current()) return title->Reconnect();
    frames().ChangeSceneID(eSceneID::Frame_Title, false, Common::eSceneEffectType::FideInOut, 0.1f, 0.1f);
}

void ServerManager::AllCloseDelegate() {
    windows().ALLCloseWindow();
    CPopupManager::GetInst().ClosePopup();
}
