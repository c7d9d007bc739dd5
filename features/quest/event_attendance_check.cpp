#include "features/quest/event_attendance_check.h"

#include "data/string_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "features/event/reward_slots.h"
#include "features/quest/event_manager.h"
#include "features/quest/requests.h"
#include "ui/get_item_popup.h"
#include "ui/window_manager.h"

constinit const Welcome Welcome::newcomer{.window = "CGUIEventUI_NewAttendanceCheck",
                                          .Type = 2,
                                          .taken = &CPlayerManager::NewUserRewardNum,
                                          .lastTaken = &CPlayerManager::NewUserRewardTime,
                                          .mayTake = &CPlayerManager::CheckNewUserNew,
                                          .request = [](int number) { SendNewUserReward(number); },
                                          .help = 37,
                                          .title = 96710,
                                          .greeting = 2576};
constinit const Welcome Welcome::comeback{.window = "CGUIEventUI_OldAttendanceCheck",
                                          .Type = 1,
                                          .taken = &CPlayerManager::ReturnUserRewardNum,
                                          .lastTaken = &CPlayerManager::ReturnUserRewardTime,
                                          .mayTake = &CPlayerManager::CheckReturnUserNew,
                                          .request = [](int number) { SendReturnUserReward(number); },
                                          .help = 36,
                                          .title = 2564,
                                          .greeting = 2565};

namespace {
auto giftsOf(const Welcome& welcome) { return tables().MemPlayEventAttendanceData.group(welcome.Type); }

// Shows the six gifts of a welcome. Today's gift glows.
template <const Welcome& welcome>
class AttendanceCheck : public INGUIWin, public EventDisplay {
    Ref<Label> MemTitle = at("Body/Name/Label");
    Ref<Label> MemTitleInfo = at("Body/Label_MainInfo");
    RewardSlots MemIconSet{this};

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn_Help")->onClick([] {
            windows().OpenWindow("CGUIHelp", static_cast<Common::eHelpTextType>(welcome.help));
        });
        MemIconSet.onTap([](int slot) {
            if (slot == CPlayerManager::GetInst().*welcome.taken) welcome.request(slot + 1);
        });
    }

    void Open() override { EventDataUpdate(); }
    void Update() override { EventDataUpdate(); }  // midnight brings the next gift

    void LanguageSetting() override {
        MemTitle->showText(welcome.title);
        MemTitleInfo->text(filled(GetString(welcome.greeting), "<u>", literal(player().Nick)));
    }

    void EventDataUpdate() override {
        using enum RewardSlot::State;
        const auto gifts = giftsOf(welcome);
        const bool isDue =
            CPlayerManager::GetInst().*welcome.taken == 0 ||
            CPlayerManager::GetInst().CheckNewReturnUserTime(CPlayerManager::GetInst().*welcome.lastTaken);
        const int next = CPlayerManager::GetInst().*welcome.taken;  // -1 once the welcome is over
        for (int i = 0; i < MemIconSet.size(); ++i) {
            auto& slot = MemIconSet[i];
            if (i >= std::ssize(gifts)) {
                slot.mark(covered);
                continue;
            }
            slot.MemListCostCount->text(gifts[i]->Day, GetString(2579));
            slot.set(gifts[i]->IconNumber, gifts[i]->RewardText.localized(), gifts[i]->RewardTextSize.localized());
            slot.mark(i < next ? taken : i == next && isDue ? ready : covered);
        }
    }
};

const WindowClass<AttendanceCheck<Welcome::newcomer>> ofNewcomers{Welcome::newcomer.window};
const WindowClass<AttendanceCheck<Welcome::comeback>> ofComebacks{Welcome::comeback.window};
}

bool Welcome::isDue() const {
    auto& player = CPlayerManager::GetInst();
    return player.*taken <= 5 && (player.*mayTake)();
}

void Welcome::received(int number, DateTime when) const {
    CPlayerManager::GetInst().*taken = number;
    CPlayerManager::GetInst().*lastTaken = when;
    if (!windows().isOpen(window)) return;
    EventDisplay::redraw(window);
    if (const auto gifts = giftsOf(*this); number >= 1 && number <= std::ssize(gifts))
        CNGUIGetItemPopup::show(CNGUIGetItemPopup::Mail, gifts[number - 1]->RewardCode);
}
