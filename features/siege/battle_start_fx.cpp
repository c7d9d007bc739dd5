#include "battle/versus_intro.h"
#include "engine/log.h"

namespace {
class CGUIBattleReady_BattleStartFX_Siege : public CVersusIntro {
    void fill() override { notBuiltYet("the two sides before a siege"); }
};

const WindowClass<CGUIBattleReady_BattleStartFX_Siege> known{"CGUIBattleReady_BattleStartFX_Siege"};
}
