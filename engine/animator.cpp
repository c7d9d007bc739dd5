#include "animator.h"

#include <cmath>
#include <glm/common.hpp>

#include "assets.h"
#include "clock.h"
#include "log.h"
#include "widgets.h"

namespace {
constexpr float shortestBlend = 0.08f;  // shortest blend into another state, in seconds

glm::vec4 read(Object& object, Clips::Property property) {
    switch (property) {
        case Clips::Property::move: return {object.place(), 0};
        case Clips::Property::turn: return {object.turn().x, object.turn().y, object.turn().z, object.turn().w};
        case Clips::Property::scale: return {object.scale(), 1};
        case Clips::Property::fade: return glm::vec4(object.alpha());
        case Clips::Property::tint: break;
    }
    const auto* widget = object.find<Widget>();
    const auto tint = widget ? widget->tint() : Colour{};
    return glm::vec4(tint.r, tint.g, tint.b, tint.a) / 255.f;
}

void write(Object& object, Clips::Property property, glm::vec4 value) {
    switch (property) {
        case Clips::Property::move: return object.place(vec3(value));
        case Clips::Property::turn: return object.turn(glm::quat(value.w, value.x, value.y, value.z));
        case Clips::Property::scale: return object.scale(vec3(value));
        case Clips::Property::fade: return object.alpha(value.x);
        case Clips::Property::tint: break;
    }
    const auto part = [&](int i) { return std::uint8_t(std::lround(std::clamp(value[i], 0.f, 1.f) * 255)); };
    if (auto* widget = object.find<Widget>()) widget->tint({part(0), part(1), part(2), part(3)});
}

// Combines an object's own value with the contribution of its clip.
glm::vec4 combine(Clips::Property property, glm::vec4 base, glm::vec4 contribution) {
    if (property == Clips::Property::move) return base + contribution;
    if (property != Clips::Property::turn) return base * contribution;
    const auto turned =
        glm::quat(base.w, base.x, base.y, base.z) * glm::angleAxis(glm::radians(contribution.x), vec3(0, 0, 1));
    return {turned.x, turned.y, turned.z, turned.w};
}
}

void Animator::clips(std::shared_ptr<const Clips> clips) {
    clips_ = std::move(clips);
    state_ = requested_ = nullptr;
    poses_.clear();
    if (!clips_) return;
    static float last = 0;
    phase_ = last = std::fmod(last + 0.618f, 1.f);  // the golden ratio keeps successive figures out of step
    for (auto& part : clips_->parts) {
        const auto neutral = Clips::neutral(part.property);
        poses_.push_back({at(part.path), neutral, neutral, neutral, neutral});
    }
    if (!clips_->states.empty()) enter(clips_->states[0], 0);
}
void Animator::clips(const std::string& builtin) {
    builtin_ = builtin;
    clips_ = nullptr;
    if (awake_) awake();
}

void Animator::awake() {
    awake_ = true;
    if (clips_ || builtin_.empty()) return;
    if (auto* bundle = Assets::builtin()) clips(bundle->share<Clips>("clips/" + builtin_));
    if (!clips_) Log::error("there are no clips named \"{}\"", builtin_);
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
    requested_ = nullptr;
    time_ = state.apart ? phase_ * state.secs : 0;
    blendedSecs_ = 0;
    rounds_ = 0;
    justEntered_ = true;
    startShown_ = false;
    blendSecs_ = std::max(blend, shortestBlend);
    for (std::size_t i = 0; i < poses_.size(); ++i) {
        poses_[i].old = poses_[i].now;
        if (clips_->parts[i].property == Clips::Property::turn)
            poses_[i].old = glm::vec4(std::remainder(poses_[i].now.x, 360));
    }
}

void Animator::play(std::string_view name, float blend) {
    if (!clips_) return;
    if (const auto* state = clips_->state(name)) return enter(*state, blend);
    static std::set<std::pair<std::string, std::string>> logged;
    if (logged.emplace(clips_->name, name).second)
        Log::warning("the clips \"{}\" have no state \"{}\"", clips_->name, name);
}

int Animator::number(std::string_view name) const {
    for (auto& [key, value] : numbers_)
        if (key == name) return value;
    return 0;
}

void Animator::set(std::string_view name, int value) {
    const auto found = std::find_if(numbers_.begin(), numbers_.end(), [&](auto& one) { return one.first == name; });
    if (found != numbers_.end())
        found->second = value;
    else
        numbers_.emplace_back(name, value);
    if (!clips_) return;
    for (auto& state : clips_->states)
        for (auto& [key, number] : state.numbers)
            if (key == name && number == value) {
                requested_ = &state == state_ || state_->stays ? nullptr : &state;
                return;
            }
}

// Returns whether a number still has the value that requests the current state.
bool Animator::isStillRequested() const {
    return std::any_of(state_->numbers.begin(), state_->numbers.end(),
                       [&](auto& one) { return number(one.first) == one.second; });
}

bool Animator::allMet(const std::vector<Clips::Number>& conditions) const {
    return std::all_of(conditions.begin(), conditions.end(),
                       [&](auto& one) { return number(one.first) == one.second; });
}

float Animator::progress() const { return state_ ? rounds_ + time_ / state_->secs : 1; }

float Animator::blend() const { return state_ ? std::min(blendedSecs_ / blendSecs_, 1.f) : 1; }

namespace {
const std::string none;
}
const std::string& Animator::clip() const { return state_ ? state_->name : none; }

void Animator::wasHidden() {
    posed_ = false;
    if (clips_ && !clips_->states.empty()) enter(clips_->states[0], 0);
}

void Animator::animate() {
    if (!enabled || !state_) return;
    const float dt = Clock::dt() * speed_;
    const bool ended = !state_->loop && time_ >= state_->secs;
    if (requested_ && (ended || state_->loop))
        enter(*requested_, 0);
    else if (ended && !state_->next.empty())
        enter(*clips_->state(state_->next), 0);
    if (dt > 0) advance(startShown_ ? dt : 0);  // the first frame shows the start of the clip
    startShown_ = startShown_ || dt > 0;
    if (!object().isDestroyed()) pose(dt);
}

void Animator::lateUpdate() {
    if (!posed_ && state_) pose(0);
}

// Advances the clip by this time, and fires the events within it. An event that starts another clip or hides the
// object ends this step.
void Animator::advance(float secs) {
    if (std::exchange(justEntered_, false)) scheduleEvents();
    for (;;) {
        const float end = std::min(time_ + secs, state_->secs);
        while (!scheduled_.empty() && scheduled_.back().first <= end) {
            const auto [when, event] = scheduled_.back();
            scheduled_.pop_back();
            secs -= when - time_;
            time_ = when;
            raise(*event);
            if (justEntered_ || !object().visible()) return;
        }
        secs -= end - time_;
        time_ = end;
        if (!state_->loop || time_ < state_->secs) return;
        const auto& first = clips_->states[0];
        if (!state_->numbers.empty() && !isStillRequested() && state_ != &first)
            return enter(state_->next.empty() ? first : *clips_->state(state_->next), 0);
        ++rounds_;
        time_ = 0;
        scheduleEvents();
        if (secs <= 0) return;
    }
}

void Animator::scheduleEvents() {
    scheduled_.clear();
    for (auto& event : state_->events) {
        if (!allMet(event.conditions)) continue;
        const int times = event.times.empty() ? 1 : std::max(number(event.times), 1);
        for (int i = 0; i < times; ++i) {
            const float when = event.from + (event.to - event.from) * i / std::max(times - 1, 1);
            if (when >= time_) scheduled_.emplace_back(when, &event);
        }
    }
    std::stable_sort(scheduled_.begin(), scheduled_.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::reverse(scheduled_.begin(), scheduled_.end());
}

void Animator::raise(const Clips::Event& event) {
    const bool show = event.operation == "show";
    auto text = event.value.get<std::string>();
    if (!show && event.operation != "hide" && event.operation != "picture") {
        const auto open = text.find('{'), close = text.find('}', open);
        if (close == text.npos) return object().call(event.operation, event.value);
        const int value = number(text.substr(open + 1, close - open - 1));
        if (close - open + 1 == text.size()) return object().call(event.operation, value);
        return object().call(event.operation, text.replace(open, close - open + 1, std::to_string(value)));
    }
    const auto space = event.operation == "picture" ? text.rfind(' ') : text.size();
    auto* child = object().child(std::string_view(text).substr(0, space));
    if (!child) return;  // not every figure that shares these clips has this child
    if (event.operation != "picture")
        child->show(show);
    else if (auto* picture = child->get<Picture>())
        picture->name(text.substr(space + 1));
}

void Animator::pose(float dt) {
    // If the figure hasn't been seen in its last pose, it doesn't blend from it.
    blendedSecs_ = std::exchange(posed_, true) ? blendedSecs_ + dt : blendSecs_;
    const float blended = blend();
    for (std::size_t i = 0; i < poses_.size(); ++i) {
        auto& pose = poses_[i];
        const auto property = clips_->parts[i].property;
        const auto neutral = Clips::neutral(property);
        pose.now = neutral;
        for (auto& track : state_->tracks)
            if (track.part == i && allMet(track.conditions)) pose.now = track.value(time_);
        if (blended < 1) pose.now = glm::mix(pose.old, pose.now, blended);
        auto* object = pose.object.get();
        if (!object || (!pose.active && pose.now == neutral)) continue;
        if (const auto current = read(*object, property); !pose.active || current != pose.applied) pose.base = current;
        pose.active = pose.now != neutral;
        write(*object, property, pose.active ? combine(property, pose.base, pose.now) : pose.base);
        pose.applied = read(*object, property);
    }
}

// Not called by the game

const std::string& Animator::next() const { return requested_ ? requested_->name : state_ ? state_->next : none; }
