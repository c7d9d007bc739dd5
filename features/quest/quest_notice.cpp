#include "data/tables.h"
#include "engine/log.h"
#include "features/quest/portrait.h"
#include "features/quest/quest_manager.h"
#include "ui/window_manager.h"

namespace {
// Tells the player in the lobby that a quest is finished, and offers to open it.
class CNGUIQuestNotice : public INGUIWin {
    Portrait m_NPC;

    void Init() override {
        m_NPC.put(at("NPC"));
        at("Button/Accept")->onClick(GoQuest);
        closeOn(at("Button/Deny"));
    }

    void Open() override {
        m_NPC.set("npc_dorothy", Portrait::Side::left);
        m_NPC.slideIn();
        quests().NaviDirectClear();
        if (!windows().isOpen("CNGUITowerWin")) return;
        Log::note("the notice about a finished quest closes, since the tower's window is open");
        windows().ClouseWindow(MemClassName);
    }

    void Destroy() override { m_NPC.release(); }

    static void GoQuest() {
        quests().m_PushQuestId = quests().m_NoticeDirectQuestID;
        quests().m_QuestTabState = tables().GetQuestDataType(quests().m_PushQuestId);
        windows().ALLCloseWindow();
        windows().OpenWindow("CGUIQuest_Story_UI");
    }
};

const WindowClass<CNGUIQuestNotice> known{"CNGUIQuestNotice"};
}
