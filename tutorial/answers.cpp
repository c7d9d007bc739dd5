#include "app/news.h"
#include "net/answer.h"
#include "net/server_converter.h"
#include "player/player_manager.h"
#include "tutorial/quests.h"

namespace {
const Answer<C2G_USER_TUTORIAL_ACK> lessonsSeen{[](const auto& ack) { player().Tutorial = ack.SideTutorial; }};

// Sends completed lessons again if the server hasn't stored them because the connection broke. After a login at the
// title, they are forgotten instead, since another account may have logged in.
const Listener lessonsLost{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                               if (ILoginFrame::current()) server().MemTutorialSent = 0;
                               const auto lost = server().MemTutorialSent & ~data.UserData.sidetutorial;
                               if (lost) server().SendTutorial(lost);
                           }};

const Answer<C2G_USER_TUTORIALQUEST_ACK> taskRewarded{
    [](const auto& ack) { CTutorialMngr::GetInst().ResultSetting(ack); },
    [](const auto& refused) {
        server().ErrorPopup(refused.Result);
        if (refused.Result == ERR_TUTORIALQUEST_ALREADYSUCCESS) CTutorialMngr::GetInst().ErrResultSetting();
    }};
}
