#pragma once
#include "object.h"
#include "widgets.h"

// Motion told by code: `tween(obj).move(to, 0.6f).ease(quadOut).after(0.5f).then(f);` When it begins, it replaces the
// older ones of its kind on the same object. It runs on game time unless told real(), and waits while the object is
// hidden.
using Ease = float (*)(float);
float linear(float t);
float sineIn(float t);
float quadOut(float t);

class Tween {
public:
    Tween& move(vec3 to, float secs);  // local place
    Tween& scale(vec3 to, float secs);
    Tween& turn(glm::quat to, float secs);
    Tween& fade(float alpha, float secs);
    Tween& tint(Colour to, float secs);                                            // of its first widget
    Tween& value(float from, float to, float secs, std::function<void(float)> f);  // each f is a kind of its own
    Tween& punch(vec3 by, float secs);  // there and back, ever less; ends exactly where it began
    Tween& shake(vec3 by, float secs);  // the same at random

    // Of the motion that was told last
    Tween& ease(Ease ease);
    Tween& after(float secs);
    Tween& real();
    Tween& then(std::function<void()> f);  // once, after the last value; never after a stop or a destroy

    struct Run;
    explicit Tween(Object& object) : object_(&object) {}

private:
    Tween& add(Run run);
    Object* object_;
    std::shared_ptr<Run> run_;
};

inline Tween tween(Object& object) { return Tween(object); }
void stopTweens(Object& object);

// An object's place with a passing offset on top. Whoever else moves the object moves what lies below the offset.
class Offset {
public:
    void put(Object& object, vec3 offset);

private:
    vec3 below_{0}, put_{0};
    bool on_ = false;
};

// Motion stored in a layout: "move 0,-300..0,0 0.3s", "fade 0..1 0.2s", "scale 0.5..1 0.1s", "turn 0..360 2s loop".
// Places count from where the layout puts the object. It runs on real time, forward when first shown.
class Motion : public Component {
public:
    enum class Kind { move, fade, scale, turn } kind = Kind::move;
    vec3 from{0}, to{0};
    float secs = 0.3f, delay = 0;
    bool loop = false, sway = false;  // from the start again; there and back
    bool started = true;              // it begins by itself

    void forward() { run(1); }  // from where it stands
    void back() { run(-1); }
    void rewind();  // stands at its start, still
    void onEnd(std::function<void()> f) { ended_ = std::move(f); }
    bool running() const { return way_ != 0; }

protected:
    void awake() override;
    void animate() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<Motion>(*this); }

private:
    void run(int way);
    void set();
    float at_ = 0, waited_ = 0;  // 0 to 1; seconds of the delay
    int way_ = 0;
    Offset offset_;
    std::function<void()> ended_;
};
