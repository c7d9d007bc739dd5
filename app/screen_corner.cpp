#include "engine/camera.h"
#include "engine/screen.h"

namespace {
// Keeps its object as far from the nearest corner of the screen as it is in the layout, which is made for a canvas of
// 1280 x 720. Larger screens show more than that.
class ScreenCorner : public Component {
    static constexpr vec2 smallest{640, 360};  // half the size of that canvas

    vec2 layoutPlace{};

    void awake() override {
        layoutPlace = glm::abs(vec2(object().place()));
        moveToCorner();
    }
    void lateUpdate() override { moveToCorner(); }

    void moveToCorner() {
        const auto* camera = Camera::of(object());
        if (!camera) return;
        const vec2 screen = Screen::size(), now = object().place();
        const float half = camera->size / glm::length(vec3(object().world()[1]));
        const vec2 at = layoutPlace + vec2(half * screen.x / screen.y, half) - smallest;
        object().place(std::copysign(at.x, now.x), std::copysign(at.y, now.y));
    }
};

const ComponentClass<ScreenCorner> known{"ScreenCorner"};
}
