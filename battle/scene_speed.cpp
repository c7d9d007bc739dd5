#include "app/news.h"
#include "battle/engine/battle_manager.h"

// No scene inherits the speed of a battle.
static const Listener resets{News::sceneLoads, [] { battle().MemTimeScale = 1; }};
