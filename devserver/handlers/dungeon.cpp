// Battles for the stages of the story, the hell stages and the festival: the entry, the result, and the friend who
// helps.
#include "devserver/drops.h"
#include "devserver/favours.h"
#include "devserver/handler.h"
#include "devserver/hell.h"
#include "devserver/play_events.h"
#include "devserver/raid.h"
#include "devserver/run.h"
#include "devserver/saved.h"
#include "devserver/story.h"

namespace Server {
namespace {
constexpr Key sampleFriend = -1;  // key of the helper that the game offers to everybody once a day
constexpr int won = 1, lost = 2;

const PerUser<Run> runs{"story run"};

// Refuses the request unless this friend can help now. Returns the items that the friend's leader wears.
std::vector<SItemData> helperItems(World& world, User& user, Key pk) {
    if (pk == sampleFriend) require(!user.own().dailybot, ERR_FRIEND_USEDUNGEON);
    if (pk == sampleFriend || !pk) return {};
    require(find(user.data.AcceptFriendList, &SAcceptFriend::frienduser_pk, pk), ERR_FRIEND_USEDUNGEON);
    require(availableFrom(world, user, pk, Favour::borrowLeader) <= world.now, ERR_FRIEND_USEDUNGEON);
    const auto& other = require(world.findUser(pk), ERR_FRIEND_USEDUNGEON);
    return wornBy(other, other.own().leadersoldier_pk);
}

C2G_DUNGEON_ENTER_ACK enterStage(World& world, User& user, const C2G_DUNGEON_ENTER_REQ& request) {
    const auto stage = request.DungeonID;
    if (!PlayEvents::isFestival(stage)) {
        require(Story::isStage(stage) || Story::isHell(stage), ERR_NOT_FOUND_DUNGEON_ID);
        require(Story::isOpen(user, stage), ERR_NOTCLEAR_DUNGEON);
        require(!Story::isHell(stage) || hasHellTries(user, stage), ERR_DAILY_DUNGEON_MAX_ENTER);
    }
    const int coins = PlayEvents::enter(world, user, stage);
    requireRoom(user, 1, 1);
    requireTeam(user, request.EnterSoldierPK, ERR_ENTER_WRONG_SOLDIER);

    payStageKeys(world, user, stage);
    auto worn = helperItems(world, user, request.FriendPK);

    auto& run = runs.edit(world, user);
    auto info = openRun(world, run, stage, drawStoryReward(world.dice, stage));
    info.AurelPiece = coins;
    run.friendUser = request.FriendPK;
    return {.EnterInfo = info, .FriendItemList = worn};
}

// A friend who has helped isn't available again before midnight.
void markHelperUsed(World& world, User& user, Key pk, C2G_REWARD_DUNGEON_CLEAR_ACK& ack) {
    if (pk == sampleFriend) user.own().dailybot = 1;
    if (world.findUser(pk)) {
        ack.Friend_PK = pk;
        ack.NextTime = useFavour(world, user, pk, Favour::borrowLeader);
    }
}

// There is no response to a defeat, since the game doesn't wait for one.
std::optional<C2G_REWARD_DUNGEON_CLEAR_ACK> finishStage(World& world, User& user,
                                                        const C2G_REWARD_DUNGEON_CLEAR_REQ& request) {
    const auto run = std::exchange(runs.edit(world, user), {});
    if (request.Result == lost) return {};
    constexpr auto noSuchRun = ERR_NOT_FOUND_DUNGEON_REWARD_INFO;  // the popup for this error leads to the lobby
    require(request.Result == won && run.stage && run.stage == request.MapID, noSuchRun);
    require(request.Star >= 1 && request.Star <= 3, noSuchRun);
    requireTeam(user, request.EnterSoldierPKList, noSuchRun);

    const auto spoils = winRun(world, user, run, request.EnterSoldierPKList);
    SClearDungoenData record{.mapid = run.stage};  // stays empty for the festival, which has no records or stars
    if (!PlayEvents::isFestival(run.stage))
        record = Story::recordWin(user, run.stage, request.Star, request.ClearTimetick, world.now,
                                  [&] { return world.nextPk(); });
    count(world, user, Deed::stageWon, 1, record.mapid);

    C2G_REWARD_DUNGEON_CLEAR_ACK ack{.MapID = run.stage,
                                     .Star = request.Star,
                                     .ClearTimetick = request.ClearTimetick,
                                     .RewardGold = user.own().gold,
                                     .RewardType = kindOf(run.reward),
                                     .Value = valueOf(run.reward),
                                     .Soldier = spoils.reward.soldier(),
                                     .ItemData = spoils.reward.item(),
                                     .MaterialItem = spoils.reward.stack,
                                     .EnterSoldierList = spoils.team,
                                     .ClearDungeon = record,
                                     .UserLevel = user.own().level,
                                     .UserExp = user.own().exp,
                                     .Star_Count = user.data.StarData.dungeon_count,
                                     .DG_Ticket = user.own().DG_Ticket};
    markHelperUsed(world, user, run.friendUser, ack);
    if (const auto beast = Raids::wake(world, user, run.stage, record.clearcount == 1)) {
        ack.RaidCreate = 1;
        ack.RaidRoomInfo = *beast;
    }
    return ack;
}

const Handler handlers[] = {enterStage, finishStage};
}
}
