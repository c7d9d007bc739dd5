#include "battle/effects/scene_components.h"

void CShadowPos::update() {
    if (!MemDummy) return;
    const auto feet = MemDummy->worldPlace();
    object().worldPlace({feet.x, object().worldPlace().y, feet.z});
}

void Standing::awake() {
    panel_ = object().get<Panel>();
    if (!panel_) panel_ = &object().add<Panel>();
}
void Standing::lateUpdate() { panel_->order(1000 - static_cast<int>(object().worldPlace().y * 360)); }

static const ComponentClass<CShadowPos> shadowPos{"CShadowPos"};
static const ComponentClass<Standing> standing{"Standing"};
