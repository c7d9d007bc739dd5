#pragma once
#include "engine/object.h"

// The show that follows when an item has grown. While one runs, the growth screens take no taps, the back key is dead,
// and no reconnect is offered.
class GrowthEffect {
public:
    static bool runs();

    // The routine calls end when it is through; so does a window that goes out of sight before that.
    void play(Object& on, Routine show);
    bool end();  // false: it didn't run

private:
    Running running_;
    bool holds_ = false;
};

// Shows an effect, which may be waited for: `co_await played(*flash);`
until played(Object& effect);

// A handler that takes no notice of taps during the show.
template <class F>
OnClick unlessGrowing(F handler) {
    return [handler] {
        if (GrowthEffect::runs()) return Click::Ignored;
        handler();
        return Click::Done;
    };
}
