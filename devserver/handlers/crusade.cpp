// The crusade: each day opens one more stage, against another player's team. Soldiers of both sides stay wounded after
// a battle.
#include "data/crusade.h"
#include "data/pauses.h"
#include "devserver/defence.h"
#include "devserver/handler.h"
#include "devserver/ranking.h"
#include "devserver/rules.h"
#include "devserver/run.h"
#include "devserver/separate_message.h"

namespace Server {
namespace {
using Crusade::Obstacle;
constexpr int fullHealth = 100;  // percent of the hit points

struct Opposition {
    SBurningCrusadeAtk player;
    std::vector<SBurningCrusade_Soldier> team;
    std::vector<Defence_SoldierItemData> items;

    bool isStanding() const {
        return std::ranges::any_of(team, [](auto& one) { return one.remainhp > 0; });
    }
    void defeat() {
        for (auto& one : team) one.remainhp = 0;
    }
};
struct Crusader {
    SBurningCrusade progress;
    SEventMaterialItemData pieces;
    std::map<Key, int> wounds;   // hit points left of wounded soldiers, in percent
    Opposition opposition;       // the team at the next stage, or the one beaten last
    std::int32_t openStage = 0;  // stage of the open battle; 0: none
    bool fromLastWeek = false;   // the open battle began last week
};
const PerUser<Crusader> crusaders{"crusade"};
const SeparateMessage<crusaders, [](const Crusader& own) { return C2G_USER_DATA_BURNINGCRUSADE_ACK{own.progress}; }>
    sendCrusadeProgress;
const SeparateMessage<crusaders, [](const Crusader& own) { return C2G_USER_DATA_EVENTMATERIALITEM_ACK{own.pieces}; }>
    sendPuzzlePieces;

const CBurningCrusadeData& stageRow(int stage) { return tables().MemBurningCrusadeList[stage]; }
int hpOf(const Crusader& one, Key soldier) {
    const auto wound = one.wounds.find(soldier);
    return wound == one.wounds.end() ? fullHealth : wound->second;
}

// On Mondays, the stages, the boxes and the opponent are reset and all soldiers are healed. The puzzle pieces stay.
const NewDay resetCrusade{[](World& world, User& user, Day day) {
    auto& own = crusaders.edit(world, user);
    own.progress.user_pk = user.pk();
    own.progress.recoverycount = 0;
    if (!day.newWeek) return;
    own.progress.dungeoncode = own.progress.boxcode = 0;
    own.wounds.clear();
    own.opposition.defeat();
    own.fromLastWeek = own.openStage != 0;
}};

// Finds an opponent for a stage, never the same one twice in a row. The wanted level is 22 percent of the player's
// level at the first stage, 27 percent at the second, and so on. The opponent is drawn from the five players whose
// levels are nearest to it.
Opposition findOpposition(World& world, const User& user, int stage, const Opposition& last) {
    const int wantedLevel = user.own().level * (22 + 5 * stage) / 100;
    std::vector<const User*> others;
    for (auto& [pk, other] : world.users())
        if (pk != user.pk() && !defenceOf(other, arenaTeam(other)).soldiers.empty()) others.push_back(&other);
    if (others.size() > 1 && !last.team.empty())
        std::erase_if(others, [&](auto* one) { return one->pk() == last.team[0].User_PK; });
    std::ranges::stable_sort(others, {}, [&](auto* one) { return std::abs(one->own().level - wantedLevel); });
    constexpr std::size_t maxCandidates = 5;
    others.resize(std::min(others.size(), maxCandidates));
    require(!others.empty(), ERR_ARENA_MATCHFIND_FAIL_NOUSER);

    const auto& other = *world.dice.pick(others);
    const auto defence = defenceOf(other, arenaTeam(other));
    const int board = other.data.ArenaDefenceData.User_BoardType;
    Opposition found{.player = {.user_level = other.own().level,
                                .board_type = board,
                                .board_Level = boardLevel(other, board),
                                .nickname = other.own().nickname,
                                .arena_rank = arenaRank(world, other.pk())},
                     .team = {},
                     .items = defence.items};
    for (auto& one : defence.soldiers)
        found.team.push_back({other.pk(), one.PK, one.Code, one.Level, one.Enchant, one.Place, fullHealth});
    return found;
}

C2G_BURNINGCRUSADE_MATCH_ACK matchCrusade(World& world, User& user, const C2G_BURNINGCRUSADE_MATCH_REQ&) {
    require(user.own().level >= tables().UnlockLevel(Common::eContent::Crusade), ERR_DAILY_DUNGEON_ENTER_FAIL);
    auto& own = crusaders.edit(world, user);
    const Crusade::Progress progress(own.progress);
    const auto obstacle = Crusade::stageObstacle(progress.won, progress, world.now);
    require(!Pauses::isWeeklyPause(world.now), ERR_BURNINGCRUSADE_BLOCK_PAUSETIME);
    require(progress.won < Crusade::stages && obstacle != Obstacle::dayNotReached, ERR_BURNINGCRUSADE_NOENTER_DAY);
    require(obstacle == Obstacle::none, ERR_BURNINGCRUSADE_NOCLEAR_DUNGEON);

    auto& opposition = own.opposition;
    if (!opposition.isStanding()) opposition = findOpposition(world, user, progress.won, opposition);
    C2G_BURNINGCRUSADE_MATCH_ACK ack{
        .MyData = {}, .AtkData = opposition.player, .AtkSoldier = opposition.team, .AtkItem = opposition.items};
    for (auto& soldier : user.data.SoldierDataList)
        ack.MyData.push_back({soldier.soldier_pk, hpOf(own, soldier.soldier_pk)});
    return ack;
}

C2G_BURNINGCRUSADE_ENTER_ACK enterCrusade(World& world, User& user, const C2G_BURNINGCRUSADE_ENTER_REQ&) {
    auto& own = crusaders.edit(world, user);
    require(!Pauses::isWeeklyPause(world.now), ERR_BURNINGCRUSADE_BLOCK_PAUSETIME);
    require(own.opposition.isStanding(), ERR_BURNINGCRUSADE_NOENTER_DUNGEON);
    own.openStage = static_cast<std::int32_t>(stageRow(Crusade::Progress(own.progress).won).DunCode);
    own.fromLastWeek = false;
    payStageKeys(world, user, own.openStage);
    return {};
}

std::int32_t& piecesOf(Crusader& one, int kind) {
    auto& pieces = one.pieces;
    return *std::array{&pieces.item_1, &pieces.item_2, &pieces.item_3}.at(kind - 1);
}

struct Loot {
    std::int32_t gold = 0, kind = 0, count = 0;  // new totals
};
Loot grantLoot(World& world, User& user, std::int32_t stage) {
    const auto& rules = *tables().GetDungeonMonsterDB(stage).front();
    const int gold = world.dice.between(rules.MemMinGold, rules.MemMaxGold), kind = world.dice.between(1, 3);
    return {grant(world, user, {Goods::gold, gold}).total, kind, ++piecesOf(crusaders.edit(world, user), kind)};
}

bool isPercentage(int percent) { return percent >= 0 && percent <= fullHealth; }

// Takes over the hit points that the game reports for both sides. Soldiers who had fallen before can't have taken part.
C2G_BURNINGCRUSADE_REWARD_ACK finishCrusadeBattle(World& world, User& user,
                                                  const C2G_BURNINGCRUSADE_REWARD_REQ& request) {
    constexpr auto noSuchRun = ERR_NOT_FOUND_DUNGEON_REWARD_INFO;  // the popup for this error leads to the lobby
    auto& own = crusaders.edit(world, user);
    const auto stage = std::exchange(own.openStage, 0);
    const bool fromLastWeek = std::exchange(own.fromLastWeek, false), won = request.BattleReward == 0;
    require(stage && (won || request.BattleReward == 1), noSuchRun);
    std::vector<Key> team;
    for (auto& one : request.MyData) {
        require(isPercentage(one.remainhp) && (fromLastWeek || hpOf(own, one.soldier_pk) > 0), noSuchRun);
        team.push_back(one.soldier_pk);
    }
    require(!team.empty(), noSuchRun);
    requireTeam(user, team, noSuchRun);
    if (!fromLastWeek) {
        for (auto& one : request.MyData) own.wounds[one.soldier_pk] = one.remainhp;
        std::erase_if(own.wounds, [](auto& wound) { return wound.second == fullHealth; });
        for (auto& one : request.AtkData) {
            auto& enemy = require(find(own.opposition.team, &SBurningCrusade_Soldier::PK, one.soldier_pk), noSuchRun);
            require(isPercentage(one.remainhp), noSuchRun);
            enemy.remainhp = one.remainhp;
        }
        if (won) {
            own.opposition.defeat();
            own.progress.dungeoncode = stage;
        } else if (!own.opposition.isStanding()) {
            own.opposition.team.front().remainhp = 1;  // the winning side had less than one percent left
        }
    }
    if (!won) return {.ChangeGold = user.own().gold};
    count(world, user, Deed::crusadeStage);
    const auto loot = grantLoot(world, user, stage);
    return {.ChangeGold = loot.gold, .ItemType = loot.kind, .ChangeCount = loot.count};
}

C2G_BURNINGCRUSADE_BOXOPEN_ACK openBox(World& world, User& user, const C2G_BURNINGCRUSADE_BOXOPEN_REQ&) {
    auto& progress = crusaders.edit(world, user).progress;
    const int box = Crusade::Progress(progress).opened;
    require(Crusade::boxObstacle(box, progress, world.now) == Obstacle::none, ERR_BURNINGCRUSADE_NOCLEAR_DUNGEON);
    progress.boxcode = stageRow(box).BoxReward;
    const auto loot = grantLoot(world, user, static_cast<std::int32_t>(stageRow(box).DunCode));
    return {.ChangeGold = loot.gold, .ItemType = loot.kind, .ChangeCount = loot.count};
}

C2G_BURNINGCRUSADE_RECOVERY_ACK healAll(World& world, User& user, const C2G_BURNINGCRUSADE_RECOVERY_REQ&) {
    auto& own = crusaders.edit(world, user);
    require(!own.wounds.empty(), ERR_NOT_SUCCESS_STOREPRODURES);
    const auto left = pay(world, user, Goods::aurelLight, Crusade::healingPrice(own.progress.recoverycount));
    own.wounds.clear();
    return {.ChangeRecoveryCount = ++own.progress.recoverycount, .ChangeAurelLight = left};
}

C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK tradePuzzle(World& world, User& user,
                                                const C2G_BURNINGCRUSADE_REWARDPUZZLE_REQ& request) {
    const int kind = request.itemid;
    require(kind >= 1 && kind <= std::ssize(Crusade::puzzles), ERR_NOFIND_REWARD);
    auto& count = piecesOf(crusaders.edit(world, user), kind);
    require(count >= Crusade::pieces, ERR_ITEM_NOTENOUGH_COUNT);
    count -= Crusade::pieces;
    sendMail(world, user, static_cast<std::int32_t>(Crusade::puzzles[kind - 1].reward));
    return {.ItemType = kind, .ChangeCount = count};
}

const Handler handlers[] = {matchCrusade, enterCrusade, finishCrusadeBattle, openBox, healAll, tradePuzzle};
}
}
