#pragma once
#include "engine/object.h"

// The animation that plays when an item has been improved. While it runs, the upgrade windows ignore taps, the back key
// does nothing, and no reconnect is offered.
class GrowthEffect {
public:
    static bool isRunning();

    // The routine must call `end` when it has finished, and so must a window that is hidden or closed before that.
    void play(Object& on, Routine show);
    bool end();  // false: no animation was running

private:
    Running running_;
    bool holds_ = false;
};

// Shows an effect and returns a condition for its end: `co_await playToEnd(*flash);`
until playToEnd(Object& effect);

// Wraps a tap handler so that taps are ignored while the animation runs.
template <class F>
OnClick unlessAnimating(F handler) {
    return [handler] {
        if (GrowthEffect::isRunning()) return Click::Ignored;
        handler();
        return Click::Done;
    };
}
