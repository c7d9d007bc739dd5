#include "data/string_manager.h"
#include "data/tables.h"
#include "features/event/event_window.h"
#include "features/event/requests.h"

namespace {
// Exchanges an event's pieces for gifts. What the player can afford is updated only when the window opens. No button
// opens it.
class CGUIEventType1 : public EventWindow {
public:
    CGUIEventType1() : EventWindow(Common::eHelpTextType::e24) {}

private:
    Ref<Picture> MemCostIcon = at("Body/AurelScrap/Sprite");
    Ref<Label> MemCostCount = at("Body/AurelScrap/Label_Aurel");

    static const auto& rows() { return tables().MemEventType1; }
    static bool affordable(int slot) { return events().MemEventType1.CostValue >= rows()[slot].Price; }

    void EventDataUpdate() override {
        MemCostIcon->name(rows().empty() ? "" : rows()[0].PriceIcon);
        MemCostCount->text(events().MemEventType1.CostValue);
        for (int i = 0; i < MemSlots.size(); ++i) {
            auto& slot = MemSlots[i];
            slot.show(i < std::ssize(rows()));
            if (!slot.shown()) continue;
            const auto& row = rows()[i];
            slot.set(row.RewardIcon, row.RewardText.localized(), row.RewardTextSize.localized());
            slot.MemListCostIcon->name(row.PriceIcon);
            slot.MemListCostCount->text(affordable(i) ? "[FFD292]" : "[A6A6A6]", row.Price, GetString(1731));
            slot.mark(affordable(i) ? RewardSlot::State::ready : RewardSlot::State::lacking);
        }
    }

    void ListBtn(int slot) override {
        if (!affordable(slot)) return;
        events().SelectEventType1Index = slot;
        SendEventType1(slot + 1);
    }
};
const WindowClass<CGUIEventType1> known{"CGUIEventType1"};
}
