#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"

namespace {
// Brings the player's soldiers onto the field one by one, as a clip calls them: "ViewChar 1" is the first.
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
