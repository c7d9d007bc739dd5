#include "app/scene_loading_manager.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "title/game_center_mgr.h"
#include "ui/window_manager.h"

namespace {
constexpr auto className = "CSet_Interlock_Popup_UI";

// Links a guest's account to the platform's account, so that the player can log in to it on any device.
class CSet_Interlock_Popup_UI : public INGUIWin {
    void Init() override {
        closeOn(at("Body/Close"));
        at("Body/Platform")->onClick([] { signIn(); });
        at("Body/Social")->onClick([] { CGameCenterMgr::showUnavailable(); });
    }

    static void signIn() {
        CSceneLoadingManager::GetInst().OpenServerLoding();
        server().m_TryQarvoLogin = true;
        CGameCenterMgr::Login_Interlock(signedIn);
    }

    // If the player has closed the popup meanwhile, the account isn't linked.
    static void signedIn(bool success) {
        const bool stillOpen = windows().isOpen(className);
        windows().ClouseWindow(className);
        server().m_TryQarvoLogin = false;
        if (stillOpen && success && CGameCenterMgr::EmailInterlock()) return;
        CSceneLoadingManager::GetInst().CloseRunLoading();
        if (stillOpen) notice(96511, 96512, 96513);  // "The sign-in has failed."
    }
};
const WindowClass<CSet_Interlock_Popup_UI> known{className};
}
