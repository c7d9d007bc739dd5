#include "ui/window_manager.h"

namespace {
// The way to the developers' window. It makes room for whatever is open.
class CheatButton : public Component {
    void update() override {
        const bool free = windows().MemOpenList.empty();
        alpha(free ? 0.8f : 0);
        touchable(free);
        // Its given path hangs it from the middle of the screen, but it belongs in the corner.
        if (const auto* corner = object().parent()->parent()->child("Anchor-BottomLeft"))
            object().place(corner->place() + vec3(27, 27, 0));
    }
};
const ComponentClass<CheatButton> known{"CheatButton"};
}
