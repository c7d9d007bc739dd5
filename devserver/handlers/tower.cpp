// The destiny tower: its floors are won one after the other, each only once, for the prize that its row names.
#include "data/tower_floors.h"
#include "devserver/handler.h"
#include "devserver/run.h"
#include "devserver/saved.h"

namespace Server {
namespace {
const PerUser<Run> climbs{"tower run"};

C2G_DESINTY_TOWER_ENTER_ACK enterFloor(World& world, User& user, const C2G_DESINTY_TOWER_ENTER_REQ& request) {
    const auto floor = request.DungeonID;
    const auto* base = tables().GetDungeonBaseData(floor);
    const auto enemies = tables().GetDungeonMonsterDB(floor);
    require(base && isTowerFloor(*base) && !enemies.empty(), ERR_NOT_FOUND_DUNGEON_ID);
    const auto isWon = [&](std::int64_t one) { return find(user.data.DestinyTowerList, &SDestinyTower::mapid, one); };
    require(!isWon(floor), ERR_DESTINYTOWER_REPETITION_ENTER);
    require(floor % 100 == 1 || isWon(floor - 1), ERR_NOTCLEAR_DUNGEON);
    requireRoom(user, 1, 1);
    payStageKeys(world, user, floor);
    count(world, user, Deed::towerTry);
    const auto prize = drawGift(world.dice, Gift::ofMail(enemies.front()->MemGachaCode));
    return {.Info = openRun(world, climbs.edit(world, user), floor, prize, Gold::none)};
}

// There is no response to a defeat, since the game doesn't wait for one.
std::optional<C2G_DESTINYTOWER_CLEAR_ACK> finishFloor(World& world, User& user,
                                                      const C2G_DESTINYTOWER_CLEAR_REQ& request) {
    const auto run = std::exchange(climbs.edit(world, user), {});
    if (!request.win) return {};
    constexpr auto noSuchRun = ERR_NOT_FOUND_DUNGEON_REWARD_INFO;
    require(run.stage, noSuchRun);
    requireTeam(user, request.EnterSoldierPKList, noSuchRun);
    const auto spoils = winRun(world, user, run, request.EnterSoldierPKList);
    const bool hasCode = run.reward.code;  // otherwise the response has the new total
    constexpr int gold = 4;
    return C2G_DESTINYTOWER_CLEAR_ACK{.DastinyTowerData = user.data.DestinyTowerList.emplace_back(
                                          SDestinyTower{user.pk(), world.nextPk(), run.stage, world.now}),
                                      .SoldierData = spoils.reward.soldier(),
                                      .ItemData = spoils.reward.item(),
                                      .Type = run.reward.goods == Goods::gold ? gold : kindOf(run.reward),
                                      .Value = hasCode ? 0 : spoils.reward.total,
                                      .EnterSoldierList = spoils.team,
                                      .UserLevel = user.own().level,
                                      .UserExp = user.own().exp,
                                      .MaterialItem = spoils.reward.stack};
}

const Handler handlers[] = {enterFloor, finishFloor};
}
}
