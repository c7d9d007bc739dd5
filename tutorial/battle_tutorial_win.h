#pragma once
#include "engine/log.h"
#include "engine/object.h"

// Lies over a battle during a lesson, with copies of the HUD's buttons. The skill panel tells what a tap on them does.
class CGUIBattleTutorialWin {
public:
    void BattleIcon_SkillBtnSetting(OnClick, int /*copy*/) { notBuiltYet("the lessons in battle"); }
    void BattleIcon_NormalAtkBtn_Setting(OnClick, int /*copy*/) { notBuiltYet("the lessons in battle"); }
    void BattleIcon_FriendBtn_Setting(OnClick) { notBuiltYet("the lessons in battle"); }
    void BattleIcon_FastBtn_Setting(OnClick) { notBuiltYet("the lessons in battle"); }
    void BattleResultWin_BtnSetting(OnClick) { notBuiltYet("the lessons in battle"); }
};
