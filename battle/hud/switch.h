#pragma once
#include "battle/effects/effect_manager.h"
#include "engine/widgets.h"

// A button of the HUD that can be on or off. Layouts add it by "include battle_switch".
struct Switch : Piece {
    void set(bool on) {
        if (!glow) glow = spawnEffect("hfx-ui-button-active01", object());
        glow->show(on);
        background->name(on ? "button_gold" : "button_plain");
    }

private:
    Ref<Picture> background = at("img/Background");
    Ref<Object> glow;
};
