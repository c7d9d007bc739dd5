#include "tween.h"

#include <glm/gtc/constants.hpp>

#include "clock.h"
#include "random.h"
#include "world.h"

float linear(float t) { return t; }
float sineIn(float t) { return 1 - std::cos(t * glm::half_pi<float>()); }
float quadOut(float t) { return t * (2 - t); }

void Offset::put(Object& object, vec3 offset) {
    if (!active_ || object.place() != applied_) base_ = object.place();
    active_ = offset != vec3(0);
    object.place(applied_ = base_ + offset);
}

struct Tween::Run {
    using Step = std::function<void(Object&, float)>;
    std::string kind;
    float secs;
    std::function<Step(Object&)> begin;  // reads the object's values when the animation begins
    bool isJolt = false;                 // leaves no trace, even if it is stopped

    Step step{};
    ObjectHandle object{};
    Ease ease = linear;
    float wait = 0, elapsed = 0;
    bool real = false, ended = false;
    std::function<void()> then{};

    void stop() {
        if (auto* of = object.get(); of && isJolt && step) step(*of, 1);
        ended = true;
    }
};

namespace {
std::vector<std::shared_ptr<Tween::Run>> runs;  // oldest first

float dt(const Tween::Run& run) { return run.real ? Clock::realDt() : Clock::dt(); }

// Starts the animations from index `first` on whose delay is over. Each one stops older ones of its kind. `justAdded`:
// they were added in this frame, so that none of its time counts for them.
void begin(std::size_t first, bool justAdded = false) {
    for (std::size_t i = first; i < runs.size(); ++i) {
        const auto run = runs[i];
        auto* object = run->object.get();
        if (!object) run->ended = true;
        if (run->ended || run->step || !object->visible()) continue;
        const float passed = justAdded ? 0 : dt(*run);
        run->wait -= passed;
        if (run->wait > 0) continue;
        for (std::size_t k = 0; k < i; ++k)
            if (runs[k]->kind == run->kind && runs[k]->object == run->object && !runs[k]->ended) runs[k]->stop();
        run->elapsed = -run->wait - passed;  // advance() adds the time of this frame
        run->step = run->begin(*object);
    }
}

void advance(const std::shared_ptr<Tween::Run> run) {
    auto* object = run->object.get();
    if (run->ended || !run->step || !object || !object->visible()) return;
    run->elapsed += dt(*run);
    const bool last = run->elapsed >= run->secs;
    run->step(*object, last ? 1 : run->ease(std::max(run->elapsed, 0.f) / run->secs));
    if (!last || run->ended || object->isDestroyed()) return;
    run->ended = true;
    const auto firstNew = runs.size();
    if (run->then) run->then();
    begin(firstNew, true);
}

void step() {
    const auto count = runs.size();
    begin(0);
    for (bool isJolt : {false, true})  // a shake is added on top of a move
        for (std::size_t i = 0; i < count; ++i)
            if (runs[i]->isJolt == isJolt) advance(runs[i]);
    const auto firstEnded = std::stable_partition(runs.begin(), runs.end(), [](auto& run) { return !run->ended; });
    // These are freed last, since the destructor of something that they hold may start other animations.
    const std::vector<std::shared_ptr<Tween::Run>> done(firstEnded, runs.end());
    runs.erase(firstEnded, runs.end());
}
const bool known = [] {
    World::everyFrame(World::Phase::motion, step);
    return true;
}();

template <class Get, class Set, class T>
auto towards(Get get, Set set, T to) {
    return [=](Object& object) -> Tween::Run::Step {
        return [=, from = get(object)](Object& object, float t) { set(object, t == 1 ? to : glm::mix(from, to, t)); };
    };
}
}

Tween& Tween::add(Run run) {
    run_ = std::make_shared<Run>(std::move(run));
    run_->object = object_->handle();
    if (object_->parent()) runs.push_back(run_);  // the dummy that replaces a missing object has no parent
    return *this;
}

Tween& Tween::move(vec3 to, float secs) {
    return add({"move", secs,
                towards([](Object& o) { return o.place(); }, [](Object& o, vec3 place) { o.place(place); }, to)});
}
Tween& Tween::scale(vec3 to, float secs) {
    return add({"scale", secs,
                towards([](Object& o) { return o.scale(); }, [](Object& o, vec3 scale) { o.scale(scale); }, to)});
}
Tween& Tween::fade(float alpha, float secs) {
    return add({"fade", secs,
                towards([](Object& o) { return o.alpha(); }, [](Object& o, float alpha) { o.alpha(alpha); }, alpha)});
}
Tween& Tween::value(float from, float to, float secs, std::function<void(float)> f) {
    return add({f.target_type().name(), secs, [=, f = std::move(f)](Object&) -> Run::Step {
                    return [=](Object&, float t) { f(t == 1 ? to : glm::mix(from, to, t)); };
                }});
}
Tween& Tween::punch(vec3 by, float secs) {
    return add({"jolt", secs,
                [by](Object&) -> Run::Step {
                    return [by, offset = Offset()](Object& object, float t) mutable {
                        const float swing = std::exp2(-10 * t) * std::sin(t * glm::two_pi<float>() / 0.3f);
                        offset.put(object, t == 1 ? vec3(0) : by * swing);
                    };
                },
                true});
}
Tween& Tween::shake(vec3 by, float secs) {
    return add({"jolt", secs,
                [by](Object&) -> Run::Step {
                    return [by, offset = Offset()](Object& object, float t) mutable {
                        const auto random = [] { return Random::real(-1, 1); };
                        offset.put(object, t == 1 ? vec3(0) : by * vec3(random(), random(), random()) * (1 - t));
                    };
                },
                true});
}

Tween& Tween::ease(Ease ease) {
    run_->ease = ease;
    return *this;
}
Tween& Tween::after(float secs) {
    run_->wait = secs;
    return *this;
}
Tween& Tween::real() {
    run_->real = true;
    return *this;
}
Tween& Tween::then(std::function<void()> f) {
    run_->then = std::move(f);
    return *this;
}

void stopTweens(Object& object) {
    for (std::size_t i = 0; i < runs.size(); ++i)
        if (runs[i]->object == object.handle() && !runs[i]->ended) runs[i]->stop();
}

void Motion::awake() {
    if (started) forward();
    apply();
}

void Motion::run(int direction) {
    direction_ = direction;
    waited_ = 0;
}

void Motion::rewind() {
    direction_ = 0;
    progress_ = 0;
    apply();
}

void Motion::animate() {
    if (!direction_) return;
    const float before = waited_;
    waited_ = std::min(waited_ + Clock::realDt(), delay);
    const float dt = Clock::realDt() - (waited_ - before);
    if (waited_ < delay) return;
    progress_ += secs > 0 ? direction_ * dt / secs : direction_;
    const bool end = direction_ > 0 ? progress_ >= 1 : progress_ <= 0;
    if (end) progress_ = loop ? progress_ - std::floor(progress_) : std::clamp(progress_, 0.f, 1.f);
    apply();
    if (end && sway) direction_ = -direction_;
    if (!end || loop || sway) return;
    direction_ = 0;
    if (const auto ended = onEnd_) ended();
}

void Motion::apply() {
    const float eased = sway ? 0.5f - 0.5f * std::cos(glm::pi<float>() * progress_) : progress_;
    const auto now = progress_ == 1 ? to : glm::mix(from, to, eased);
    switch (kind) {
        case Kind::move: return offset_.put(object(), now);
        case Kind::fade: return object().alpha(now.x);
        case Kind::scale: return object().scale(now);
        case Kind::turn: return object().turn(now.x);
    }
}
