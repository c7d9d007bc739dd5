#include "app/time_manager.h"

#include "app/news.h"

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
    const float passed = Clock::realDt() + Clock::missed();
    if (MemLastServerTime) MemNowTime += ticks(duration<double>(passed));
    News::timePassed.tell(passed);
}

void CTimeManager::SetStartHoldTime() { MemHoldTime = Clock::date(); }

void CTimeManager::SetEndHoldTime() {
    if (MemHoldTime && MemLastServerTime) MemNowTime += ticks(Clock::date() - *MemHoldTime);
    MemHoldTime.reset();
}
