#include "data/tables.h"
#include "engine/log.h"
#include "features/event/event_window.h"
#include "features/event/requests.h"

namespace {
// Gives a reward for each of six player levels.
class CGUIEventType2 : public EventWindow {
public:
    CGUIEventType2() : EventWindow(Common::eHelpTextType::e25) {}

private:
    void EventDataUpdate() override {
        const auto& rows = tables().MemEventType2;
        const auto& entries = events().MemEventType2;
        for (int i = 0; i < MemSlots.size(); ++i) {
            auto& slot = MemSlots[i];
            slot.show(i < std::ssize(rows) && i < std::ssize(entries));
            if (!slot.shown()) continue;
            slot.MemListCostCount->text("Lv.", rows[i].Level);
            slot.set(rows[i].Icon, rows[i].RewardText.localized(), rows[i].RewardTextSize.localized());
            switch (entries[i].State) {
                case CEventType2::ahead: slot.mark(RewardSlot::State::ahead); break;
                case CEventType2::ready: slot.mark(RewardSlot::State::ready); break;
                case CEventType2::taken: slot.mark(RewardSlot::State::taken); break;
                default:
                    Log::error("the reward for level {} has the unknown state {}", rows[i].Level, entries[i].State);
            }
        }
    }

    void ListBtn(int slot) override {
        const auto& entries = events().MemEventType2;
        if (slot >= std::ssize(entries) || entries[slot].State != CEventType2::ready) return;
        events().SelectEventType2Index = slot;
        SendEventType2(entries[slot].Value);
    }
};
const WindowClass<CGUIEventType2> known{"CGUIEventType2"};
}
