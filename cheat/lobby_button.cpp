#include "ui/window_manager.h"

namespace {
// The lobby's button for the developers' window. Invisible while any window is open. CFrameLobby handles its taps.
class CheatButton : public Component {
    void update() override {
        const bool free = windows().MemOpenList.empty();
        alpha(free ? 0.8f : 0);
        touchable(free);
        // Its parent is in the middle of the screen, but the button belongs in the bottom left corner.
        if (const auto* corner = object().parent()->parent()->child("Anchor-BottomLeft"))
            object().place(corner->place() + vec3(27, 27, 0));
    }
};
const ComponentClass<CheatButton> known{"CheatButton"};
}
