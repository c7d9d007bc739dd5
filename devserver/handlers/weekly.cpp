// The weekly dungeons. They are open at fixed hours. Players can pay with tickets to open one for a while.
#include "data/weekly_hours.h"
#include "devserver/drops.h"
#include "devserver/handler.h"
#include "devserver/run.h"
#include "devserver/separate_message.h"

namespace Server {
namespace {
constexpr int weeklyWon = 1, weeklyLost = 2;

const PerUser<Run> weeklyRuns{"weekly run"};

struct Openings {
    std::vector<SAnCientTemple> paid;
};
const PerUser<Openings> openings{"weekly openings"};
const SeparateMessage<openings, [](const Openings& own) { return C2G_USER_DATA_ANCIENTTEMPLE_ACK{own.paid}; }>
    sendOpenings;

bool isOpenFor(const World& world, const User& user, const CDailyDungeon& row) {
    const auto* paid = find(openings.read(world, user).paid, &SAnCientTemple::map_index, row.Index);
    const auto state = WeeklyHours::stateAt(row, world.now, paid ? paid->closetime : DateTime{});
    return state.status != WeeklyHours::State::closed;
}

// Opens all levels of a dungeon at once, for one price.
C2G_ANCIENTTEMPLE_OPEN_ACK openWeeklyDungeon(World& world, User& user, const C2G_ANCIENTTEMPLE_OPEN_REQ& request) {
    const auto rows = tables().MemDailyDungeon.group(request.Map_Index);
    require(!rows.empty(), ERR_DAILYDUNGEON_NOEXCEL);
    require(user.own().level >= tables().UnlockLevel(Common::eContent::Weekly), ERR_DAILY_DUNGEON_ENTER_FAIL);
    const auto& row = *rows.front();
    require(!isOpenFor(world, user, row), ERR_DAILYDUNGEON_EXIST_OPENDUNGEON);
    const auto tickets = pay(world, user, Goods::tickets, row.OpenCost);
    const auto end = world.now + std::chrono::minutes(row.InjurtTime);

    auto& paid = openings.edit(world, user).paid;
    std::erase_if(paid, [&](auto& one) { return one.closetime <= world.now; });
    paid.push_back({row.Index, end});
    return {.Map_Index = row.Index, .CloseTime = end, .Change_DGTICKET = tickets};
}

C2G_ANCIENTTEMPLE_ENTER_ACK enterWeeklyDungeon(World& world, User& user, const C2G_ANCIENTTEMPLE_ENTER_REQ& request) {
    const CDailyDungeon* row = nullptr;
    for (const auto index : tables().MemDailyDungeon.keys())
        for (const auto* level : tables().MemDailyDungeon.group(index))
            if (level->MapID == request.DungeonID) row = level;
    require(row, ERR_DAILYDUNGEON_NOEXCEL);
    require(user.own().level >= tables().UnlockLevel(Common::eContent::Weekly), ERR_DAILY_DUNGEON_ENTER_FAIL);
    require(isOpenFor(world, user, *row), ERR_DAILYDUNGEON_NOEXIST_OPENDUNGEON);
    requireRoom(user, 1, 1);
    payStageKeys(world, user, row->MapID);
    const auto info =
        openRun(world, weeklyRuns.edit(world, user), row->MapID, drawListedReward(world.dice, row->MapID));
    return {.EnterInfo = {.Drop_ItemCode = info.RewardValue,
                          .Drop_ItemCount = info.RewardCount,
                          .DropItemPos = info.DropMonsterPos,
                          .DropGoldInfo = info.DropGoldInfo,
                          .MapID = info.MapID,
                          .RewardType = info.RewardType}};
}

// There is no response to a defeat, since the game doesn't wait for one.
std::optional<C2G_ANCIENTTEMPLE_REWARD_ACK> finishWeeklyDungeon(World& world, User& user,
                                                                const C2G_ANCIENTTEMPLE_REWARD_REQ& request) {
    const auto run = std::exchange(weeklyRuns.edit(world, user), {});
    if (request.Result == weeklyLost) return {};
    constexpr auto noSuchRun = ERR_NOT_FOUND_DUNGEON_REWARD_INFO;
    require(request.Result == weeklyWon && run.stage && run.stage == request.DungeonID, noSuchRun);
    requireTeam(user, request.EnterSoldierPK, noSuchRun);
    const auto spoils = winRun(world, user, run, request.EnterSoldierPK);
    count(world, user, Deed::weeklyDungeon);
    return C2G_ANCIENTTEMPLE_REWARD_ACK{.RewardGold = user.own().gold,
                                        .EnterSoldierList = spoils.team,
                                        .MaterialItem = spoils.reward.stack,
                                        .Soldier = spoils.reward.soldier(),
                                        .ClearTimetick = request.ClearTimetick,
                                        .UserLevel = user.own().level,
                                        .UserExp = user.own().exp};
}

// A cheat: opens all dungeons until midnight, or closes those that were paid for.
C2G_CHEAT_DAILY_DUNGEON_ACK cheatOpenings(World& world, User& user, const C2G_CHEAT_DAILY_DUNGEON_REQ& request) {
    enum { reset = 1, open, close };
    require(request.Cheat >= reset && request.Cheat <= close, ERR_DAILYDUNGEON_NOEXIST_OPENDUNGEON);
    auto& paid = openings.edit(world, user).paid;
    paid.clear();
    if (request.Cheat == open)
        for (const auto index : tables().MemDailyDungeon.keys()) paid.push_back({index, nextMidnight(world.now)});
    return {.Cheat = request.Cheat};
}

const Handler handlers[] = {openWeeklyDungeon, enterWeeklyDungeon, finishWeeklyDungeon, cheatOpenings};
}
}
