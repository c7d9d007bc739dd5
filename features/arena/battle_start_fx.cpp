#include "features/arena/battle_start_fx.h"

static const WindowClass<CGUIBattleReady_BattleStartFX> arena{"CGUIBattleReady_BattleStartFX"};
static const WindowClass<CGUIBattleReady_BattleStartFX_Siege> siege{"CGUIBattleReady_BattleStartFX_Siege"};
