#include "features/raid/raid_data_manager.h"
#include "net/answer.h"

namespace {
const Answer<C2G_USER_DATA_RAID_ACK> rooms{[](const auto& ack) {
    for (auto& room : ack.RoomInfoList) CRaidDataManager::GetInst().UpdateRoomInfo(room);
}};
}
