#pragma once
#include "object.h"
#include "widgets.h"

// Motion told by code: `tween(obj).move(to, 0.6f).ease(quadOut).after(0.5f).then(f);` A new one of the same kind on the
// same object replaces the old one. It runs on game time unless told real().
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
    Tween& tint(Colour to, float secs);  // of its first widget
    Tween& value(float from, float to, float secs, std::function<void(float)> f);
    Tween& punch(vec3 by, float secs);  // there and back, ever less; ends exactly where it began
    Tween& shake(vec3 by, float secs);  // the same at random

    Tween& ease(Ease ease);
    Tween& after(float secs);
    Tween& real();
    Tween& then(std::function<void()> f);  // once, after the last value; never after a stop or a destroy

    struct Run;
    explicit Tween(Object& object) : object_(object.life()) {}

private:
    Tween& begin(int kind, float secs);
    Life object_;
    std::shared_ptr<Run> run_;
};

inline Tween tween(Object& object) { return Tween(object); }
void stopTweens(Object& object);

// Motion stored in a layout: "move 0,-300..0,0 0.3s", "fade 0..1 0.2s", "scale 0.5..1 0.1s". Runs on real time, forward
// when first shown.
class Motion : public Component {
public:
    enum class Kind { move, fade, scale, turn } kind = Kind::move;
    vec3 from{0}, to{0};
    float secs = 0.3f, delay = 0;
    bool loop = false, started = true;  // started: it begins by itself when shown

    void forward();  // from where it stands
    void back();
    void rewind();  // stands at its start, still
    void onEnd(std::function<void()> f) { ended_ = std::move(f); }
    bool running() const { return way_ != 0; }

protected:
    void wasShown() override;
    void awake() override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<Motion>(*this); }

private:
    friend struct MotionClock;
    void set();
    float at_ = 0, waited_ = 0;  // 0 to 1; seconds of the delay
    int way_ = 0;
    std::function<void()> ended_;
};
