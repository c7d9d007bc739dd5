#include "data/string_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "features/event/event_window.h"
#include "features/event/requests.h"
#include "net/server_manager.h"

namespace {
// Exchanges the coins of the running event for six gifts, each available once.
class CGUIEventUI_AncientCoin : public EventWindow {
public:
    CGUIEventUI_AncientCoin() : EventWindow(Common::eHelpTextType{55}) {}

private:
    Ref<Label> MemCoins = at("Body/AurelScrap/Label_Aurel");

    // The exchange's row for a slot. If the running event has none, `slot` is the index of a row in the whole table.
    static const CEventType1Data* rowOf(int slot) {
        const auto& all = tables().MemEventType1;
        const auto* own = events().exchangeRow(slot);
        return own || slot >= std::ssize(all) ? own : &all[slot];
    }
    static bool affordable(int slot) { return rowOf(slot) && events().MemEventType1.CostValue >= rowOf(slot)->Price; }
    static bool received(int slot) {
        return std::ranges::any_of(events().MemEventType1.rewardInfo,
                                   [&](auto& entry) { return entry.index == slot + 1 && entry.state == 2; });
    }

    void Open() override {
        for (int i = 0; i < MemSlots.size(); ++i)
            if (const auto* row = rowOf(i)) {
                MemSlots[i].set(row->RewardIcon, row->RewardText.localized());
                MemSlots[i].MemListCostCount->text(filled(GetString(5484), "<v>", row->Price));
            }
        EventDataUpdate();
    }

    void Update() override { EventDataUpdate(); }

    void EventDataUpdate() override {
        using enum RewardSlot::State;
        MemCoins->text("x", events().MemEventType1.CostValue);
        for (int i = 0; i < MemSlots.size(); ++i)
            MemSlots[i].mark(received(i) ? taken : affordable(i) ? ready : covered);
    }

    void ListBtn(int slot) override {
        if (!affordable(slot)) return;
        events().SelectEventType1Index = slot;
        SendEventType1(slot + 1);
    }
};
const WindowClass<CGUIEventUI_AncientCoin> known{"CGUIEventUI_AncientCoin"};
}
