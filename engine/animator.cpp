#include "animator.h"

#include <cmath>
#include <glm/common.hpp>

#include "assets.h"
#include "clock.h"
#include "log.h"
#include "widgets.h"

namespace {
constexpr float flow = 0.08f;  // shortest blend into another state, in seconds

glm::vec4 read(Object& object, Clips::What what) {
    switch (what) {
        case Clips::What::move: return {object.place(), 0};
        case Clips::What::turn: return {object.turn().x, object.turn().y, object.turn().z, object.turn().w};
        case Clips::What::scale: return {object.scale(), 1};
        case Clips::What::fade: return glm::vec4(object.alpha());
        case Clips::What::tint: break;
    }
    const auto* widget = object.find<Widget>();
    const auto tint = widget ? widget->tint() : Colour{};
    return glm::vec4(tint.r, tint.g, tint.b, tint.a) / 255.f;
}

void write(Object& object, Clips::What what, glm::vec4 value) {
    switch (what) {
        case Clips::What::move: return object.place(vec3(value));
        case Clips::What::turn: return object.turn(glm::quat(value.w, value.x, value.y, value.z));
        case Clips::What::scale: return object.scale(vec3(value));
        case Clips::What::fade: return object.alpha(value.x);
        case Clips::What::tint: break;
    }
    const auto part = [&](int i) { return std::uint8_t(std::lround(std::clamp(value[i], 0.f, 1.f) * 255)); };
    if (auto* widget = object.find<Widget>()) widget->tint({part(0), part(1), part(2), part(3)});
}

// Combines an object's own value with the contribution of its clip.
glm::vec4 with(Clips::What what, glm::vec4 below, glm::vec4 share) {
    if (what == Clips::What::move) return below + share;
    if (what != Clips::What::turn) return below * share;
    const auto turned =
        glm::quat(below.w, below.x, below.y, below.z) * glm::angleAxis(glm::radians(share.x), vec3(0, 0, 1));
    return {turned.x, turned.y, turned.z, turned.w};
}
}

void Animator::clips(std::shared_ptr<const Clips> clips) {
    clips_ = std::move(clips);
    state_ = asked_ = nullptr;
    poses_.clear();
    if (!clips_) return;
    static float last = 0;
    phase_ = last = std::fmod(last + 0.618f, 1.f);  // the golden ratio keeps successive figures out of step
    for (auto& part : clips_->parts) {
        const auto neutral = Clips::neutral(part.what);
        poses_.push_back({at(part.path), neutral, neutral, neutral, neutral});
    }
    if (!clips_->states.empty()) enter(clips_->states[0], 0);
}
void Animator::clips(const Clips* clips) { this->clips(std::shared_ptr<const Clips>(std::shared_ptr<void>(), clips)); }
void Animator::clips(const std::string& builtin) {
    builtin_ = builtin;
    clips_ = nullptr;
    if (awake_) awake();
}

void Animator::awake() {
    awake_ = true;
    if (clips_ || builtin_.empty()) return;
    if (auto* bundle = Assets::builtin()) clips(bundle->share<Clips>("clips/" + builtin_));
    if (!clips_) Log::error("there are no clips {}", builtin_);
}

std::unique_ptr<Component> Animator::clone() const {
    auto copy = std::make_unique<Animator>();
    copy->builtin_ = builtin_;
    copy->enabled = enabled;
    copy->speed_ = speed_;
    copy->numbers_ = numbers_;
    if (clips_) copy->clips(clips_);
    return copy;
}

void Animator::enter(const Clips::State& state, float blend) {
    state_ = &state;
    asked_ = nullptr;
    at_ = state.apart ? phase_ * state.secs : 0;
    blended_ = 0;
    rounds_ = 0;
    fresh_ = true;
    begun_ = false;
    blend_ = std::max(blend, flow);
    for (std::size_t i = 0; i < poses_.size(); ++i) {
        poses_[i].old = poses_[i].now;
        if (clips_->parts[i].what == Clips::What::turn) poses_[i].old = glm::vec4(std::remainder(poses_[i].now.x, 360));
    }
}

void Animator::play(std::string_view name, float blend) {
    if (!clips_) return;
    if (const auto* state = clips_->state(name)) return enter(*state, blend);
    static std::set<std::pair<std::string, std::string>> told;
    if (told.emplace(clips_->name, name).second) Log::warning("clips {} have no state {}", clips_->name, name);
}

int Animator::number(std::string_view name) const {
    for (auto& [known, value] : numbers_)
        if (known == name) return value;
    return 0;
}

void Animator::set(std::string_view name, int value) {
    const auto known = std::find_if(numbers_.begin(), numbers_.end(), [&](auto& one) { return one.first == name; });
    if (known != numbers_.end())
        known->second = value;
    else
        numbers_.emplace_back(name, value);
    if (!clips_) return;
    for (auto& state : clips_->states)
        for (auto& [asks, number] : state.numbers)
            if (asks == name && number == value) {
                asked_ = &state == state_ || state_->stays ? nullptr : &state;
                return;
            }
}

// Returns whether one of its numbers still requests the current state.
bool Animator::stands() const {
    return std::any_of(state_->numbers.begin(), state_->numbers.end(),
                       [&](auto& one) { return number(one.first) == one.second; });
}

bool Animator::holds(const std::vector<Clips::Number>& all) const {
    return std::all_of(all.begin(), all.end(), [&](auto& one) { return number(one.first) == one.second; });
}

float Animator::progress() const { return state_ ? rounds_ + at_ / state_->secs : 1; }

float Animator::blend() const { return state_ ? std::min(blended_ / blend_, 1.f) : 1; }

namespace {
const std::string none;
}
const std::string& Animator::clip() const { return state_ ? state_->name : none; }
const std::string& Animator::next() const { return asked_ ? asked_->name : state_ ? state_->next : none; }

void Animator::wasHidden() {
    seen_ = false;
    if (clips_ && !clips_->states.empty()) enter(clips_->states[0], 0);
}

void Animator::animate() {
    if (!enabled || !state_) return;
    const float dt = Clock::dt() * speed_;
    const bool over = !state_->loop && at_ >= state_->secs;
    if (asked_ && (over || state_->loop))
        enter(*asked_, 0);
    else if (over && !state_->next.empty())
        enter(*clips_->state(state_->next), 0);
    if (dt > 0) advance(begun_ ? dt : 0);  // the first frame shows the start of the clip
    begun_ = begun_ || dt > 0;
    if (!object().gone()) pose(dt);
}

void Animator::lateUpdate() {
    if (!seen_ && state_) pose(0);
}

// Fires the events on the way. An event that starts another clip or hides the object ends this step.
void Animator::advance(float secs) {
    if (std::exchange(fresh_, false)) plan();
    for (;;) {
        const float end = std::min(at_ + secs, state_->secs);
        while (!due_.empty() && due_.back().first <= end) {
            const auto [when, event] = due_.back();
            due_.pop_back();
            secs -= when - at_;
            at_ = when;
            raise(*event);
            if (fresh_ || !object().visible()) return;
        }
        secs -= end - at_;
        at_ = end;
        if (!state_->loop || at_ < state_->secs) return;
        const auto& first = clips_->states[0];
        if (!state_->numbers.empty() && !stands() && state_ != &first)
            return enter(state_->next.empty() ? first : *clips_->state(state_->next), 0);
        ++rounds_;
        at_ = 0;
        plan();
        if (secs <= 0) return;
    }
}

void Animator::plan() {
    due_.clear();
    for (auto& event : state_->events) {
        if (!holds(event.only)) continue;
        const int times = event.times.empty() ? 1 : std::max(number(event.times), 1);
        for (int i = 0; i < times; ++i) {
            const float when = event.from + (event.to - event.from) * i / std::max(times - 1, 1);
            if (when >= at_) due_.emplace_back(when, &event);
        }
    }
    std::stable_sort(due_.begin(), due_.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::reverse(due_.begin(), due_.end());
}

void Animator::raise(const Clips::Event& event) {
    const bool show = event.operation == "show";
    auto words = event.value.get<std::string>();
    if (!show && event.operation != "hide" && event.operation != "picture") {
        const auto open = words.find('{'), close = words.find('}', open);
        if (close == words.npos) return object().call(event.operation, event.value);
        const int told = number(words.substr(open + 1, close - open - 1));
        if (close - open + 1 == words.size()) return object().call(event.operation, told);
        return object().call(event.operation, words.replace(open, close - open + 1, std::to_string(told)));
    }
    const auto space = event.operation == "picture" ? words.rfind(' ') : words.size();
    auto* child = object().child(std::string_view(words).substr(0, space));
    if (!child) return;  // not every figure that shares these clips has this child
    if (event.operation != "picture")
        child->show(show);
    else if (auto* picture = child->get<Picture>())
        picture->name(words.substr(space + 1));
}

void Animator::pose(float dt) {
    blended_ = std::exchange(seen_, true) ? blended_ + dt : blend_;  // an unseen figure has nothing to blend from
    const float share = blend();
    for (std::size_t i = 0; i < poses_.size(); ++i) {
        auto& pose = poses_[i];
        const auto what = clips_->parts[i].what;
        const auto neutral = Clips::neutral(what);
        pose.now = neutral;
        for (auto& track : state_->tracks)
            if (track.part == i && holds(track.only)) pose.now = track.value(at_);
        if (share < 1) pose.now = glm::mix(pose.old, pose.now, share);
        auto* object = pose.object.get();
        if (!object || (!pose.on && pose.now == neutral)) continue;
        if (const auto is = read(*object, what); !pose.on || is != pose.put) pose.below = is;
        pose.on = pose.now != neutral;
        write(*object, what, pose.on ? with(what, pose.below, pose.now) : pose.below);
        pose.put = read(*object, what);
    }
}
