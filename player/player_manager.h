#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

struct CPlayerData {
    int Level = 1, VipLevel = 0;
    std::int64_t Tutorial = 0;  // a bit for each lesson that is over
    std::string Nick, QarvoID;
    bool FaceBookEmail = false;
    SVevuveTower TowerInfo;
    int VevuveTower_AtkCount = 0;
};

// The player's own state.
class CPlayerManager : public CSingleton<CPlayerManager> {
public:
    CPlayerData MemPlayerData;
    C2G_USER_DATA_ACK given;  // as the server told it

    bool MemAskUserData = false;        // asked for
    bool MemSetEndUserData = false;     // all of it is there
    bool MemSetAttendanceData = false;  // and so is today's attendance
    int MemAttendance = 0, MemAttendanceCnt = 0;
    int ReturnUserRewardNum = -1, NewUserRewardNum = -1;
    DateTime ReturnUserRewardTime, NewUserRewardTime;

    void SetConnectData() { MemAskUserData = false, MemSetEndUserData = true; }

    // `all`: the player has no more than this tells. Else it is only what changed while the link was lost.
    void SetPlayerData(C2G_USER_DATA_ACK data, bool all) {
        const auto& user = data.UserData;
        MemPlayerData.Level = user.level;
        MemPlayerData.VipLevel = user.vip_level;
        MemPlayerData.Tutorial = user.sidetutorial;
        MemPlayerData.Nick = user.nickname.value_or("");
        if (!all) {
            auto keep = [](auto& list, auto& old) {
                if (list.empty()) list = std::move(old);
            };
            keep(data.SoldierDataList, given.SoldierDataList);
            keep(data.ItemDataList, given.ItemDataList);
            keep(data.MaterialItemDataList, given.MaterialItemDataList);
        }
        given = std::move(data);
        MemSetEndUserData = true;
    }
    void SetAttendanceData(const C2G_ATTENDANCE_CHECK_ACK& ack) {
        if (ack.AttendanceData.chacknum > 0) {
            MemAttendance = ack.AttendanceData.chacknum;
            MemAttendanceCnt = ack.AttendanceData.straight;
        }
        MemSetAttendanceData = true;
    }
    void ReturnNewStateReset() {
        ReturnUserRewardNum = NewUserRewardNum = -1;
        ReturnUserRewardTime = NewUserRewardTime = {};
    }
    bool SkillBookEquipEffectStart = false;
};

// Which features the server has switched on: a bit each. All are until it says otherwise.
class CContentOpenManager : public CSingleton<CContentOpenManager> {
public:
    std::int64_t MemContentOpenList = -1, MemEventOpenList = 0;
    bool CheckContentOpen(int content) const { return MemContentOpenList >> (content - 1) & 1; }
};
