#include "camera.h"
#include "screen.h"
#include "widgets.h"

void Anchor::awake() {
    const auto has = [&](std::string_view side) { return object().name().find(side) != std::string::npos; };
    side_ = {has("Right") - has("Left"), has("Top") - has("Bottom")};
    moveToSide();
}
void Anchor::lateUpdate() { moveToSide(); }

void Anchor::moveToSide() {
    if (side_ == vec2(0)) return object().place(0, 0);
    const auto* camera = Camera::of(*object().parent());
    if (!camera) return;
    const auto screen = Screen::size();
    const auto& world = camera->object().world();
    const vec2 unit(glm::length(vec3(world[0])), glm::length(vec3(world[1])));
    const auto at = side_ * vec2(screen.x / screen.y, 1) * camera->size / glm::max(unit, 1e-9f);
    object().place(at.x, at.y);
}
