#include "features/special/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"

namespace {
// The player only has to wait for the response after a victory.
void report(const auto& request, int win) {
    if (win == 1)
        server().Ask(request);
    else
        server().Send(request);
}
}

void SendWeekDunEnter(int dungeon) { server().Ask(C2G_ANCIENTTEMPLE_ENTER_REQ{.DungeonID = dungeon}); }

void SendClearWeekDun(int dungeon, int win, const std::vector<std::int64_t>& soldiers, int seconds) {
    report(C2G_ANCIENTTEMPLE_REWARD_REQ{.DungeonID = dungeon,
                                        .EnterSoldierPK = soldiers,
                                        .ClearTimetick = static_cast<std::int16_t>(seconds),
                                        .Result = static_cast<std::int8_t>(win)},
           win);
}

void SendDestinyTowerEnter(int dungeon) { server().Ask(C2G_DESINTY_TOWER_ENTER_REQ{.DungeonID = dungeon}); }

void SendClearDestinyTower(int win, const std::vector<std::int64_t>& soldiers, int seconds) {
    report(
        C2G_DESTINYTOWER_CLEAR_REQ{
            .win = win > 0, .EnterSoldierPKList = soldiers, .ClearTimetick = static_cast<std::int16_t>(seconds)},
        win);
}

void HellDungeonCountInit() { server().Ask(C2G_HELL_DUNGEON_INIT_REQ{.Check = 1}); }
void SendWeekDunOpenEnter(int index) { server().Ask(C2G_ANCIENTTEMPLE_OPEN_REQ{.Map_Index = index}); }

void VevuveTowerStart(const std::vector<std::int64_t>& soldiers) {
    server().Ask(C2G_VEVUVE_TOWER_START_REQ{.Soldier_PKList = soldiers});
}
void SendVevuveStarReward(int code) { server().Ask(C2G_VEVUVE_TOWER_REWARD_REQ{.RewardCode = code, .Check = 1}); }
void VevuveRankingView() { server().Ask(C2G_VEVUVE_TOWER_RANKING_REQ{}); }

void SendBurningCrusadeEnter() { server().Ask(C2G_BURNINGCRUSADE_ENTER_REQ{.Check = 1}); }
void SendBurningCrusadeMatch() { server().Ask(C2G_BURNINGCRUSADE_MATCH_REQ{.Check = 1}); }
void SendBurningCrusadeBoxOpen() { server().Ask(C2G_BURNINGCRUSADE_BOXOPEN_REQ{.Check = 1}); }
void SendBurningCrusadeRecovery() { server().Ask(C2G_BURNINGCRUSADE_RECOVERY_REQ{.Check = 1}); }
void SendBurningCrusadeReward(int battleReward, const std::vector<SBurningCrusadeChar>& mine,
                              const std::vector<SBurningCrusadeChar>& enemies) {
    server().Ask(C2G_BURNINGCRUSADE_REWARD_REQ{
        .BattleReward = static_cast<std::int8_t>(battleReward), .MyData = mine, .AtkData = enemies});
}
void SendBurningCrusadeRewardPuzzle(int index) {
    server().Ask(C2G_BURNINGCRUSADE_REWARDPUZZLE_REQ{.itemid = index, .Check = 1});
}
