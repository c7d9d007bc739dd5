#pragma once
#include "engine/singleton.h"
#include "features/lobby/running_lesson.h"
#include "protocol/records.h"

namespace Common {
enum class eSceneID;
}

// The lessons about the game's screens: their order, and which of them this account has completed on this device. Each
// lesson's steps are in a sheet, see tutorial/sheet.h. The game itself only starts SiegeReady (tutorial/cues.cpp). All
// others are started by tests and walks.
class CGUITutorialMgr : public CSingleton<CGUITutorialMgr> {
public:
    using eTutorial = Common::eTutorial;

    static eTutorial named(const std::string& name);  // None if there is no such lesson
    static void Init() { runningLesson = {}; }        // the title calls this before each login

    void Open(eTutorial state, int stagenumber = 0);  // starts a lesson at this line; does nothing if it has no sheet
    void BattleTutorialStart();                       // continues the first lessons where the player left off
    void sceneFadesIn(Common::eSceneID scene);        // starts the lesson that waits for this scene; drops any other

    // A lesson is due if the player hasn't completed it, has reached its level and is in no other lesson.
    bool isDue(eTutorial lesson) const;
    void LobbyContentsStart(eTutorial type);  // if this lesson is due, starts it and marks it as completed

    // Save points: the completed lessons, stored on this device for each account.
    void TutorialSavePoint(eTutorial lesson);
    bool TutorialProcessCheck(eTutorial lesson) const;  // true: not completed yet

    // Not called by the game:
    static int MemTutorialStageNumber();          // number of the running lesson's line
    void TutorialProcessBtn();                    // starts the first lessons from a popup
    void LobbyTutorialStart();                    // starts the lesson for the arena or the weekly dungeons if it is due
    void LobbyTutorialLevelCheck_BlockWinOpen();  // blocks touches if the player's new level has unlocked a lesson
    void TutorialSavePointDelete();               // deletes the save points of the lessons after HellDungeon
    void BattleTutorialSavePointDelete();         // deletes those of the first lessons
    void BattleTutorialSkip();                    // marks the first lessons as completed
    static void PlayerLevelUpEft();               // opens the popup for a new level, unless it is already open
    // These could replace the server's responses in the three stages of the first lessons.
    static C2G_DUNGEON_ENTER_ACK DungeonOneRewardData();
    static C2G_DUNGEON_ENTER_ACK DungeonTwoRewardData();
    static C2G_DUNGEON_ENTER_ACK DungeonThreeRewardData();

private:
    void ended(eTutorial lesson, bool done);
    void restorePlayer();
};
inline CGUITutorialMgr& windowLessons() { return CGUITutorialMgr::GetInst(); }
