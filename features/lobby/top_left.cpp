#include "app/time_manager.h"
#include "data/tables.h"
#include "engine/prefs.h"
#include "features/lobby/lobby_button.h"
#include "features/lobby/main_buff.h"
#include "features/lobby/player_info.h"
#include "features/quest/event_manager.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"
#include "ui/popup_manager.h"
#include "ui/window.h"

namespace {
// The lobby's upper left corner: the player's name and level, the time until the daily reset, the tutorials, and the
// server's events.
class CLobbyUI_TopLeft : public INGUIWin {
    PlayerInfo MemPlayerInfo{at("PlayerInfo")};
    Ref<Object> MemTutoNewMark = at("tutorial/NewMark");
    const WindowLink tutorials{"CGUITutorial_Quest"};

    struct EventSlot : Piece {
        Ref<Picture> MemIcon = at("Icon");
        Ref<Label> MemTime = at("Time");
        std::size_t event = 0;  // index in the list of events
    };
    Pieces<EventSlot, 4> MemEvents = at("Events/{}_Event");

    // The platform's game services. No platform has them now, so their button stays hidden.
    Ref<Grid> MemGoogleGrid = at("Google");
    Ref<Object> MemOpenGoogle = at("Google/Login");
    Ref<Object> MemGoogleLB = at("Google/LeaderBoard"), MemGoogleAC = at("Google/Achievement"),
                MemGoogleQU = at("Google/Quest");
    bool MemGoogleOpen = false, MemGoogleLogin = false;

    void Init() override {
        MemPlayerInfo.Init();
        at("tutorial")->onClick(tutorials.handler());
        for (auto& slot : MemEvents) slot.onClick([&slot] { return explain(slot.event); });
        MemOpenGoogle->show(false);
        MemOpenGoogle->onClick([this] { return toggleServices(); });
    }

    void Open() override { Update(); }

    void Update() override {
        if (MemGoogleLogin) showServices();
        MemPlayerInfo.Update();
        MemTutoNewMark->show(std::ranges::any_of(tables().MemTutorialQuestList, isNew));
        showEvents();
    }

    Click toggleServices() {
        if (MemGoogleLogin) return Click::Ignored;
        MemGoogleOpen = !MemGoogleOpen;
        if (MemGoogleOpen) MemGoogleLogin = server().m_TryQarvoLogin = true;
        for (auto& button : {MemGoogleLB, MemGoogleAC, MemGoogleQU})
            if (MemGoogleOpen)
                button->place(vec3(0));
            else
                button->show(false);
        return Click::Done;
    }

    void showServices() {
        MemGoogleLB->show();
        MemGoogleAC->show();
        MemGoogleGrid->arrange();
        MemGoogleLogin = server().m_TryQarvoLogin = false;
    }

    // True: the player can start this quest of the guide, and hasn't done it yet. The stored number is then 0 or 1
    // (tutorial/quests.cpp). Rows above 999 are lessons, not quests.
    static bool isNew(const CTutorialList& quest) {
        return quest.Index <= 999 && quest.Level <= player().Level &&
               Prefs::get(fmt::format("{}_PT{}", player().accountpk, quest.Index), 0) <= 1;
    }

    // Every event that runs sets its flags; the first four are shown.
    void showEvents() {
        auto& events = CEventManager::GetInst();
        events.MemGoldenWeek = events.MemDunFreeKey = events.MemAncientCoin = false;
        events.MemCachaEvent = events.MemAncientEvent = 0;
        auto* slot = MemEvents.begin();
        for (std::size_t i = 0; i < events.MemEventList.size(); ++i) {
            const auto& event = events.MemEventList[i];
            if (serverNow() < event.StartTime || event.EndTime <= serverNow()) continue;
            setFlags(events, event);
            const auto* row = tables().GetOtherEventData(static_cast<int>(event.Type));
            if (!row || slot == MemEvents.end()) continue;
            slot->show();
            slot->MemIcon->cell(row->IconNum);
            slot->MemTime->text(COtherConverter::H_M_TimetoString(event.EndTime));
            slot++->event = i;
        }
        if (events.MemEventList.empty()) return;  // the icons stay, but a tap on them does nothing
        for (; slot != MemEvents.end(); ++slot) slot->show(false);
    }

    static void setFlags(CEventManager& events, const CEventData& event) {
        switch (event.Type) {
            case EVENT_TYPE::GOLDENWEEK: events.MemGoldenWeek = true; break;
            case EVENT_TYPE::FREE_PASS_ALL: events.MemDunFreeKey = true; break;
            case EVENT_TYPE::AUREL_PIECE:
                events.MemAncientCoin = true;
                events.MemAncientEvent = event.code();
                break;
            case EVENT_TYPE::EVENT_SOLDIER_GACHA_X11: events.MemCachaEvent = event.code(); break;
            default: break;
        }
    }

    static Click explain(std::size_t place) {
        const auto& events = CEventManager::GetInst().MemEventList;
        const auto* row =
            place < events.size() ? tables().GetOtherEventData(static_cast<int>(events[place].Type)) : nullptr;
        if (!row) return Click::Ignored;
        CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                            .MemTitle = std::string(row->EventName.localized()),
                                            .MemBody = eventInfo(events[place])});
        return Click::Done;
    }
};

const WindowClass<CLobbyUI_TopLeft> known{"CLobbyUI_TopLeft"};
}
