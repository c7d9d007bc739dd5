#include "tutorial/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"
#include "tutorial/quests.h"

void SendTutorialComplete(int index) {
    CTutorialMngr::GetInst().MemTurorialCompleteIdx = index;
    server().Ask(C2G_USER_TUTORIALQUEST_REQ{.Index = index});
}
