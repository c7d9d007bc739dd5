#pragma once
#include "data/quest_tables.h"
#include "engine/log.h"
#include "ui/window.h"

// Plays a talk line by line.
class CNGUIQuestDirect : public INGUIWin {
public:
    void SettingQueue(const std::vector<QuestTalkDirect>&, bool /*isClearQuest*/) {
        notBuiltYet("the window of talks");
    }
};
