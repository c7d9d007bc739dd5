#pragma once
#include "tutorial/lessons.h"

namespace Common {
enum class BattleTutorial { eEND_TUTORIAL = 37 };
enum class eTutorialNavi { None = 0, Tutorial_End = 14 };
}

// The player's first battle.
class CBattleTutorialManager : public CSingleton<CBattleTutorialManager> {
public:
    Common::BattleTutorial TutorialState = Common::BattleTutorial::eEND_TUTORIAL;
};

enum class eLobbyTutorialState { NeedCheck, NoPlay, Playing, Reserved };
class CGUITutorialMgr : public CSingleton<CGUITutorialMgr> {
public:
    bool MemLobbyTutorialStart = false, MemNicknameCreated = false;
    eLobbyTutorialState MemLobbyTutorialState = eLobbyTutorialState::NeedCheck;
    bool MemBattleTutorialEnd = false;  // the first battle is over, and its lessons go on
};

struct CTutorialList;

// Guides the player by small tasks.
class CTutorialMngr : public CSingleton<CTutorialMngr> {
public:
    int MemIndex = 0;                // of the task that runs; 0: none
    int MemTurorialCompleteIdx = 0;  // the task whose end was reported last
    void Open(const CTutorialList&) { notBuiltYet("tutorial quests"); }
    bool NextAct(int /*index*/) { return false; }  // the player did what this task waits for; false: it doesn't run
    void DeleteTutorial() {}
};

// Explains a feature when it is first used.
class CTutorialManager : public CSingleton<CTutorialManager> {
public:
    bool TutorialState = false;  // one runs

    // None and Tutorial_End end the one that runs.
    void StartTutorial(Common::eTutorialNavi which) {
        using enum Common::eTutorialNavi;
        if (which == None || which == Tutorial_End)
            TutorialState = false;
        else
            notBuiltYet("the tutorials of features");
    }
    void TutorialUpdate() {
        if (TutorialState) notBuiltYet("the tutorials of features");
    }
};
