#pragma once
#include <chrono>

// The game's two times, scaled and real, and the device's date. No other file asks the system for the date.
namespace Clock {
float dt();      // seconds of this frame, scaled by the game speed
float realDt();  // seconds of this frame, unscaled
float missed();  // real seconds that were skipped before this frame: they only moved the date on
double now();    // scaled seconds since the start
double realNow();
void speed(float factor);  // 0 stops game time
float speed();

std::chrono::system_clock::time_point date();           // local date and time of the device, stored as if it were UTC
std::chrono::seconds zone();                            // offset of the local time from UTC
void date(std::chrono::system_clock::time_point date);  // for tests: sets a date that only frames move on

void tick(float realDt, float missed = 0);  // called by World::step
void reset();
}
