#include "app/time_manager.h"
#include "engine/prefs.h"
#include "player/player_manager.h"

void CPlayerManager::SetAttendanceData(const C2G_ATTENDANCE_CHECK_ACK& ack) {
    if (ack.AttendanceData.chacknum >= 1) {
        Attendance = ack.AttendanceData.chacknum;
        AttendanceCnt = ack.AttendanceData.straight;
    }
    MemSetAttendanceData = true;
}

// By the device's calendar, since the preferences keep it.
bool CPlayerManager::CheckAttendance() {
    const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(Clock::date()));
    const int month = static_cast<int>(unsigned(today.month())), day = static_cast<int>(unsigned(today.day()));
    const auto monthKey = "Attend_M" + MemPlayerData.Nick, dayKey = "Attend_D" + MemPlayerData.Nick;
    if (Prefs::get(monthKey, 0) == month && Prefs::get(dayKey, 0) == day) return false;
    Prefs::set(monthKey, month);
    Prefs::set(dayKey, day);
    return true;
}

bool CPlayerManager::CheckReturnUserNew() {
    return ReturnUserRewardNum >= 0 && CheckNewReturnUserTime(ReturnUserRewardTime);
}

bool CPlayerManager::CheckNewUserNew() { return NewUserRewardNum >= 0 && CheckNewReturnUserTime(NewUserRewardTime); }

bool CPlayerManager::CheckNewReturnUserTime(DateTime taken) {
    const auto now = CTimeManager::GetInst().GetNowTime();
    if (MemPlayerData.ReturnNewState == 0 || MemPlayerData.ReturnNewEndTime < now) {
        ReturnNewStateReset();
        return false;
    }
    return taken.day() != now.day();
}

void CPlayerManager::ReturnNewStateReset() {
    ReturnUserRewardNum = NewUserRewardNum = -1;
    ReturnUserRewardTime = NewUserRewardTime = {};
}
