#include "ui/window_manager.h"

namespace {
// The way to the developers' window. It makes room for whatever is open.
class CheatButton : public Component {
    void update() override {
        const bool free = windows().MemOpenList.empty();
        alpha(free ? 0.8f : 0);
        touchable(free);
    }
};
const ComponentClass<CheatButton> known{"CheatButton"};
}
