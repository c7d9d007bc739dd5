#include "engine/widgets.h"

namespace {
// Makes an effect part of the panel that it stands in: the cameras that see the panel see all of the effect. Where it
// lies among the panel's widgets is told by its place in the tree.
class UIEffectEmitterWidget : public Component {
    void wasShown() override { Component::start(PlayEffect()); }

    Routine PlayEffect() {
        co_await seconds(0.01f);
        auto* panel = object().parent();
        while (panel && !panel->get<Panel>()) panel = panel->parent();
        if (panel) object().layer(panel->layer());
    }
};
const ComponentClass<UIEffectEmitterWidget> known{"UIEffectEmitterWidget"};
}
