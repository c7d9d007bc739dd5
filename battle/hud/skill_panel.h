#pragma once
#include "engine/log.h"
#include "ui/window.h"

// What the acting soldier can be told to do.
class CGUIBattleBottomRight : public INGUIWin {
public:
    void Init() override { notBuiltYet("the skill panel"); }
    void SetSkillData(std::int64_t) {}
    void OpenGuideAttack(bool) {}
    void Tutorial_AutoBtnActiveSetting() {}
    Ref<Object> MemFriendBtn;
};
