#pragma once
#include "engine/singleton.h"

class QuestManager : public CSingleton<QuestManager> {
public:
    bool m_QuestRewardPopupOpen = false;
    bool m_CanSendQuestClear = true;  // no report of a finished quest is under way
    void PopupCancle() { m_QuestRewardPopupOpen = false; }
};

// The daily and weekly goals for stars.
class CStarDataManager : public CSingleton<CStarDataManager> {
public:
    void Update() {}
};

// Counts how long the player has been in the game today.
class CAsscessTimeManager : public CSingleton<CAsscessTimeManager> {
public:
    void Update() {}
};
