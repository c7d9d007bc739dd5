#include "title/game_center_mgr.h"

#include "engine/log.h"
#include "net/server_manager.h"
#include "title/frame_title.h"
#include "ui/popup_manager.h"

void CGameCenterMgr::Init() { notBuiltYet("the platform's sign-in"); }

// There is no service to ask yet, so it fails.
void CGameCenterMgr::Login() {
    notBuiltYet("the platform's sign-in");
    auto* title = CFrameTitle::now();
    if (!title) return;
    title->MembLogin = true;
    title->MemTitleState = Common::eTitleState::SERVER_LOGIN_TOUCH;
    ServerManager::GetInst().m_TryQarvoLogin = false;
    CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                        .MemTitle = "ERROR",
                                        .MemBody = "ログインに失敗しました。",
                                        .MemOktext = "OK"});
}

bool CGameCenterMgr::EmailLogin() {
    notBuiltYet("the platform's sign-in");
    return false;
}
