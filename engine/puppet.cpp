#include <algorithm>
#include <cmath>

#include "art.h"
#include "painter.h"

namespace {
// Returns whether the figure is drawn as one picture instead of limb by limb. If it is translucent, its limbs would
// show through each other; and if it is at rest, this is faster.
bool drawnAsOne(const Object& figure, const Painter& painter) {
    return painter.isTranslucent() ||
           std::ranges::all_of(figure.children(), [](auto& limb) { return std::abs(limb->turn().z) < 0.001f; });
}

// Draws a flashing figure a second time, to add its colours as light.
void drawLit(float flash, Painter& painter, const std::function<void()>& draw) {
    draw();
    if (flash <= 0) return;
    painter.lighten(flash);
    draw();
    painter.lighten(0);
}

// A limb's picture, in the tint of its figure
class Limb : public Picture {
public:
    void draw(Painter& painter) override {
        const auto& figure = *object().parent();
        const auto& puppet = *figure.get<Puppet>();
        tint(puppet.tint());
        painter.tint(tint());
        if (!drawnAsOne(figure, painter)) drawLit(puppet.flash, painter, [&] { Picture::draw(painter); });
    }

protected:
    std::unique_ptr<Component> clone() const override { return std::make_unique<Limb>(*this); }
};
}

void Puppet::update() {
    if (figure_ == name() && box_ == size()) return;
    figure_ = name();
    box_ = size();
    for (auto& limb : object().children())
        if (limb->get<Limb>()) limb->destroy();
    for (auto& [part, joint] : Art::limbs(name())) {
        auto& limb = object().create(part);
        limb.size(size());
        limb.place(joint.x * size().x, joint.y * size().y);
        limb.add<Limb>().name(name() + "/" + part);
    }
}

void Puppet::draw(Painter& painter) {
    painter.tint(tint());
    if (drawnAsOne(object(), painter)) drawLit(flash, painter, [&] { Picture::draw(painter); });
}
