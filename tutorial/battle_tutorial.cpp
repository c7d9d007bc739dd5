#include "app/define.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "tutorial/tutorial_manager.h"

void CBattleTutorialManager::Init() {
    notBuiltYet("the script of the first battle");
    TutorialState = Common::BattleTutorial::eNONE;
    auto& run = DungeonDataMgr::GetInst();
    run.SelectFriend = {.FriendUserPK = Define::FRIEND, .LeaderCode = 10007, .LeaderLevel = 30};
    run.SelectDungeon = 1100001;
}
