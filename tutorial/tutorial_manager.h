#pragma once
#include "engine/singleton.h"

namespace Common {
enum class BattleTutorial { eEND_TUTORIAL = 37 };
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

// Guides the player by small tasks.
class CTutorialMngr : public CSingleton<CTutorialMngr> {
public:
    int MemTurorialCompleteIdx = 0;  // the task whose end was reported last
    void DeleteTutorial() {}
};

// Explains a feature when it is first used.
class CTutorialManager : public CSingleton<CTutorialManager> {
public:
    bool TutorialState = false;  // one runs
};
