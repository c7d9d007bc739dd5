#include "net/answer.h"
#include "player/player_manager.h"
#include "tutorial/tutorial_manager.h"

namespace {
const Answer<C2G_USER_TUTORIAL_ACK> lessonsSeen{[](const auto& ack) { player().Tutorial = ack.SideTutorial; }};

const Answer<C2G_USER_TUTORIALQUEST_ACK> taskRewarded{
    [](const auto& ack) { CTutorialMngr::GetInst().ResultSetting(ack); },
    [](const auto& refused) {
        server().ErrorPopup(refused.Result);
        if (refused.Result == ERR_TUTORIALQUEST_ALREADYSUCCESS) CTutorialMngr::GetInst().ErrResultSetting();
    }};
}
