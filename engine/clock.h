#pragma once
#include <chrono>

// The two times of the game, and the device's date. No other file asks the system for a time.
namespace Clock {
float dt();      // this frame's seconds, scaled by the game speed
float realDt();  // and unscaled
float missed();  // real seconds just before this frame that belong to none: only the date has moved on
double now();    // scaled seconds since the start
double realNow();
void speed(float factor);  // 0 stops game time
float speed();

std::chrono::system_clock::time_point date();           // the device's local date and time, as if it were UTC
std::chrono::seconds zone();                            // how far that is ahead of Greenwich
void date(std::chrono::system_clock::time_point date);  // set by hand: from then on it moves with the frames only

void tick(float realDt, float missed = 0);  // by World::step
void reset();
}
