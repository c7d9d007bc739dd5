#include "features/lobby/lobby_manager.h"

#include "app/frame_manager.h"
#include "features/lobby/lobby_windows.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

void CLobbyManager::HideLobbyObj(bool hide) {
    if (CFrameManager::GetInst().GetNowSceneID() != Common::eSceneID::Frame_Lobby) return;
    auto& windows = INGUIWinMgr::GetInst();
    for (auto& one : lobbyWindows)
        if (windows.isOpen(one.ClassName)) windows.HideWindow(*windows.find(one.ClassName), hide);
}

void CLobbyManager::InvenNewIconOn() { CSoldierDataManager::GetInst().MemAnyoneNew = true; }
