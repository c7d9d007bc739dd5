#include "devserver/drops.h"
#include "devserver/favours.h"
#include "devserver/handler.h"
#include "devserver/play_events.h"
#include "devserver/rules.h"
#include "devserver/saved.h"
#include "devserver/story.h"

namespace Server {
namespace {
constexpr Key sampleFriend = -1;
constexpr int won = 1, lost = 2;

// A stage that was entered, with all that winning it will bring.
struct Run {
    std::int32_t stage = 0;  // 0: none is open
    Key friendUser = 0;
    Gift reward;
    std::int32_t gold = 0, exp = 0;
};
const PerUser<Run> runs{"story run"};

// None is a team too: a quick entry names nobody.
void requireTeam(User& user, const std::vector<Key>& team, ERR_CODE otherwise) {
    require(team.size() <= 5 && std::set(team.begin(), team.end()).size() == team.size(), otherwise);
    for (const auto pk : team) soldierOf(user, pk, otherwise);
}

// Gives what the friend's leader wears.
std::vector<SItemData> borrow(World& world, User& user, Key pk) {
    if (pk == sampleFriend) require(!user.own().dailybot, ERR_FRIEND_USEDUNGEON);
    if (pk == sampleFriend || !pk) return {};
    require(find(user.data.AcceptFriendList, &SAcceptFriend::frienduser_pk, pk), ERR_FRIEND_USEDUNGEON);
    require(freeAgain(world, user, pk, Favour::fights) <= world.now, ERR_FRIEND_USEDUNGEON);
    const auto& other = require(world.findUser(pk), ERR_FRIEND_USEDUNGEON);
    return wornBy(other, other.own().leadersoldier_pk);
}

// An event's value is the part that it adds.
std::int32_t withBonus(const World& world, EVENT_TYPE type, std::int32_t amount) {
    const auto* event = world.event(type);
    return event ? static_cast<std::int32_t>(amount * (1 + event->value)) : amount;
}

// One of the last wave carries the reward: the boss, if there is one. All others drop gold.
void placeDrops(World& world, std::span<ServerDungeonData* const> enemies, DUNGEON_ENTER_INFO& info) {
    std::vector<const ServerDungeonData*> last;
    std::ranges::copy_if(enemies, back_inserter(last),
                         [&](auto* one) { return one->MemWave == enemies.back()->MemWave; });
    const auto* boss = find(last, &ServerDungeonData::MemBoss, 1);
    const auto* carrier = boss ? *boss : world.dice.pick(last);
    info.DropMonsterPos = carrier->MemMonsterPosition;
    for (const auto* enemy : enemies)
        if (enemy != carrier) {
            const auto gold = withBonus(world, EVENT_TYPE::DUNGEON_GOLD, enemy->MemDropMoney);
            info.DropGoldInfo.push_back({enemy->MemWave, enemy->MemMonsterPosition, gold});
            info.TotalMonsterDropGold += gold;
        }
}

// As the battle and its reward board number it.
std::int32_t kindOf(const Gift& reward) {
    if (reward.goods == Goods::gold) return 12;
    if (reward.goods == Goods::soldier) return 1;
    return itemKind(reward.code).IsEquip() || itemKind(reward.code).IsSkillBook() ? 2 : 3;
}
std::int32_t valueOf(const Gift& reward) { return reward.goods == Goods::gold ? reward.amount : reward.code; }

C2G_DUNGEON_ENTER_ACK enterStage(World& world, User& user, const C2G_DUNGEON_ENTER_REQ& request) {
    const auto stage = request.DungeonID;
    if (!PlayEvents::isFestival(stage)) {
        require(Story::isStage(stage), ERR_NOT_FOUND_DUNGEON_ID);
        require(Story::isOpen(user, stage), ERR_NOTCLEAR_DUNGEON);
    }
    const int coins = PlayEvents::enter(world, user, stage);
    requireRoom(user, 1, 1);
    requireTeam(user, request.EnterSoldierPK, ERR_ENTER_WRONG_SOLDIER);

    const auto enemies = tables().GetDungeonMonsterDB(stage);
    if (!world.event(EVENT_TYPE::FREE_PASS_ALL)) pay(world, user, Goods::keys, enemies.front()->KeyValue);
    auto worn = borrow(world, user, request.FriendPK);

    auto reward = drawReward(world.dice, stage);
    if (reward.goods == Goods::gold) reward.amount = withBonus(world, EVENT_TYPE::DUNGEON_GOLD, reward.amount);
    const auto exp = static_cast<std::int32_t>(enemies.front()->MemEXP);
    DUNGEON_ENTER_INFO info{.MapID = stage,
                            .RewardType = kindOf(reward),
                            .RewardValue = valueOf(reward),
                            .RewardCount = reward.goods == Goods::gold ? 0 : reward.amount,
                            .DungeonExp = withBonus(world, EVENT_TYPE::DUNGEON_EXP, exp)};
    info.AurelPiece = coins;
    placeDrops(world, enemies, info);
    runs.of(world, user) = {stage, request.FriendPK, reward, info.TotalMonsterDropGold, info.DungeonExp};
    return {.EnterInfo = info, .FriendItemList = worn};
}

// A friend who has helped rests until midnight.
void thankFriend(World& world, User& user, Key pk, C2G_REWARD_DUNGEON_CLEAR_ACK& ack) {
    if (pk == sampleFriend) user.own().dailybot = 1;
    if (world.findUser(pk)) {
        ack.Friend_PK = pk;
        ack.NextTime = spend(world, user, pk, Favour::fights);
    }
}

// The game awaits no answer to a defeat.
std::optional<C2G_REWARD_DUNGEON_CLEAR_ACK> clear(World& world, User& user,
                                                  const C2G_REWARD_DUNGEON_CLEAR_REQ& request) {
    const auto run = std::exchange(runs.of(world, user), {});
    if (request.Result == lost) return {};
    constexpr auto amiss = ERR_NOT_FOUND_DUNGEON_REWARD_INFO;  // its popup leads to the lobby
    require(request.Result == won && run.stage && run.stage == request.MapID, amiss);
    require(request.Star >= 1 && request.Star <= 3, amiss);
    requireTeam(user, request.EnterSoldierPKList, amiss);

    grant(world, user, {Goods::gold, run.gold});
    gainExp(world, user, run.exp);
    const auto got = grant(world, user, run.reward);
    SClearDungoenData record{.mapid = run.stage};  // the festival keeps none, and gives no stars
    if (!PlayEvents::isFestival(run.stage))
        record = Story::recordWin(user, run.stage, request.Star, request.ClearTimetick, world.now,
                                  [&] { return world.nextPk(); });

    if (!got.soldiers.empty()) announce(world, user, Gain::SOLDIER_GET_DUNGEON, run.reward.code, run.stage);
    if (!got.items.empty()) announce(world, user, Gain::ITEM_GET_DUNGEON, run.reward.code, run.stage);
    count(world, user, Deed::stageWon, 1, record.mapid);
    for (const auto* enemy : tables().GetDungeonMonsterDB(run.stage))
        count(world, user, Deed::monsters, 1, enemy->MemMonsterCode);

    C2G_REWARD_DUNGEON_CLEAR_ACK ack{.MapID = run.stage,
                                     .Star = request.Star,
                                     .ClearTimetick = request.ClearTimetick,
                                     .RewardGold = user.own().gold,
                                     .RewardType = kindOf(run.reward),
                                     .Value = valueOf(run.reward),
                                     .Soldier = got.soldier(),
                                     .ItemData = got.item(),
                                     .MaterialItem = got.stack,
                                     .ClearDungeon = record,
                                     .UserLevel = user.own().level,
                                     .UserExp = user.own().exp,
                                     .Star_Count = user.data.StarData.dungeon_count,
                                     .DG_Ticket = user.own().DG_Ticket};
    for (const auto pk : request.EnterSoldierPKList) {
        gainExp(user, soldierOf(user, pk), run.exp);
        ack.EnterSoldierList.push_back(soldierOf(user, pk));
    }
    thankFriend(world, user, run.friendUser, ack);
    return ack;
}

const Handler handlers[] = {enterStage, clear};
}
}
