#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"

namespace {
// Shows the player's soldiers one by one, when a clip raises the event "ViewChar". "ViewChar 1" shows the first.
class CBattleStartChr : public Component {
    void awake() override { answers("ViewChar", &CBattleStartChr::ViewChar); }
    void ViewChar(int idx) {
        for (auto* one : battle().MemFormationID[Common::Ally])
            if (one && --idx == 0) {
                auto& figure = CBattleChr::of(*one).object();
                figure.show();
                spawnEffect("cfx-common-turn", figure, 2);
            }
    }
};

const ComponentClass<CBattleStartChr> known{"CBattleStartChr"};
}
