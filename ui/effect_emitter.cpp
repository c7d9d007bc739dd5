#include "engine/widgets.h"

namespace {
// Not used by the game's layouts: moves an effect to the layer of its panel, so that the cameras that show the panel
// also show the whole effect. Its depth among the panel's widgets depends on its position in the tree.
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
