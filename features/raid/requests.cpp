#include "features/raid/requests.h"

#include "features/raid/raid_data_manager.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"

void SendGetRaidBossList() { server().Ask(C2G_RAID_SEARCH_REQ{.Check = 1}); }
void SendGetRaidBossRoomInfo(std::int64_t room) {
    server().Ask(C2G_RAID_SEARCH_DETAIL_REQ{.RoomNum = room, .Check = 1});
}

void SendRaidBattleStart(std::int64_t room) {
    raids().RoomPK = room;
    const auto team = ownSoldiers(roster().GetFormation(Common::eFormationSlot::RaidDun));
    server().Ask(C2G_RAID_BATTLESTART_REQ{.RoomNum = room, .EnterSoldierPKList = team.keys});
}

void SendRaidBattleEnd(std::int64_t room, int damage) {
    server().Ask(C2G_RAID_BATTLEEND_REQ{.RoomNum = room, .Damage = damage, .Check = 1});
}

void SendRaidGetReward(std::int64_t room) {
    raids().RoomPK = room;
    server().Ask(C2G_RAID_REWARD_REQ{.RoomNum = room, .Check = 1});
}
