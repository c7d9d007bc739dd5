#include "battle/hud/floating_label.h"

#include <algorithm>

#include "engine/clock.h"

namespace {
constexpr float bars = 90, turns = 110;  // heights of the bars at the top, and of the turn bar at the bottom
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

// At the edge of the screen, the label stays fully visible, below the bars at the top and above the turn bar.
void CBattlePlaneControler::follow(const FieldView& view) {
    const vec2 point = view(MemDummy->worldPlace() - vec3(0, below, 0));
    place = point + offset + vec2(0, lift);
    const vec2 edge = glm::max(view.half - room / 2.f, vec2(0));
    if (std::abs(point.x) < view.half.x) place.x = std::clamp(place.x, -edge.x, edge.x);
    if (std::abs(point.y) < view.half.y) place.y = std::max(place.y, turns - edge.y);
    place.y = std::min(place.y, edge.y - bars);
}

namespace {
// Labels may overlap slightly at their sides. Otherwise, a label that avoids its neighbour would tear its column apart.
constexpr vec2 near{0.8f, 1};

// Returns how far `one` has to move up in order not to cover `other`.
float wayOut(const CBattlePlaneControler& one, const CBattlePlaneControler& other) {
    const vec2 apart = glm::abs(one.place - other.place), needed = (one.room * near + other.room * near) / 2.f;
    const bool covers = other.showing() && apart.x < needed.x && apart.y < needed.y - 0.5f;
    return covers ? other.place.y + needed.y - one.place.y : 0;
}
}

void spread(std::span<CBattlePlaneControler> numbers, const FieldView& view) {
    constexpr float high = 200;  // the height of a column with several blows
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
    for (auto& top : labels) {  // if a column has grown into the bars at the top, it moves down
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
