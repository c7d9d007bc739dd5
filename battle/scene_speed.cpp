#include "app/news.h"
#include "battle/engine/battle_manager.h"

// Resets the speed that the player chose in a battle, so that no other scene runs at it.
static const Listener resetsSpeed{News::sceneLoading, [] { battle().MemTimeScale = 1; }};
