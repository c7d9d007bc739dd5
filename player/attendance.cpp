#include "app/time_manager.h"
#include "player/player_manager.h"
#include "player/seen_today.h"

void CPlayerManager::SetAttendanceData(const C2G_ATTENDANCE_CHECK_ACK& ack) {
    if (ack.AttendanceData.chacknum >= 1) {
        Attendance = ack.AttendanceData.chacknum;
        AttendanceCnt = ack.AttendanceData.straight;
    }
    MemSetAttendanceData = true;
}

bool CPlayerManager::CheckAttendance() { return firstLookToday("Attend"); }
bool CPlayerManager::sawAttendance() const { return lookedToday("Attend"); }

bool CPlayerManager::CheckReturnUserNew() {
    return ReturnUserRewardNum >= 0 && CheckNewReturnUserTime(ReturnUserRewardTime);
}

bool CPlayerManager::CheckNewUserNew() { return NewUserRewardNum >= 0 && CheckNewReturnUserTime(NewUserRewardTime); }

bool CPlayerManager::CheckNewReturnUserTime(DateTime taken) {
    const auto now = serverNow();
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
