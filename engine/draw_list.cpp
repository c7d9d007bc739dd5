#include "draw_list.h"

#include <algorithm>

#include "screen.h"
#include "touch.h"
#include "world.h"

void DrawList::walk(Object& object, Item from) {
    if (object.isDestroyed() || !object.shown()) return;
    from.object = &object;
    from.alpha *= object.alpha();
    const auto first = items.size();
    if (auto* touch = object.touch()) {
        if (touch->enabled == false) from.touchable = false;
        if (from.touchable && touch->isTouchable()) items.push_back(from);
    }
    for (auto& component : object.components())
        if (auto* widget = dynamic_cast<Widget*>(component.get())) {
            auto& item = items.emplace_back(from);
            item.widget = widget;
            item.touchable = false;
        } else if (auto* panel = dynamic_cast<Panel*>(component.get())) {
            from.order += panel->order();
            if (panel->clip()) {
                clips.push_back({&object, from.clip});
                from.clip = static_cast<int>(clips.size()) - 1;
            }
            for (auto i = first; i < items.size(); ++i) items[i].order = from.order;
        } else if (auto* camera = dynamic_cast<Camera*>(component.get())) {
            cameras_.push_back(camera);
            from.camera = camera;
        }
    // Text is drawn on top of its own object's picture.
    if (items.size() > first + 1)
        std::stable_partition(items.begin() + first, items.end(),
                              [](auto& item) { return !dynamic_cast<Label*>(item.widget); });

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

void DrawList::collect() {
    items.clear();
    clips.clear();
    cameras_.clear();
    walk(World::root(), {nullptr, nullptr, nullptr, 1, 0, -1, true});

    // Objects below a camera belong to it alone. All others are shown by each world camera that shows their layer.
    std::erase_if(cameras_, [](auto* camera) { return !camera->on; });
    std::stable_sort(cameras_.begin(), cameras_.end(), [](auto* a, auto* b) { return a->order < b->order; });
    const auto all = items.size();
    for (std::size_t i = 0; i < all; ++i)
        if (!items[i].camera)
            for (auto* camera : cameras_)
                if (camera->seesWorld()) {
                    items.push_back(items[i]);
                    items.back().camera = camera;
                }
    std::erase_if(items,
                  [](auto& one) { return !one.camera || !one.camera->on || !one.camera->sees(one.object->layer()); });

    auto place = [&](auto* camera) { return std::find(cameras_.begin(), cameras_.end(), camera) - cameras_.begin(); };
    auto before = [&](auto& a, auto& b) {
        if (a.camera != b.camera) return place(a.camera) < place(b.camera);
        return a.order < b.order;
    };
    if (!std::is_sorted(items.begin(), items.end(), before)) std::stable_sort(items.begin(), items.end(), before);
}

glm::vec4 DrawList::visibleArea(const Item& item) const {
    glm::vec4 frame(0, 0, Screen::size());
    for (int i = item.clip; i >= 0; i = clips[i].outer) {
        const auto& panel = *clips[i].panel;
        const auto m = item.camera->view() * panel.world();
        const vec2 middle(m[3]),
            half = (glm::abs(vec2(m[0])) * panel.size().x + glm::abs(vec2(m[1])) * panel.size().y) / 2.f;
        frame = {glm::max(vec2(frame), middle - half), glm::min(vec2(frame.z, frame.w), middle + half)};
    }
    return frame;
}
