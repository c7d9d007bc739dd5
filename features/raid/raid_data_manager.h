#pragma once
#include <map>

#include "engine/log.h"
#include "engine/singleton.h"
#include "protocol/records.h"

struct RaidBossData {
    std::int32_t BossCode = 0;
};

class CRaidDataManager : public CSingleton<CRaidDataManager> {
public:
    std::vector<SRaidRoomInfo> rooms;  // as the server told of them
    void UpdateRoomInfo(const SRaidRoomInfo& room) {
        rooms.push_back(room);
        notBuiltYet("the rooms of raids");
    }

    std::int32_t GetRaidBossID = 0, GetRaidBossLevel = 0;  // of the boss that the last won stage has found; 0: none

    std::int64_t RoomPK = 0;  // where the player fights
    std::optional<RaidBossData> GetRaidBossRoomData(std::int64_t room) const {
        for (auto& told : rooms)
            if (told.UP == room) return RaidBossData{.BossCode = told.BC};
        return {};
    }
};
