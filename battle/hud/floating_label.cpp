#include "battle/hud/floating_label.h"

#include <algorithm>

#include "engine/clock.h"

namespace {
constexpr float topBarHeight = 90, turnBarHeight = 140;  // with the icons above it
}

bool CBattlePlaneControler::Update() {
    constexpr float riseSeconds = 0.75f;
    const float from = std::clamp(age, 0.f, riseSeconds);
    age += Clock::dt();
    lift += rise * (std::clamp(age, 0.f, riseSeconds) - from) / riseSeconds;
    if (age >= lifetime || !label || !MemDummy) {
        label->destroy();
        return false;
    }
    label->show(isShown());
    if (lifetime - age < fadeTime) label->alpha((lifetime - age) / fadeTime);
    return true;
}

// At the edge of the screen, the label stays fully visible, below the bars at the top and above the turn bar.
void CBattlePlaneControler::follow(const FieldView& view) {
    const vec2 point = view(MemDummy->worldPlace() - vec3(0, below, 0));
    place = point + offset + vec2(0, lift);
    const vec2 edge = glm::max(view.half - size / 2.f, vec2(0));
    if (std::abs(point.x) < view.half.x) place.x = std::clamp(place.x, -edge.x, edge.x);
    if (std::abs(point.y) < view.half.y) place.y = std::max(place.y, turnBarHeight - edge.y);
    place.y = std::min(place.y, edge.y - topBarHeight);
}

namespace {
// Labels may overlap slightly at their sides. Otherwise, a label that avoids its neighbour would tear its column apart.
constexpr vec2 occupiedShare{0.8f, 1};

// Returns how far `one` has to move up in order not to cover `other`.
float distanceToClear(const CBattlePlaneControler& one, const CBattlePlaneControler& other) {
    const vec2 distance = glm::abs(one.place - other.place),
               needed = (one.size * occupiedShare + other.size * occupiedShare) / 2.f;
    const bool covers = other.isShown() && distance.x < needed.x && distance.y < needed.y - 0.5f;
    return covers ? other.place.y + needed.y - one.place.y : 0;
}
}

void separateColumns(std::span<CBattlePlaneControler> numbers, const FieldView& view) {
    constexpr float columnHeight = 200;  // with several blows
    const auto shift = [&](const Object& point, float by) {
        for (auto& number : numbers)
            if (number.MemDummy.get() == &point) number.offset.x += by;
    };
    for (auto& left : numbers)
        for (auto& right : numbers) {
            const vec2 distance = view(right.MemDummy->worldPlace()) - view(left.MemDummy->worldPlace());
            const float overlap = (left.size.x + right.size.x) / 2 - (distance.x + right.offset.x - left.offset.x);
            if (distance.x <= 0 || std::abs(distance.y) > columnHeight || overlap <= 0) continue;
            shift(*left.MemDummy, -overlap / 2);
            shift(*right.MemDummy, overlap / 2);
        }
}

void arrange(std::span<CBattlePlaneControler> labels, const FieldView& view) {
    for (std::size_t i = 0; i < labels.size(); ++i) {
        auto& one = labels[i];
        if (!one.isShown()) continue;
        one.follow(view);
        for (std::size_t other = 0; other < i;) {
            const float up = distanceToClear(one, labels[other]);
            one.place.y += up;
            one.lift += up;
            other = up > 0 ? 0 : other + 1;
        }
    }
    for (auto& top : labels) {  // if a column has grown into the bars at the top, it moves down
        const float over = top.place.y + top.size.y / 2 - (view.half.y - topBarHeight);
        if (!top.isShown() || over <= 0) continue;
        for (auto& one : labels) {
            if (one.MemDummy.get() != top.MemDummy.get()) continue;
            one.place.y -= over;
            one.lift -= over;
        }
    }
    for (auto& one : labels)
        if (one.isShown()) one.label->place(one.place.x, one.place.y);
}
