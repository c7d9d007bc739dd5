#include "engine/camera.h"
#include "engine/screen.h"

namespace {
// Makes its object as large as what its camera shows, whatever the shape of the screen, and never smaller than its
// layout says.
class ScreenCover : public Component {
    static constexpr float overlap = 2;  // where an edge falls between two pixels, what lies below would show

    vec2 least{};

    void awake() override {
        least = size();
        fill();
    }
    void lateUpdate() override { fill(); }

    void fill() {
        const auto* camera = Camera::of(object());
        if (!camera) return;
        const vec2 screen = Screen::size();
        const float height = 2 * camera->size / glm::length(vec3(object().world()[1]));
        object().size(glm::max(least, vec2(height * screen.x / screen.y, height) + overlap));
    }
};

const ComponentClass<ScreenCover> known{"ScreenCover"};
}
