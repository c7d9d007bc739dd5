#include "features/lobby/lobby_manager.h"

#include "app/frame_manager.h"
#include "app/news.h"
#include "features/lobby/lobby_windows.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

void CLobbyManager::HideLobbyObj(bool hide) {
    if (frames().GetNowSceneID() != Common::eSceneID::Frame_Lobby) return;
    for (auto& one : lobbyWindows)
        if (windows().isOpen(one.ClassName)) windows().HideWindow(*windows().find(one.ClassName), hide);
}

void CLobbyManager::InvenNewIconOn() { roster().MemAnyoneNew = true; }

static const Listener hides{News::sceneCovered, [](bool covered) { CLobbyManager::GetInst().HideLobbyObj(covered); }};

static void stayInLobby(const std::string& ClassName) {
    if (ClassName == "CGUINormalDungoen") CLobbyManager::GetInst().MemLobbyDungeonOpeon = false;
    navi().SelectLobbyReturn = Common::eReturnLobby::GoLobby;
}
static const Listener stays{News::switchedOff, stayInLobby};
