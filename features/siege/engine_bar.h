#pragma once
#include "player/town_unit_manager.h"
#include "ui/cards.h"

// "include engine_bar": one of the player's siege engines, as a row of a list.
struct EngineBar : Row {
    void set(const Common::sTownUnit& unit);

    ItemCard icon = at("Siege_Icon");
    Ref<Label> name = at("UserName_Text"), info = at("Info_Text");
};
