#pragma once
#include <algorithm>

#include "app/define.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"

// Returns the full seconds that the running battle has left. If it is a full second over its limit and not decided yet,
// it is lost.
inline int countDown() {
    const auto* frame = IFrameBattle::current();
    const float usual = battle().is(Common::eMapType::Guild) ? Define::GuildBattleEndTIME : Define::BattleEndTIME;
    const int left = static_cast<int>((frame ? frame->mode().seconds.value_or(usual) : usual) - battle().MemSecond);
    if (left < 0 && !battle().MemIntroBattle && !battle().over()) battle().MemLostProc = true;
    return std::max(left, 0);
}
