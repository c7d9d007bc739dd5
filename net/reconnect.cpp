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
#include "ui/frame_load.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

using Common::eLoginState;
using Common::eSceneID;
using Purpose = CPopupData::Purpose;

bool ServerManager::mayOfferReconnect() const { return windows().find("CPopup") && !CPopupManager::GetInst().popup(); }

void ServerManager::ReConnectSocket() {
    if (m_PauseReconnect || MemLoginState == eLoginState::Login_ing) return;
    CSceneLoadingManager::GetInst().CloseRunLoading();
    if (auto* title = ILoginFrame::now()) return title->LinkLost();  // it has its own way back, and the player logs in
    if (!mayOfferReconnect()) return;
    windows().ClouseWindow("WindowAllClose");
    // The result window has the only ways out of a won battle.
    if (!windows().isOpen("CBattleReward")) windows().ClouseWindow("PopupAllClose");
    News::linkIsLost.tell();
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
    if (MemLoginState == eLoginState::None) connectAgain();
}

void ServerManager::connectAgain() {
    SocketDisconnect();
    MemDropServer = false;
    MemReconnectReq = !ILoginFrame::now();  // on the title the player logs in
    ConnectServer();
    if (MemReconnectReq && MemLoginState == eLoginState::Login_Ready) MemLoginState = eLoginState::Login_ing;
}

void ServerManager::ReconnectCancelButtonDelegate() {
    Log::note("Quit");
    World::quit();
}

// The login waits for a scene that can take the player's data.
void ServerManager::SendReconnectReq() {
    const auto scene = frames().GetNowSceneID();
    if (!MemSendReconnectReq || scene == eSceneID::Frame_Intro || scene == eSceneID::Frame_Path ||
        scene == eSceneID::Frame_Load)
        return;
    MemSendReconnectReq = false;
    if (scene != eSceneID::Frame_Title) Login(MemID, 1, 0);
}

void ServerManager::LoginFailed() {
    auto* title = ILoginFrame::now();
    MemLoginState = title ? eLoginState::Login_Ready : eLoginState::None;  // None: a reconnect will be offered
    CPlayerManager::GetInst().MemAskUserData = false;
    if (title) title->LoginFailed();
}

void ServerManager::watchLink() {
    if (MemDisconnectCoroutine.done() && MemServer) MemDisconnectCoroutine = MemServer->start(CheckServerConnection());
}

Routine ServerManager::CheckServerConnection() {
    for (;;) {
        co_await realSeconds(12);
        GetInst().checkLink();
    }
}

void ServerManager::checkLink() {
    if (m_PauseReconnect || std::exchange(MemChangeProc, false)) return;
    const auto scene = frames().GetNowSceneID();
    if (scene == eSceneID::Frame_Title) return;
    const bool fights = scene == eSceneID::Frame_Battle;
    bool needed = !fights;  // a battle goes on without a link
    News::linkNeeded.tell(needed);
    if (!needed) return;
    if (fights) {
        if (MemLoginState != eLoginState::Connect) ReConnectSocket();
        return;
    }
    if (m_TryQarvoLogin || m_TryQarvoLogout) return;
    if (MemLoginState != eLoginState::None) return;
    switch (scene) {
        case eSceneID::Frame_Load:
        case eSceneID::Frame_Raid: return;
        case eSceneID::Frame_Warfare:
        case eSceneID::Frame_Arena:
        case eSceneID::Frame_BurningCrusade:
            m_PauseReconnect = false;
            if (awaitsResult()) return ReConnectSocket();
            if (notice(2192, 2193, 2194, [] { GetInst().GoLobby(); })) News::battleIsCutOff.tell();
            return;
        default: ReConnectSocket();
    }
}

void ServerManager::DisconnectBye() { World::quit(); }

void ServerManager::PlaystoreURL() {
    Log::note("PlaystoreURL");
    Web::browse(CStringManager::GetInst().GetString(2814));
    World::quit();
}

void ServerManager::GoLobby() {
    CPopupManager::GetInst().ClosePopup();
    m_PauseReconnect = false;
    Clock::speed(1);
    frames().ChangeSceneClass<CFrameLoad_Lobby>(eSceneID::Frame_Load);
    watchLink();
}

void ServerManager::Logout() {
    auto& player = CPlayerManager::GetInst();
    player.MemAskUserData = player.MemSetEndUserData = player.MemSetAttendanceData = false;
    player.MemPlayerData.QarvoID.clear();
    player.ReturnNewStateReset();  // only who has a welcome is told of it
    m_bazzoHasAccount = 0;
    m_TryQarvoLogout = true;
    SocketDisconnect();
    MemReconnectReq = MemDropServer = false;  // nobody wants this link back
    if (CPopupManager::GetInst().popup()) CPopupManager::GetInst().ClosePopup();
    if (auto* title = ILoginFrame::now()) return title->ConnectAnew();
    frames().ChangeSceneID(eSceneID::Frame_Title, false, Common::eSceneEffectType::FideInOut, 0.1f, 0.1f);
}

void ServerManager::AllCloseDelegate() {
    windows().ALLCloseWindow();
    CPopupManager::GetInst().ClosePopup();
}
