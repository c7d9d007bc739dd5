#include "battle/result/answer.h"
#include "features/raid/frame_raid.h"
#include "features/raid/raid_data_manager.h"
#include "net/answer.h"

namespace {
const Answer<C2G_USER_DATA_RAID_ACK> rooms{[](const auto& ack) { raids().setRooms(ack.RoomInfoList); }};
const Answer<C2G_RAID_FIND_NTF> found{[](const auto& ack) { raids().UpdateRoomInfoUI(ack.RaidRoomInfo); }};
const Answer<C2G_RAID_SEARCH_ACK> list{[](const auto& ack) { raids().RaidBossListUpdate(ack); }};
const Answer<C2G_RAID_SEARCH_DETAIL_ACK> room{[](const auto& ack) { raids().RaidBossRoomInfo(ack); }};
const Answer<C2G_RAID_REWARD_ACK> spoils{[](const auto& ack) { raids().RaidRewardGet(ack); }};
const Answer<C2G_RAID_BATTLESTART_ACK> started{[](const auto&) { raids().RaidBattleStart(); }};

CFrameRaid* awaitingFrame() {
    return dynamic_cast<CFrameRaid*>(IFrameBattle::awaitingResponse(Common::eSceneID::Frame_Raid));
}
void reported(const C2G_RAID_BATTLEEND_ACK&) {
    if (auto* frame = awaitingFrame()) frame->StartBattleReward();
}
// The battle doesn't count. A notice says so, unless the beast has merely gone in the meantime.
void reportRefused(const C2G_RAID_BATTLEEND_ACK& ack) {
    const bool gone = ack.Result == ERR_NOT_OPEN_RAIDROOM || ack.Result == ERR_RAIDTIMEOVER_END;
    if (auto* frame = awaitingFrame()) frame->StartBattleLose(gone ? 0 : 1);
}
const Answer<C2G_RAID_BATTLEEND_ACK> result{reported, reportRefused, onInvalidResult(Common::eSceneID::Frame_Raid)};

// Another player may have beaten the beast while the player is still fighting it.
const Answer<C2G_RAID_BATTLEEND_NTF> beaten{[](const auto& ack) {
    if (auto* frame = dynamic_cast<CFrameRaid*>(IFrameBattle::current()); frame && frame->isActiveIn(ack.RoomNum))
        frame->StartBattleLose(1);
    raids().SetRaidRewardBossRoomData(ack.RoomNum, ack.EndTime);
}};
}
