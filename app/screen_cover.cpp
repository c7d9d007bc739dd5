#include "engine/camera.h"
#include "engine/screen.h"

namespace {
// Makes its object as large as what its camera shows, whatever the shape of the screen.
class ScreenCover : public Component {
    void awake() override { fill(); }
    void lateUpdate() override { fill(); }

    void fill() {
        const auto* camera = Camera::of(object());
        if (!camera) return;
        const vec2 screen = Screen::size();
        const float height = 2 * camera->size / glm::length(vec3(object().world()[1]));
        size(height * screen.x / screen.y, height);
    }
};

const ComponentClass<ScreenCover> known{"ScreenCover"};
}
