#include "app/scene_loading_manager.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "title/game_center_mgr.h"
#include "ui/window_manager.h"

namespace {
constexpr auto className = "CSet_Interlock_Popup_UI";

// Ties a guest's journey to the platform's account, so that it can be found again on any device.
class CSet_Interlock_Popup_UI : public INGUIWin {
    void Init() override {
        closeOn(at("Body/Close"));
        at("Body/Platform")->onClick([] { signIn(); });
        at("Body/Social")->onClick([] { CGameCenterMgr::notOffered(); });
    }

    static void signIn() {
        CSceneLoadingManager::GetInst().OpenServerLoding();
        server().m_TryQarvoLogin = true;
        CGameCenterMgr::Login_Interlock(signedIn);
    }

    // Who has closed the popup meanwhile wants no link.
    static void signedIn(bool success) {
        const bool wanted = windows().isOpen(className);
        windows().ClouseWindow(className);
        server().m_TryQarvoLogin = false;
        if (wanted && success && CGameCenterMgr::EmailInterlock()) return;
        CSceneLoadingManager::GetInst().CloseRunLoading();
        if (wanted) notice(96511, 96512, 96513);  // it has failed
    }
};
const WindowClass<CSet_Interlock_Popup_UI> known{className};
}
