#include "app/time_manager.h"

#include "features/guild/guild_battle_manager.h"

using namespace std::chrono;

namespace {
auto ticks(duration<double> span) { return round<DateTime::Ticks>(span); }
}

void CTimeManager::SetServerTime(std::int64_t ticks) {
    MemLastServerTime = ticks;
    MemNowTime = DateTime(ticks);
    MemHoldTime.reset();
}

void CTimeManager::Update() {
    const float passed = Clock::realDt();
    if (MemLastServerTime) MemNowTime += ticks(duration<double>(passed));

    // Guild battles are fought every day at the same hours.
    auto& battle = CGuildBattleManager::GetInst();
    if (battle.MemResetBattleTime.ticks && battle.MemResetBattleTime < MemNowTime)
        for (auto* time : {&battle.MemResetBattleTime, &battle.BattleTime, &battle.BattleEndTime}) *time += days(1);
    if (battle.MemDelayTime > 0) battle.MemDelayTime -= passed;
}

void CTimeManager::SetStartHoldTime() { MemHoldTime = Clock::date(); }

void CTimeManager::SetEndHoldTime() {
    if (MemHoldTime && MemLastServerTime) MemNowTime += ticks(Clock::date() - *MemHoldTime);
    MemHoldTime.reset();
}
