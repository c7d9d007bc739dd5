#include "features/arena/requests.h"

#include "features/arena/arena_data_manager.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"
#include "protocol/records.h"

using Common::eFormationSlot::ArenaAtt;

namespace {
// The number of the formation's board. Attacks count from 0, defences from 1.
std::int8_t boardNumber(int first) {
    return static_cast<std::int8_t>(first + static_cast<int>(roster().GetFormationTap(ArenaAtt)));
}

void sendDefence(const Formation& team) {
    const auto own = ownSoldiers(team);
    server().Ask(C2G_ARENA_BOARDCHANGE_REQ{
        .BoardType = boardNumber(1), .Soldier_PKList = own.keys, .Soldier_PlaceList = own.places});
}
}

void SendArenaEnter() { server().Ask(C2G_ARENA_ENTER_REQ{.Check = 1}); }
void SendArenaFind() { server().Ask(C2G_ARENA_FIND_REQ{.Check = 1}); }
void ArenaBattleRecordLoad() { server().Ask(C2G_ARENA_BATTLERECORD_REQ{.Check = 1}); }

void ArenaDefFormationSave() { sendDefence(roster().GetFormation(ArenaAtt)); }
void ArenaDefFormationInitSave() { sendDefence(CArenaDataManager::firstDefence()); }

void ArenaTopRankDataLoad(int tab, int page) {
    arena().rankings.MemTapNum = tab;
    arena().rankings.MemPageNum = page;
    server().Ask(C2G_ARENA_RANKING_REQ{.TapNum = tab, .PageNum = page, .Check = 1});
}

void SendArenaBattleStart(std::int64_t opponent, int spendCarat) {
    arena().rememberAttackRequest();
    const auto own = ownSoldiers(roster().GetFormation(ArenaAtt));
    server().Ask(C2G_ARENA_BATTLESTART_REQ{.AtkUserPK = opponent,
                                           .BoardType = boardNumber(0),
                                           .Soldier_PKList = own.keys,
                                           .Soldier_PlaceList = own.places,
                                           .SpendCarat = static_cast<std::uint8_t>(spendCarat)});
}

void SendArenaBattleEnd(std::int64_t defPK, int reward, int runAway) {
    server().Ask(C2G_ARENA_BATTLEEND_REQ{.AtkUserPK = defPK,
                                         .BattleReward = static_cast<std::int8_t>(reward - 1),
                                         .RunAway = static_cast<std::int8_t>(runAway)});
}
