#include "clock.h"

#include <ctime>
#include <optional>

#include "routine.h"

namespace {
float scaledDt = 0, unscaledDt = 0, missedSecs = 0, factor = 1;
double scaledNow = 0, realNow_ = 0;
std::optional<std::chrono::system_clock::time_point> manualDate;
}

float Clock::dt() { return scaledDt; }
float Clock::realDt() { return unscaledDt; }
float Clock::missed() { return missedSecs; }
double Clock::now() { return scaledNow; }
double Clock::realNow() { return realNow_; }
void Clock::speed(float f) { factor = f; }
float Clock::speed() { return factor; }

std::chrono::system_clock::time_point Clock::date() {
    if (manualDate) return *manualDate;
    return std::chrono::system_clock::now() + zone();
}
std::chrono::seconds Clock::zone() {
    const auto now = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
    std::tm local{};
    localtime_r(&now, &local);
    return std::chrono::seconds(local.tm_gmtoff);
}
void Clock::date(std::chrono::system_clock::time_point date) { manualDate = date; }

void Clock::tick(float realDt, float missed) {
    unscaledDt = realDt;
    missedSecs = missed;
    scaledDt = realDt * factor;
    scaledNow += scaledDt;
    realNow_ += unscaledDt;
    if (manualDate)
        *manualDate += std::chrono::duration_cast<std::chrono::system_clock::duration>(
            std::chrono::duration<double>(realDt + missed));
}

void Clock::reset() {
    scaledDt = unscaledDt = missedSecs = 0;
    factor = 1;
    scaledNow = realNow_ = 0;
    manualDate.reset();
}

until seconds(float time) {
    return {[end = Clock::now() + time] { return Clock::now() >= end; }};
}
until realSeconds(float time) {
    return {[end = Clock::realNow() + time] { return Clock::realNow() >= end; }};
}
