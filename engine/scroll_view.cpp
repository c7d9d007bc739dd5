#include <algorithm>
#include <cmath>

#include "clock.h"
#include "touch.h"
#include "widgets.h"

Object& ScrollView::content() const {
    for (auto& child : object().children())
        if (!child->isDestroyed()) return *child;
    return object().create("Content");
}

void ScrollView::awake() {
    if (!object().get<Panel>()) object().add<Panel>().clip(true);
    object().onDrag([this](vec2 by) {
        if (!canScroll()) return;
        target_.reset();
        const float along = down ? by.y : -by.x, past = offset_ - std::clamp(offset_, 0.f, maxOffset());
        const float step = along * past > 0 ? along / 3 : along;  // beyond its ends, it moves less than the finger
        speed_ = Clock::realDt() > 0 ? std::lerp(speed_, step / Clock::realDt(), 0.5f) : 0;
        move(offset_ + step);
    });
    object().onPress([this](bool on) { held_ = on; });
    object().touch()->wheel = [this](float by) {
        if (canScroll()) springTo(target_.value_or(offset_) - by * 90);
    };
}

bool ScrollView::stop() {
    const bool fast = std::abs(speed_) > 100;
    target_.reset();
    speed_ = 0;
    return fast;
}

float ScrollView::maxOffset() const { return std::max(0.f, extent_ - (down ? size().y : size().x)); }

void ScrollView::move(float to) {
    if (to == offset_) return;
    auto& inside = content();
    const float by = to - offset_;
    offset_ = to;
    inside.place(inside.place() + (down ? vec3(0, by, 0) : vec3(-by, 0, 0)));
    if (onMove_) onMove_();
}

void ScrollView::offset(float offset) {
    stop();
    move(std::clamp(offset, 0.f, maxOffset()));
}

void ScrollView::intoView(float from, float to) {
    const float view = down ? size().y : size().x;
    offset(std::clamp(offset_, std::min(to - view, from), from));
}

void ScrollView::springTo(float offset) {
    target_ = std::clamp(offset, 0.f, maxOffset());
    speed_ = 0;
}

float ScrollView::centredOffset(int line) const {
    const float view = down ? size().y : size().x, each = down ? cell.y : cell.x;
    return std::clamp((static_cast<float>(line) + 0.5f) * each - view / 2, 0.f, maxOffset());
}

void ScrollView::centreLine(int line) {
    snapsToLines_ = true;
    offset(centredOffset(line));
}

int ScrollView::centreLine() const {
    const float view = down ? size().y : size().x, each = down ? cell.y : cell.x;
    return each > 0 ? static_cast<int>((offset_ + view / 2) / each) : 0;
}

void ScrollView::update() {
    const float dt = Clock::realDt();
    if (held_) {  // a finger that holds still takes the momentum away
        speed_ *= std::exp(-12 * dt);
        return;
    }
    if (target_) {
        const float left = *target_ - offset_;
        if (std::abs(left) > 0.5f) return move(offset_ + left * std::min(1.f, dt * 14));
        move(*target_);
        target_.reset();
        return;
    }
    if (snapsToLines_ && std::abs(speed_) < 250 && std::abs(centredOffset(centreLine()) - offset_) > 0.5f)
        return springTo(centredOffset(centreLine()));
    if (speed_ == 0 && offset_ == std::clamp(offset_, 0.f, maxOffset())) return;
    move(offset_ + speed_ * dt);
    speed_ *= std::exp(-4 * dt);
    if (std::abs(speed_) < 10) speed_ = 0;
    if (const float inside = std::clamp(offset_, 0.f, maxOffset()); inside != offset_) {
        speed_ = 0;
        move(std::abs(inside - offset_) < 0.5f ? inside : std::lerp(offset_, inside, std::min(1.f, dt * 14)));
    }
}
