#pragma once
#include "engine/widgets.h"

// One reward of an event: its condition or price, its icon and name, and its state.
struct RewardSlot : Piece {
    enum class State {
        ahead,    // not reached yet: no mark
        ready,    // can be taken: glows, with a button
        taken,    // covered and ticked, with "FX_Label"
        covered,  // can't be taken now: covered
        lacking   // the player can't pay for it: with "FX_Label"
    };
    Ref<Label> MemListCostCount = at("Label");  // a level, a day or a price
    Ref<Picture> MemListCostIcon = at("Img_Aurel");
    Ref<Picture> MemListItemIcon = at("Icon");
    Ref<Label> MemListItemName = at("Label_Reward");

    void set(int icon, std::string_view name, int fontSize = 18);
    void mark(State state);
};

// "include event_rewards" in a window's Body: `RewardSlots MemSlots{this};`
struct RewardSlots : Pieces<RewardSlot, 6> {
    explicit RewardSlots(const Holder* window) : Pieces(window->at("Body/Reward/Grid/0{}_Reward"), 1) {}
    void onTap(const std::function<void(int slot)>& f);
};
