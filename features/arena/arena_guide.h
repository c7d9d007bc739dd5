#pragma once
#include "tutorial/tutorial_manager.h"

// The player has taken a step on the way to an attack, which one of the guide's tasks waits for.
inline void tellArenaGuide() { CTutorialMngr::GetInst().NextAct(10004); }
