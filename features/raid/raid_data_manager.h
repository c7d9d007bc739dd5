#pragma once
#include <map>

#include "engine/singleton.h"
#include "protocol/records.h"

class CRaidDataManager : public CSingleton<CRaidDataManager> {
public:
    std::vector<SRaidRoomInfo> rooms;  // as the server told of them
    void UpdateRoomInfo(const SRaidRoomInfo& room) { rooms.push_back(room); }
};
