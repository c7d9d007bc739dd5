#pragma once
#include "engine/clock.h"
#include "engine/singleton.h"
#include "protocol/types.h"

using DateTime = ServerNet::Protocol::Tcp::DateTime;

// The server's time, as far as the game knows. It stands still until the server has sent it for the first time.
class CTimeManager : public CSingleton<CTimeManager> {
public:
    void SetServerTime(std::int64_t ticks);
    DateTime GetNowTime() const { return MemNowTime; }
    void Update();

    // Called when the player leaves the game and when they return. The time then advances by as much as the device's
    // clock.
    void SetStartHoldTime();
    void SetEndHoldTime();

    // Not called by the game:
    std::int64_t LastServerTime() const { return MemLastServerTime; }
    std::int64_t GetNowTimeTick() const { return MemNowTime.ticks; }

private:
    std::int64_t MemLastServerTime = 0;  // 0: not received yet
    DateTime MemNowTime;
    std::optional<std::chrono::system_clock::time_point> MemHoldTime;
};

inline DateTime serverNow() { return CTimeManager::GetInst().GetNowTime(); }

// Not used by the game: runs out after some seconds of game time.
class CTimer {
public:
    explicit CTimer(float seconds) : end(Clock::now() + seconds) {}
    bool IsTimer() const { return Clock::now() >= end; }

private:
    double end;
};
