#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/screen.h"
#include "engine/tween.h"
#include "engine/widgets.h"

namespace {
// Makes its object as large as what its camera shows, whatever the shape of the screen. A shade that follows another
// is dark at once: the screen doesn't light up between them.
class ScreenCover : public Component {
    inline static double shadeWent = -1;

    void awake() override { fill(); }
    void wasHidden() override {
        if (isShade() && object().alpha() == 1) shadeWent = Clock::realNow();
    }
    void lateUpdate() override {
        fill();
        if (shadeWent != Clock::realNow() || !isShade()) return;
        if (auto* fade = object().get<Motion>()) fade->hurry();
    }

    bool isShade() const {
        const auto* picture = object().get<Picture>();
        return picture && picture->name() == "shade";
    }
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
