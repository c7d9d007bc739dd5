#include "stage.h"

#include <algorithm>

#include "screen.h"
#include "touch.h"
#include "world.h"

void Stage::walk(Object& object, Thing from) {
    if (object.gone() || !object.shown()) return;
    from.object = &object;
    from.alpha *= object.alpha();
    const auto first = things.size();
    if (auto* touch = object.touch()) {
        if (touch->on == false) from.touchable = false;
        if (from.touchable && touch->takes()) things.push_back(from);
    }
    for (auto& component : object.components())
        if (auto* widget = dynamic_cast<Widget*>(component.get())) {
            auto& thing = things.emplace_back(from);
            thing.widget = widget;
            thing.touchable = false;
        } else if (auto* panel = dynamic_cast<Panel*>(component.get())) {
            from.order += panel->order();
            if (panel->clip()) {
                clips.push_back({&object, from.clip});
                from.clip = static_cast<int>(clips.size()) - 1;
            }
            for (auto i = first; i < things.size(); ++i) things[i].order = from.order;
        } else if (auto* camera = dynamic_cast<Camera*>(component.get())) {
            cameras_.push_back(camera);
            from.camera = camera;
        }
    // Text is drawn on top of its own object's picture.
    if (things.size() > first + 1)
        std::stable_partition(things.begin() + first, things.end(),
                              [](auto& thing) { return !dynamic_cast<Label*>(thing.widget); });

    auto& children = object.children();
    const bool hasDepth = std::any_of(children.begin(), children.end(),
                                      [&](auto& child) { return child->place().z != children[0]->place().z; });
    if (!hasDepth) {
        for (auto& child : children) walk(*child, from);
        return;
    }
    std::vector<Object*> sorted;
    for (auto& child : children) sorted.push_back(child.get());
    std::stable_sort(sorted.begin(), sorted.end(), [](auto* a, auto* b) { return a->place().z > b->place().z; });
    for (auto* child : sorted) walk(*child, from);
}

void Stage::look() {
    things.clear();
    clips.clear();
    cameras_.clear();
    walk(World::root(), {nullptr, nullptr, nullptr, 1, 0, -1, true});

    // Objects below a camera belong to it alone. All others are shown by each world camera that shows their layer.
    std::erase_if(cameras_, [](auto* camera) { return !camera->on; });
    std::stable_sort(cameras_.begin(), cameras_.end(), [](auto* a, auto* b) { return a->order < b->order; });
    const auto all = things.size();
    for (std::size_t i = 0; i < all; ++i)
        if (!things[i].camera)
            for (auto* camera : cameras_)
                if (camera->seesWorld()) {
                    things.push_back(things[i]);
                    things.back().camera = camera;
                }
    std::erase_if(things,
                  [](auto& one) { return !one.camera || !one.camera->on || !one.camera->sees(one.object->layer()); });

    auto place = [&](auto* camera) { return std::find(cameras_.begin(), cameras_.end(), camera) - cameras_.begin(); };
    auto before = [&](auto& a, auto& b) {
        if (a.camera != b.camera) return place(a.camera) < place(b.camera);
        return a.order < b.order;
    };
    if (!std::is_sorted(things.begin(), things.end(), before)) std::stable_sort(things.begin(), things.end(), before);
}

glm::vec4 Stage::visibleArea(const Thing& thing) const {
    glm::vec4 frame(0, 0, Screen::size());
    for (int i = thing.clip; i >= 0; i = clips[i].outer) {
        const auto& panel = *clips[i].panel;
        const auto m = thing.camera->view() * panel.world();
        const vec2 middle(m[3]),
            half = (glm::abs(vec2(m[0])) * panel.size().x + glm::abs(vec2(m[1])) * panel.size().y) / 2.f;
        frame = {glm::max(vec2(frame), middle - half), glm::min(vec2(frame.z, frame.w), middle + half)};
    }
    return frame;
}
