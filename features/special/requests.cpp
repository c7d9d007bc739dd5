#include "features/special/requests.h"

#include "app/define.h"
#include "battle/engine/battle_manager.h"
#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void SendWeekDunEnter(int dungeon) { server().Ask(C2G_ANCIENTTEMPLE_ENTER_REQ{.DungeonID = dungeon}); }

void SendClearWeekDun(int dungeon, int win, const std::vector<std::int64_t>& soldiers, int seconds) {
    const C2G_ANCIENTTEMPLE_REWARD_REQ request{.DungeonID = dungeon,
                                               .EnterSoldierPK = soldiers,
                                               .ClearTimetick = static_cast<std::int16_t>(seconds),
                                               .Result = static_cast<std::int8_t>(win)};
    if (win == 1)
        server().Ask(request);
    else
        server().Send(request);
}

void SendDestinyTowerEnter(int dungeon) { server().Ask(C2G_DESINTY_TOWER_ENTER_REQ{.DungeonID = dungeon}); }

void SendClearDestinyTower(int win, const std::vector<std::int64_t>& soldiers, int seconds) {
    const C2G_DESTINYTOWER_CLEAR_REQ request{
        .win = win > 0, .EnterSoldierPKList = soldiers, .ClearTimetick = static_cast<std::int16_t>(seconds)};
    if (win == 1)
        server().Ask(request);
    else
        server().Send(request);
}

void HellDungeonCountInit() { sayNotBuiltYet("special dungeons"); }
void SendWeekDunOpenEnter(int) { sayNotBuiltYet("special dungeons"); }
void VevuveTowerStart(const std::vector<std::int64_t>&) { sayNotBuiltYet("special dungeons"); }
void SendVevuveStarReward(int) { sayNotBuiltYet("special dungeons"); }
void VevuveRankingView() { sayNotBuiltYet("special dungeons"); }
void SendBurningCrusadeEnter() { sayNotBuiltYet("special dungeons"); }
void SendBurningCrusadeMatch() { sayNotBuiltYet("special dungeons"); }
void SendBurningCrusadeBoxOpen() { sayNotBuiltYet("special dungeons"); }
void SendBurningCrusadeRecovery() { sayNotBuiltYet("special dungeons"); }
void SendBurningCrusadeReward(int, const std::vector<SBurningCrusadeChar>&, const std::vector<SBurningCrusadeChar>&) {
    sayNotBuiltYet("special dungeons");
}
void SendBurningCrusadeRewardPuzzle(int) { sayNotBuiltYet("special dungeons"); }
