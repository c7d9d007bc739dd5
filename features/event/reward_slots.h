#pragma once
#include "engine/widgets.h"

// One of an event's rewards: what it asks for, what it is, and how far the player is with it.
struct RewardSlot : Piece {
    enum class State {
        ahead,    // no mark
        ready,    // it glows, with a button
        taken,    // covered and ticked, with the second words
        covered,  // and nothing else
        lacking   // the second words alone
    };
    Ref<Label> MemListCostCount = at("Label");  // a level, a day or a price
    Ref<Picture> MemListCostIcon = at("Img_Aurel");
    Ref<Picture> MemListItemIcon = at("Icon");
    Ref<Label> MemListItemName = at("Label_Reward");

    void set(int icon, std::string_view name, int letters = 18);
    void mark(State state);
};

// "include six_slots" in a window's Body: `RewardSlots MemSlots{this};`
struct RewardSlots : Pieces<RewardSlot, 6> {
    explicit RewardSlots(const Holder* window) : Pieces(window->at("Body/Reward/Grid/0{}_Reward"), 1) {}
    void onTap(const std::function<void(int slot)>& f);
};
