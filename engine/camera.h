#pragma once
#include "object.h"

// Shows a part of the world on the screen, straight on: what is far is as large as what is near. What hangs below a
// camera is seen by it alone; the rest of the world by the main camera and by each that was told its layers.
class Camera : public Component {
public:
    float size = 1;    // half the height that it shows, in world units
    float across = 0;  // it shows at least so many times that to each side: a narrower screen shows more of the height
    int order = 0;     // higher ones draw over lower ones
    bool on = true;

    void sees(std::vector<std::string> layers);  // none named: all
    bool sees(int layer) const { return layers_ >> layer & 1; }
    bool seesWorld() const;
    vec2 toScreen(vec3 world) const;  // pixels from the top left
    vec3 toWorld(vec2 screen) const;  // on the plane through the camera
    glm::mat4 view() const;           // world to pixels

    static Camera* main();                    // the first one on an object named "Main Camera"
    static Camera* of(const Object& object);  // the one that the object hangs below, else the lowest that sees it

protected:
    std::unique_ptr<Component> clone() const override { return std::make_unique<Camera>(*this); }

private:
    std::uint32_t layers_ = ~0u;
    bool told_ = false;
};
