#include "features/social/mail_box_win.h"
#include "net/server_manager.h"
#include "tutorial/tutorial_manager.h"
#include "ui/window_manager.h"

// Not in the middle of the first lessons. It keeps nobody waiting.
void ServerManager::SendMailBoxLoad() {
    using Common::eTutorial;
    const auto lesson = CGUITutorialMgr::GetInst().MemTutorialState;
    if (lesson != eTutorial::None && lesson != eTutorial::FirstTutorialEnd && lesson != eTutorial::End) return;
    Send(C2G_MAILBOX_LOAD_REQ{.Check = 1});
}

void ServerManager::SendReciveMail(std::int64_t pk) {
    if (CMailManager::GetInst().CheckMailPk(pk)) Ask(C2G_MAILBOX_REWARDGET_REQ{.Mailbox_pk = pk});
}

void ServerManager::GoMailBox() {
    windows().ClouseWindow("PopupAllClose");
    windows().ClouseWindow("WindowAllClose");
    CNGUIMailBoxWin::open(CNGUIMailBoxWin::eMoney);
}
