#pragma once
#include "object.h"
#include "widgets.h"

// Animations that are started by code: `tween(obj).move(to, 0.6f).ease(quadOut).after(0.5f).then(f);` When one begins,
// it replaces older ones of the same kind on the same object. It runs on game time unless real() is called, and pauses
// while the object is hidden.
using Ease = float (*)(float);
float linear(float t);
float sineIn(float t);
float quadOut(float t);

class Tween {
public:
    Tween& move(vec3 to, float secs);  // to a place relative to the parent
    Tween& scale(vec3 to, float secs);
    Tween& fade(float alpha, float secs);
    Tween& value(float from, float to, float secs, std::function<void(float)> f);  // each lambda counts as its own kind
    Tween& punch(vec3 by, float secs);  // back and forth, ever less; ends exactly where it began
    Tween& shake(vec3 by, float secs);  // the same in random directions

    // Options of the animation that was added last
    Tween& ease(Ease ease);
    Tween& after(float secs);
    Tween& real();
    Tween& then(std::function<void()> f);  // called once at the end, but not after a stop or a destroy

    struct Run;
    explicit Tween(Object& object) : object_(&object) {}

private:
    Tween& add(Run run);
    Object* object_;
    std::shared_ptr<Run> run_;
};

inline Tween tween(Object& object) { return Tween(object); }
void stopTweens(Object& object);

// Adds a temporary offset to an object's place. If other code moves the object, the offset applies to the new place.
class Offset {
public:
    void put(Object& object, vec3 offset);

private:
    vec3 base_{0}, applied_{0};
    bool active_ = false;
};

// An animation that is defined in a layout: "move 0,-300..0,0 0.3s", "fade 0..1 0.2s" and others (see layout.h).
// Movements are relative to the object's place in the layout. It runs on real time, and starts when it is first shown.
class Motion : public Component {
public:
    enum class Kind { move, fade, scale, turn } kind = Kind::move;
    vec3 from{0}, to{0};
    float secs = 0.3f, delay = 0;
    bool loop = false, sway = false;  // repeats from the start; runs back and forth
    bool started = true;              // false: waits for forward()

    void forward() { run(1); }  // from the current position
    void back() { run(-1); }
    void rewind();  // stops at the start
    void onEnd(std::function<void()> f) { onEnd_ = std::move(f); }
    bool running() const { return direction_ != 0; }

protected:
    void awake() override;
    void animate() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<Motion>(*this); }

private:
    void run(int way);
    void apply();
    float progress_ = 0, waited_ = 0;  // progress from 0 to 1; seconds of the delay that have passed
    int direction_ = 0;
    Offset offset_;
    std::function<void()> onEnd_;
};
