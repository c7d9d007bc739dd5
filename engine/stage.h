#pragma once
#include "camera.h"
#include "widgets.h"

// What the cameras show in this moment, back to front: drawn in this order, touched in the opposite one.
struct Stage {
    struct Thing {
        Object* object;
        Widget* widget;  // null: it only takes touches
        Camera* camera;
        float alpha;
        int order, cut;
        bool touchable;
    };
    struct Cut {  // a panel that cuts what stands over its edge
        Object* panel;
        int outer;
    };
    std::vector<Thing> things;
    std::vector<Cut> cuts;

    void look();
    const std::vector<Camera*>& cameras() const { return cameras_; }  // that are on, in their order
    // A thing's visible part, in pixels: left, top, right, bottom.
    glm::vec4 frame(const Thing& thing) const;

private:
    void walk(Object& object, Thing from);
    std::vector<Camera*> cameras_;
};
