#pragma once
#include "tutorial/lessons.h"

namespace Common {
enum class eTutorial { None, SoldierFormation_Two = 8, FirstTutorialEnd = 15 };
enum class BattleTutorial { eNONE, eEND_TUTORIAL = 37 };
enum class eTutorialNavi { None = 0, Tutorial_HellDungeon = 6, Tutorial_DesintyTower = 10, Tutorial_End = 14 };
}

// The player's first battle.
class CBattleTutorialManager : public CSingleton<CBattleTutorialManager> {
public:
    Common::BattleTutorial TutorialState = Common::BattleTutorial::eEND_TUTORIAL;
    // Its party is not the player's: soldier codes, and their keys in the battle.
    std::array<std::uint32_t, 9> MemFormation{10005, 10009, 10017, 10007, 10006, 10008};
    std::array<std::int64_t, 9> MemSerID{1, 2, 3, 4, 5, 6};
    void Init();  // it is about to begin
};

enum class eLobbyTutorialState { NeedCheck, NoPlay, Playing, Reserved };
class CGUITutorialMgr : public CSingleton<CGUITutorialMgr> {
public:
    bool MemLobbyTutorialStart = false, MemNicknameCreated = false;
    eLobbyTutorialState MemLobbyTutorialState = eLobbyTutorialState::NeedCheck;
    bool MemBattleTutorialEnd = false;  // the first battle is over, and its lessons go on
    Common::eTutorial MemTutorialState = Common::eTutorial::None;
    void Init() { DestroyInst(); }  // each login begins without a lesson
    void SoldierPositionProcess(int /*step*/) { notBuiltYet("the lesson on placing soldiers"); }
};

struct CTutorialList;

// Guides the player by small tasks.
class CTutorialMngr : public CSingleton<CTutorialMngr> {
public:
    int MemIndex = 0;                // of the task that runs; 0: none
    int MemTurorialCompleteIdx = 0;  // the task whose end was reported last
    bool Open(const CTutorialList&) { return notBuiltYet("tutorial quests"), false; }  // true: it runs
    // The player did what this task waits for; false: it doesn't run.
    bool NextAct(int /*index*/) { return notBuiltYet("tutorial quests"), false; }
    void DeleteTutorial() { notBuiltYet("the guide's tasks"); }
};

// Explains a feature when it is first used.
class CTutorialManager : public CSingleton<CTutorialManager> {
public:
    bool TutorialState = false;                                        // one runs
    Common::eTutorialNavi TutorialNavi = Common::eTutorialNavi::None;  // the one started last
    void SaveTutorialPlay(Common::eTutorialNavi) { notBuiltYet("the tutorials of features"); }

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
