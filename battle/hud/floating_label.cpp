#include "battle/hud/floating_label.h"

#include <algorithm>

#include "engine/clock.h"

namespace {
constexpr float bars = 90, turns = 110;  // what stands at the upper and at the lower edge
}

bool CBattlePlaneControler::Update() {
    constexpr float riseSeconds = 0.75f;
    const float from = std::clamp(age, 0.f, riseSeconds);
    age += Clock::dt();
    lift += rise * (std::clamp(age, 0.f, riseSeconds) - from) / riseSeconds;
    if (age >= life || !label || !MemDummy) {
        label->destroy();
        return false;
    }
    label->show(showing());
    if (life - age < fades) label->alpha((life - age) / fades);
    return true;
}

// Over a fighter at the screen's edge it stays whole, and clear of the bars above and of the turns below.
void CBattlePlaneControler::follow(const FieldView& view) {
    const vec2 point = view(MemDummy->worldPlace() - vec3(0, below, 0));
    place = point + offset + vec2(0, lift);
    const vec2 edge = glm::max(view.half - room / 2.f, vec2(0));
    if (std::abs(point.x) < view.half.x) place.x = std::clamp(place.x, -edge.x, edge.x);
    if (std::abs(point.y) < view.half.y) place.y = std::max(place.y, turns - edge.y);
    place.y = std::min(place.y, edge.y - bars);
}

namespace {
// Neighbours may touch at their sides: a column that makes way for another tears apart.
constexpr vec2 near{0.8f, 1};

// How far the one has to move up to be clear of the other; 0 when it is.
float wayOut(const CBattlePlaneControler& one, const CBattlePlaneControler& other) {
    const vec2 apart = glm::abs(one.place - other.place), needed = (one.room * near + other.room * near) / 2.f;
    const bool covers = other.showing() && apart.x < needed.x && apart.y < needed.y - 0.5f;
    return covers ? other.place.y + needed.y - one.place.y : 0;
}
}

void spread(std::span<CBattlePlaneControler> numbers, const FieldView& view) {
    constexpr float high = 200;  // a column of some blows
    const auto push = [&](const Object& point, float by) {
        for (auto& number : numbers)
            if (number.MemDummy.get() == &point) number.offset.x += by;
    };
    for (auto& left : numbers)
        for (auto& right : numbers) {
            const vec2 apart = view(right.MemDummy->worldPlace()) - view(left.MemDummy->worldPlace());
            const float lacks = (left.room.x + right.room.x) / 2 - (apart.x + right.offset.x - left.offset.x);
            if (apart.x <= 0 || std::abs(apart.y) > high || lacks <= 0) continue;
            push(*left.MemDummy, -lacks / 2);
            push(*right.MemDummy, lacks / 2);
        }
}

void arrange(std::span<CBattlePlaneControler> labels, const FieldView& view) {
    for (std::size_t i = 0; i < labels.size(); ++i) {
        auto& one = labels[i];
        if (!one.showing()) continue;
        one.follow(view);
        for (std::size_t other = 0; other < i;) {
            const float up = wayOut(one, labels[other]);
            one.place.y += up;
            one.lift += up;
            other = up > 0 ? 0 : other + 1;
        }
    }
    for (auto& top : labels) {  // a column that has grown into the bars goes down
        const float over = top.place.y + top.room.y / 2 - (view.half.y - bars);
        if (!top.showing() || over <= 0) continue;
        for (auto& one : labels) {
            if (one.MemDummy.get() != top.MemDummy.get()) continue;
            one.place.y -= over;
            one.lift -= over;
        }
    }
    for (auto& one : labels)
        if (one.showing()) one.label->place(one.place.x, one.place.y);
}
