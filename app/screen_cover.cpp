#include "engine/camera.h"
#include "engine/screen.h"

namespace {
// Makes its object fill the camera's view on a screen of any shape. It never gets smaller than in its layout.
class ScreenCover : public Component {
    static constexpr float overlap = 2;  // hides the gap at an edge that lies between two pixels

    vec2 layoutSize{};

    void awake() override {
        layoutSize = size();
        fill();
    }
    void lateUpdate() override { fill(); }

    void fill() {
        const auto* camera = Camera::of(object());
        if (!camera) return;
        const vec2 screen = Screen::size();
        const float height = 2 * camera->size / glm::length(vec3(object().world()[1]));
        object().size(glm::max(layoutSize, vec2(height * screen.x / screen.y, height) + overlap));
    }
};

const ComponentClass<ScreenCover> known{"ScreenCover"};
}
