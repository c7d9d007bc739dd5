#include "features/guild/guild_battle_manager.h"

#include "app/news.h"

// Guild battles are fought every day at the same hours.
static void moveOn(float passed) {
    auto& battle = CGuildBattleManager::GetInst();
    if (battle.MemResetBattleTime.ticks && battle.MemResetBattleTime < CTimeManager::GetInst().GetNowTime())
        for (auto* time : {&battle.MemResetBattleTime, &battle.BattleTime, &battle.BattleEndTime})
            *time += std::chrono::days(1);
    if (battle.MemDelayTime > 0) battle.MemDelayTime -= passed;
}
static const Listener clockMoves{News::timePassed, moveOn};
