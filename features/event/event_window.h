#pragma once
#include "data/help_tables.h"
#include "features/event/reward_slots.h"
#include "features/quest/event_manager.h"
#include "ui/window.h"
#include "ui/window_manager.h"

// A window with six rewards, whose layout has "include event_board".
class EventWindow : public INGUIWin, public EventDisplay {
protected:
    RewardSlots MemSlots{this};

    explicit EventWindow(Common::eHelpTextType help) : help(help) {}

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn_Help")->onClick([this] { windows().OpenWindow("CGUIHelp", help); });
        MemSlots.onTap([this](int slot) { ListBtn(slot); });
    }
    void Open() override { EventDataUpdate(); }
    virtual void ListBtn(int slot) = 0;

private:
    Common::eHelpTextType help;
};
