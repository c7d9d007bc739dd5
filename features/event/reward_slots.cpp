#include "features/event/reward_slots.h"

void RewardSlot::set(int icon, std::string_view name, int fontSize) {
    MemListItemIcon->cell(icon);
    MemListItemName->text(name);
    MemListItemName->fontSize(fontSize);
}

void RewardSlot::mark(State state) {
    using enum State;
    at("Ready")->show(state == ready);
    at("Cover")->show(state == taken || state == covered);
    at("Check")->show(state == taken);
    at("FX_Label")->show(state == taken || state == lacking);
}

void RewardSlots::onTap(const std::function<void(int)>& f) {
    for (int i = 0; i < size(); ++i) (*this)[i].at("BG")->onClick([f, i] { f(i); });
}
