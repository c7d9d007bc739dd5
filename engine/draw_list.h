#pragma once
#include "camera.h"
#include "widgets.h"

// Everything that the cameras show at this moment, back to front. Touches are tested in the opposite order.
struct DrawList {
    struct Item {
        Object* object;
        Widget* widget;  // null: the entry only takes touches
        Camera* camera;
        float alpha;
        int order;  // sum of the orders of its panels
        int clip;   // index in `clips`; -1: none
        bool touchable;
    };
    struct Clip {  // a panel that clips what it contains
        Object* panel;
        int outer;  // index of the clip around it; -1: none
    };
    std::vector<Item> items;
    std::vector<Clip> clips;

    void collect();
    const std::vector<Camera*>& cameras() const { return cameras_; }  // active ones, in drawing order
    // The area in which an item can be seen, in pixels: left, top, right, bottom.
    glm::vec4 visibleArea(const Item& item) const;

private:
    void walk(Object& object, Item from);
    std::vector<Camera*> cameras_;
};
