#pragma once
#include "object.h"

// Shows a part of the world on the screen, in a parallel projection: distance doesn't change sizes. Objects below a
// camera are shown by it alone, all others by the main camera and by each camera that was given layers.
class Camera : public Component {
public:
    float size = 1;  // half the visible height, in world units
    // Half the width that is always visible, in multiples of `size`. A narrower screen shows more height instead.
    float across = 0;
    int order = 0;  // higher ones draw over lower ones
    bool on = true;

    void sees(std::vector<std::string> layers);  // shows only these layers; empty: all
    bool sees(int layer) const { return layers_ >> layer & 1; }
    bool seesWorld() const;
    vec2 toScreen(vec3 world) const;  // pixels from the top left
    vec3 toWorld(vec2 screen) const;  // a point in the plane of the camera
    glm::mat4 view() const;           // transforms world coordinates to pixels

    static Camera* main();                    // the first one on an object named "Main Camera"
    static Camera* of(const Object& object);  // the camera above it in the tree, else the first one that draws it

protected:
    std::unique_ptr<Component> clone() const override { return std::make_unique<Camera>(*this); }

private:
    std::uint32_t layers_ = ~0u;
    bool hasLayers_ = false;
};
