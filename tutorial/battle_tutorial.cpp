#include "app/define.h"
#include "battle/dungeon_run.h"
#include "battle/engine/frame_battle.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "tutorial/tutorial_manager.h"

void CBattleTutorialManager::Init() {
    notBuiltYet("the script of the first battle");
    TutorialState = Common::BattleTutorial::eNONE;
    dungeonRun().SelectFriend = {.FriendUserPK = Define::FRIEND, .LeaderCode = 10007, .LeaderLevel = MemLv};
    dungeonRun().SelectDungeon = 1100001;
}

// There is no way round the first battle into the lobby, so the notice leads back to the title.
void CBattleTutorialManager::IntroTalk() {
    notBuiltYet("the first battle");
    TutorialState = Common::BattleTutorial::eINTRO_TALK;
    IFrameBattle::now()->MemLoadLv = Common::eBattleProc::Intro_Talk1;
    lastNotice(1843, 93050, 1844, [] {
        GetInst().TutorialState = Common::BattleTutorial::eEND_TUTORIAL;
        CPopupManager::GetInst().ClosePopup();
        server().Logout();
    });
}
