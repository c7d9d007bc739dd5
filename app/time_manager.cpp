#include "app/time_manager.h"

#include "app/news.h"

using namespace std::chrono;

namespace {
auto toTicks(duration<double> span) { return round<DateTime::Ticks>(span); }
}

void CTimeManager::SetServerTime(std::int64_t ticks) {
    MemLastServerTime = ticks;
    MemNowTime = DateTime(ticks);
    MemHoldTime.reset();
}

void CTimeManager::Update() {
    const float elapsed = Clock::realDt() + Clock::missed();
    if (MemLastServerTime) MemNowTime += toTicks(duration<double>(elapsed));
    News::timePassed.announce(elapsed);
}

void CTimeManager::SetStartHoldTime() { MemHoldTime = Clock::date(); }

void CTimeManager::SetEndHoldTime() {
    if (MemHoldTime && MemLastServerTime) MemNowTime += toTicks(Clock::date() - *MemHoldTime);
    MemHoldTime.reset();
}
