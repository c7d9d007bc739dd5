#include "features/arena/requests.h"

#include "features/arena/arena_data_manager.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"
#include "protocol/records.h"

using Common::eFormationSlot::ArenaAtt;

namespace {
const Formation& team() { return roster().GetFormation(ArenaAtt); }

// The first board is 0 in an attack, and 1 in a defence.
std::int8_t board(int first) {
    return static_cast<std::int8_t>(first + static_cast<int>(roster().GetFormationTap(ArenaAtt)));
}

template <class Request>
Request with(const Formation& formation, Request request) {
    for (std::int8_t place = 0; place < std::ssize(formation); ++place)
        if (formation[place]) {
            request.Soldier_PKList.push_back(formation[place]);
            request.Soldier_PlaceList.push_back(place);
        }
    return request;
}
}

void SendArenaEnter() { server().Ask(C2G_ARENA_ENTER_REQ{.Check = 1}); }
void SendArenaFind() { server().Ask(C2G_ARENA_FIND_REQ{.Check = 1}); }
void ArenaBattleRecordLoad() { server().Ask(C2G_ARENA_BATTLERECORD_REQ{.Check = 1}); }

void ArenaDefFormationSave() { server().Ask(with(team(), C2G_ARENA_BOARDCHANGE_REQ{.BoardType = board(1)})); }

void ArenaDefFormationInitSave() {
    server().Ask(with(CArenaDataManager::firstDefence(), C2G_ARENA_BOARDCHANGE_REQ{.BoardType = board(1)}));
}

void ArenaTopRankDataLoad(int tab, int page) {
    arena().MemTapNum = tab;
    arena().MemPageNum = page;
    server().Ask(C2G_ARENA_RANKING_REQ{.TapNum = tab, .PageNum = page, .Check = 1});
}

void SendArenaBattleStart(std::int64_t opponent, int spendCarat) {
    arena().attackSent();
    server().Ask(with(team(), C2G_ARENA_BATTLESTART_REQ{.AtkUserPK = opponent,
                                                        .BoardType = board(0),
                                                        .SpendCarat = static_cast<std::uint8_t>(spendCarat)}));
}

void SendArenaBattleEnd(std::int64_t defPK, int reward, int runAway) {
    server().Ask(C2G_ARENA_BATTLEEND_REQ{.AtkUserPK = defPK,
                                         .BattleReward = static_cast<std::int8_t>(reward - 1),
                                         .RunAway = static_cast<std::int8_t>(runAway)});
}
