#include "battle/hud/floating_label.h"

#include <algorithm>

#include "engine/clock.h"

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
    constexpr float bars = 70, turns = 110;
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
        one.label->place(one.place.x, one.place.y);
    }
}
