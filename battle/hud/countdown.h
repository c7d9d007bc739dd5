#pragma once
#include <algorithm>

#include "app/define.h"
#include "battle/engine/battle_manager.h"

// The whole seconds that the running battle has left. One that has run over by a second is lost.
inline int countDown() {
    const float limit = battle().is(Common::eMapType::Guild) ? Define::GuildBattleEndTIME : Define::BattleEndTIME;
    const int left = static_cast<int>(limit - battle().MemSecond);
    if (left < 0 && !battle().MemIntroBattle) battle().MemLostProc = true;
    return std::max(left, 0);
}
