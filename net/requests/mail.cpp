#include "features/social/mail_manager.h"
#include "net/server_manager.h"
#include "tutorial/tutorial_manager.h"
#include "ui/to_build.h"

// Not in the middle of the first lessons. It keeps nobody waiting.
void ServerManager::SendMailBoxLoad() {
    using Common::eTutorial;
    const auto lesson = CGUITutorialMgr::GetInst().MemTutorialState;
    if (lesson != eTutorial::None && lesson != eTutorial::FirstTutorialEnd && lesson != eTutorial::End) return;
    Send(C2G_MAILBOX_LOAD_REQ{.Check = 1});
    CMailManager::GetInst().MemAskMailData = true;
}

void ServerManager::SendReciveMail(std::int64_t) { sayNotBuiltYet("mail"); }
