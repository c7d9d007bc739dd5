#pragma once
#include <algorithm>

#include "app/define.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"

// The whole seconds that the running battle has left. One that has run over by a second is lost, unless it is decided.
inline int countDown() {
    const auto* frame = IFrameBattle::now();
    const float usual = battle().is(Common::eMapType::Guild) ? Define::GuildBattleEndTIME : Define::BattleEndTIME;
    const int left = static_cast<int>((frame ? frame->mode().seconds.value_or(usual) : usual) - battle().MemSecond);
    if (left < 0 && !battle().MemIntroBattle && !battle().over()) battle().MemLostProc = true;
    return std::max(left, 0);
}
