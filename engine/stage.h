#pragma once
#include "camera.h"
#include "widgets.h"

// Everything that the cameras show at this moment, back to front. Touches are tested in the opposite order.
struct Stage {
    struct Thing {
        Object* object;
        Widget* widget;  // null: the entry only takes touches
        Camera* camera;
        float alpha;
        int order, clip;
        bool touchable;
    };
    struct Clip {  // a panel that clips what it contains
        Object* panel;
        int outer;
    };
    std::vector<Thing> things;
    std::vector<Clip> clips;

    void look();
    const std::vector<Camera*>& cameras() const { return cameras_; }  // active ones, in drawing order
    // The area in which a thing can be seen, in pixels: left, top, right, bottom.
    glm::vec4 visibleArea(const Thing& thing) const;

private:
    void walk(Object& object, Thing from);
    std::vector<Camera*> cameras_;
};
