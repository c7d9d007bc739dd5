#include "camera.h"
#include "screen.h"
#include "widgets.h"

void Anchor::awake() { settle(); }
void Anchor::lateUpdate() { settle(); }

void Anchor::settle() {
    const auto* camera = Camera::of(object());
    if (!camera) return;
    const auto screen = Screen::size();
    const std::string_view name = object().name();
    const auto has = [&](std::string_view side) { return name.find(side) != name.npos; };
    const vec2 side(has("Right") - has("Left"), has("Top") - has("Bottom"));
    const auto& world = camera->object().world();
    const vec2 unit(glm::length(vec3(world[0])), glm::length(vec3(world[1])));
    const auto at = side * vec2(screen.x / screen.y, 1) * camera->size / glm::max(unit, 1e-9f);
    object().place(at.x, at.y);
}
