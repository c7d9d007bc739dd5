#pragma once
#include <chrono>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>

namespace ServerNet::Protocol::Tcp {

// A text in a record. The wire format distinguishes a missing text, {}, from an empty one, std::string().
using String = std::optional<std::string>;

// A date and time without time zone, in ticks of 100 ns since the start of year 1. 0 also means "not set".
struct DateTime {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    using Calendar = std::chrono::sys_time<Ticks>;

    static constexpr std::int64_t epoch = 621'355'968'000'000'000;   // 1970-01-01
    static constexpr std::int64_t last = 3'155'378'975'999'999'999;  // the end of 9999

    std::int64_t ticks = 0;

    constexpr DateTime() = default;
    constexpr explicit DateTime(std::int64_t ticks) : ticks(ticks) {}
    constexpr DateTime(Calendar time) : ticks(epoch + time.time_since_epoch().count()) {}
    constexpr DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0)
        : DateTime(std::chrono::sys_days(std::chrono::year(year) / month / day) + std::chrono::hours(hour) +
                   std::chrono::minutes(minute) + std::chrono::seconds(second)) {}

    constexpr Calendar calendar() const { return Calendar(Ticks(ticks - epoch)); }
    constexpr std::chrono::sys_days day() const { return std::chrono::floor<std::chrono::days>(calendar()); }
    constexpr std::chrono::year_month_day date() const { return day(); }
    constexpr std::chrono::weekday weekday() const { return day(); }
    constexpr auto timeOfDay() const {  // hours(), minutes(), seconds()
        return std::chrono::hh_mm_ss(std::chrono::floor<std::chrono::seconds>(calendar() - day()));
    }

    // Durations come from <chrono>: now + 30s, or std::chrono::floor<std::chrono::seconds>(end - now).count()
    constexpr DateTime& operator+=(Ticks span) {
        ticks += span.count();
        return *this;
    }
    constexpr DateTime& operator-=(Ticks span) {
        ticks -= span.count();
        return *this;
    }
    friend constexpr DateTime operator+(DateTime time, Ticks span) { return time += span; }
    friend constexpr DateTime operator-(DateTime time, Ticks span) { return time -= span; }
    friend constexpr Ticks operator-(DateTime a, DateTime b) { return Ticks(a.ticks - b.ticks); }
    friend constexpr auto operator<=>(DateTime, DateTime) = default;
};

}  // namespace ServerNet::Protocol::Tcp
