#pragma once
#include "engine/log.h"
#include "engine/object.h"

// Lies over the lobby's screens during a lesson, with copies of their buttons. A screen tells what a tap on them does.
class CGUITutorialWin {
public:
    void BattleSoldierUpGrade_TapBtnSetting(OnClick, int /*tab*/) { notBuiltYet("the first training"); }
    void BattleSoldierUpGrade_CloseBtnSetting(OnClick) { notBuiltYet("the first training"); }
    void BattleSoldierUpGrade_UpGradeBtnSetting(OnClick) { notBuiltYet("the first training"); }
    void BattleSoldierUpGrade_UpGradeBtnText(const std::string& /*cost*/) { notBuiltYet("the first training"); }
    void BattleSoldierUpGradeClose() { notBuiltYet("the first training"); }
};
