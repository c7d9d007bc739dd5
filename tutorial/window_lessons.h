#pragma once
#include "engine/singleton.h"
#include "features/lobby/running_lesson.h"
#include "protocol/records.h"

namespace Common {
enum class eSceneID;
}

// The lessons on the screens: what follows which, and which ones this account has had on this device. The steps of each
// are a sheet, see tutorial/sheet.h.
class CGUITutorialMgr : public CSingleton<CGUITutorialMgr> {
public:
    using eTutorial = Common::eTutorial;

    static int MemTutorialStageNumber();              // its line that shows
    static eTutorial named(const std::string& name);  // None: there is none
    static void Init() { runningLesson = {}; }        // each login begins without a lesson

    void Open(eTutorial state, int stagenumber = 0);  // from this line on; nothing for one without a sheet
    void TutorialProcessBtn();                        // a notice has offered the first lessons
    void BattleTutorialStart();                       // goes on with the first lessons where the player left off
    void sceneFadesIn(Common::eSceneID scene);        // what waits for it begins, what waits for another is off

    // Some begin by themselves, once, when the player has the level. From then on they count as had.
    bool due(eTutorial lesson) const;
    void beginIfDue(eTutorial lesson);
    void LobbyContentsStart(eTutorial type);      // when its popup is due
    void LobbyTutorialStart();                    // when the lobby is at rest
    void LobbyTutorialLevelCheck_BlockWinOpen();  // covers the lobby where one is new at this level

    void TutorialSavePoint(eTutorial lesson);
    bool TutorialProcessCheck(eTutorial lesson) const;  // it is still to come
    void TutorialSavePointDelete();                     // all but the first lessons
    void BattleTutorialSavePointDelete();               // the first lessons
    void BattleTutorialSkip();

    static C2G_DUNGEON_ENTER_ACK DungeonOneRewardData();  // in place of the server's answers, for their three stages
    static C2G_DUNGEON_ENTER_ACK DungeonTwoRewardData();
    static C2G_DUNGEON_ENTER_ACK DungeonThreeRewardData();

    static void PlayerLevelUpEft();

private:
    void ended(eTutorial lesson, bool done);
    void bringBackPlayer();
};
inline CGUITutorialMgr& windowLessons() { return CGUITutorialMgr::GetInst(); }
