// The arena: players attack the defences that others have stored, and take their places on the ladder.
#include "data/limits.h"
#include "data/pauses.h"
#include "devserver/battle_records.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"

namespace Server {
namespace {
constexpr std::int8_t attacksPerDay = Limits::arenaAttacks;
constexpr int attackPrice = 3462;  // id of the text with the price

struct Fights {
    Key opponent = 0;                         // opponent whose battle has no result yet; 0: none
    std::vector<SArenaBattleRecord> records;  // oldest first
    std::int32_t rankOffset = 0;              // opponents are about this many places below the user; negative: above
};
const PerUser<Fights> fights{"arena fights"};
const Shared<Ladder> savedLadder{"arena ladder"};

bool mayEnterArena(const User& user) { return user.own().level >= tables().UnlockLevel(Common::eContent::Arena); }
const CArenaData& arenaTierAt(int rank) { return require(tables().GetArenaData(rank), ERR_NOT_SUCCESS_STOREPRODURES); }
std::int32_t arenaTier(int, int rank) { return arenaTierAt(rank).Rank; }

// Bots don't attack in the arena. Instead, each season this gives them a score that fits their level. A player at the
// top of the ladder who wins all attacks of a week gets a higher score.
void scoreArenaBots(const World& world, Ladder& ladder) {
    for (auto& [pk, user] : world.users())
        if (isBot(user) && mayEnterArena(user)) {
            ladder.addNewcomer(pk);
            ladder.changeScore(pk, user.own().level * 9);
        }
}

// Returns the ladder. It is filled with the bots when it is first used.
const Ladder& ladderOf(World& world) {
    if (savedLadder.read(world).places.empty()) {
        auto& ladder = savedLadder.edit(world);
        scoreArenaBots(world, ladder);
        ladder.places = ladder.byScore();
    }
    return savedLadder.read(world);
}

// Defences

// Returns the user's defence. If none of its soldiers are left, the user's best ones take their place, since a place
// without a defence could never be taken.
Defence arenaDefence(const World& world, const User& user) {
    const auto team = arenaTeam(user);
    const bool gone = team.empty() && savedLadder.read(world).rank(user.pk());
    return defenceOf(user, gone ? bestTeam(user) : team);
}
bool canBeAttacked(const World& world, const User& user) {
    return mayEnterArena(user) && !arenaDefence(world, user).soldiers.empty();
}

ArenaDefence boardOf(const User& user) {
    const auto type = user.data.ArenaDefenceData.User_BoardType;
    return {user.pk(), boardLevel(user, type), type};
}

void storeDefence(User& user, int board, const auto& request, ERR_CODE error) {
    require(board >= 0 && board < 3, error);
    user.data.ArenaDefenceData.User_BoardType = static_cast<std::int8_t>(board);
    user.data.ArenaDefenceData_Soldier = checkedTeam(user, request.Soldier_PKList, request.Soldier_PlaceList, error);
}

const FillIn fillArenaDefence{[](const World&, const User& user, C2G_USER_DATA_ACK& data) {
    auto defence = defenceOf(user, user.data.ArenaDefenceData_Soldier);
    data.ArenaDefenceData = boardOf(user);
    data.ArenaDefenceData_Soldier = std::move(defence.soldiers);
    data.ArenaDefenceData_Item = std::move(defence.items);
}};

C2G_ARENA_BOARDCHANGE_ACK changeBoard(World&, User& user, const C2G_ARENA_BOARDCHANGE_REQ& request) {
    storeDefence(user, request.BoardType - 1, request, ERR_ARENA_FAIL_BOARDCHANGE);
    return {};
}

// Rankings

// Rank is the place on the ladder, S_Rank the rank in the season.
ArenaData entryOf(const Standing& one, const Ladder& ladder) {
    return {.UserPK = one.user,
            .Name = one.name,
            .Rank = ladder.rank(one.user),
            .S_Rank = one.rank,
            .LeaderSoldier_PK = one.leader,
            .LeaderSoldier_Enchant = one.leaderEnchant,
            .LeaderSoldier_Level = one.leaderLevel,
            .LeaderSoldier_Code = one.leaderCode,
            .Lv = one.level,
            .S_Score = one.score};
}

C2G_ARENA_RANKING_ACK ranking(World& world, User& user, const C2G_ARENA_RANKING_REQ& request) {
    enum { thisWeek, lastWeek, daily, tier, friends };
    const int tab = request.TapNum;
    require(tab >= thisWeek && tab <= friends && request.PageNum >= 1, ERR_NOT_SUCCESS_STOREPRODURES);
    const auto& ladder = ladderOf(world);
    const auto season = ladder.byScore();
    const Ranking ranking(world, tab == lastWeek ? ladder.lastWeek : tab == daily ? ladder.places : season, arenaTier);
    const auto filter = tab == tier      ? Ranking::Filter::sameTier
                        : tab == friends ? Ranking::Filter::friends
                                         : Ranking::Filter::all;
    const auto page = ranking.page(user, filter, request.PageNum);
    C2G_ARENA_RANKING_ACK ack{.MaxCount = page.count};
    for (auto& one : page.rows) {
        auto& entry = ack.TopRankList.emplace_back(entryOf(one, ladder));
        if (tab == daily) entry.S_Rank = Ladder::rankIn(season, one.user);
    }
    return ack;
}

void loseOpenAttack(World& world, User& user);

// Returns the arena's lobby. A user who asks for it has left their attack, if there was one, and has lost it.
C2G_ARENA_ENTER_ACK enter(World& world, User& user, const C2G_ARENA_ENTER_REQ&) {
    require(mayEnterArena(user), ERR_ARENA_ENTER_NOT_INITIALIZATION);
    loseOpenAttack(world, user);
    const auto& ladder = ladderOf(world);
    auto first = ranking(world, user, {.PageNum = 1});
    auto own = entryOf(Ranking(world, ladder.byScore(), arenaTier).standing(user), ladder);
    own.AtkCount = user.data.Arena_AtkCount;
    return {.MyData = own, .TopRankList = std::move(first.TopRankList), .MaxCount = first.MaxCount};
}

C2G_ARENA_BATTLERECORD_ACK records(World& world, User& user, const C2G_ARENA_BATTLERECORD_REQ&) {
    user.data.Arena_MatchCount = 0;
    return {.RecordList = fights.read(world, user).records};
}

// Attacks

// Returns up to nine opponents: those closest to the place at which the user wins two attacks of three, and the player
// one place above the user. The game shows them three at a time. A newcomer to the ladder starts with players of three
// quarters of their level.
C2G_ARENA_FIND_ACK search(World& world, User& user, const C2G_ARENA_FIND_REQ&) {
    require(mayEnterArena(user), ERR_ARENA_ENTER_NOT_INITIALIZATION);
    const auto& ladder = ladderOf(world);
    const Ranking season(world, ladder.byScore(), arenaTier);
    const auto place = [&](int rank) { return rank ? rank : static_cast<int>(ladder.places.size()) + 1; };
    const int rank = ladder.rank(user.pk()), own = place(rank);
    const bool newcomer = !rank;
    if (newcomer) {  // settle() continues from this offset after the first attack
        const int level = user.own().level * 3 / 4;
        const auto first =
            std::ranges::find_if(ladder.places, [&](auto& one) { return world.user(one.user).own().level <= level; });
        fights.edit(world, user).rankOffset = static_cast<std::int32_t>(first - ladder.places.begin()) + 1 - own;
    }
    const int middle = own + fights.read(world, user).rankOffset;
    std::vector<ArenaData> found;
    for (auto& [pk, other] : world.users())
        if (pk != user.pk() && canBeAttacked(world, other) && tables().GetMercenaryData(other.own().leadersoldier_code))
            found.push_back(entryOf(season.standing(other), ladder));
    require(found.size() >= 3, ERR_ARENA_MATCHFIND_FAIL_NOUSER);
    std::ranges::stable_sort(found, {}, [&](auto& one) {
        const int otherPlace = place(one.Rank);
        return otherPlace == own - 1 && !newcomer ? 0 : std::abs(otherPlace - middle);
    });
    found.resize(std::min<std::size_t>(9, found.size() / 3 * 3));
    return {.MatchUserDataList = found};
}

void addArenaRecord(World& world, User& user, const User& other, SArenaBattleRecord battle) {
    const auto& ladder = ladderOf(world);
    const auto board = boardOf(other);
    battle.anotheruser_level = other.own().level;
    battle.userrank = ladder.rank(other.pk());
    battle.BoardType = board.User_BoardType;
    battle.BoardLevel = board.User_BoardLevel;
    addBattleRecord(fights.edit(world, user).records, battle, user,
                    Ranking(world, ladder.byScore(), arenaTier).standing(other), arenaDefence(world, other), world.now);
}

void settle(World& world, User& attacker, User& defender, bool won) {
    ladderOf(world);
    auto& ladder = savedLadder.edit(world);
    const bool newcomer = !ladder.rank(attacker.pk());
    ladder.addNewcomer(defender.pk());
    ladder.addNewcomer(attacker.pk());
    const Key winner = (won ? attacker : defender).pk();
    const auto& tier = arenaTierAt(ladder.rank(winner));
    const int points =
        ladder.addPoints(winner, won ? tier.WinSeasonPoint : tier.DefenceSeasonPoint, tier.MaxSeasonPoint);
    const int gap = won ? ladder.overtake(attacker.pk(), defender.pk()) : 0;
    // If the attacker had no rank before, the record has the new rank itself, like the result window of the game.
    const int risen = won && newcomer ? ladder.rank(attacker.pk()) : gap;

    addArenaRecord(world, attacker, defender, {.battlereward = !won, .rankgap = risen, .addscore = won ? points : 0});
    addArenaRecord(world, defender, attacker,
                   {.battletype = 1, .battlereward = won, .rankgap = gap, .addscore = won ? 0 : points});
    auto& own = fights.edit(world, attacker);
    own.opponent = 0;
    const int rank = ladder.rank(attacker.pk()), last = static_cast<int>(ladder.places.size());
    // `rankOffset` counts from the user's place, which has just risen by `gap`. The steps of 4 and 8 balance when the
    // user wins two attacks of three.
    own.rankOffset = std::clamp(own.rankOffset + gap + (won ? -4 : 8), 1 - rank, last - rank);
    attacker.data.StarData.arena_count += won;
    count(world, attacker, Deed::arenaBattle);
    defender.data.Arena_MatchCount = 1;
    world.send(defender, C2G_ARENA_BATTLEEND_NTF{});
}

void loseOpenAttack(World& world, User& user) {
    if (const auto open = fights.read(world, user).opponent; world.findUser(open))
        settle(world, user, world.user(open), false);
}

// Starts an attack, whose team also becomes the user's defence. An earlier attack without a result is lost.
template <class Ack>
Ack attack(World& world, User& user, int board, Key opponentPk, const auto& request) {
    loseOpenAttack(world, user);
    storeDefence(user, board, request, ERR_ARENA_FAIL_BATTLESTART);
    const auto& other = require(world.findUser(opponentPk), ERR_ARENA_BATTLE_NOT_FINDUSER);
    require(other.pk() != user.pk() && canBeAttacked(world, other), ERR_ARENA_BATTLE_NOT_FINDUSER);
    fights.edit(world, user).opponent = other.pk();
    auto team = arenaDefence(world, other);
    return {.MatchUserData = boardOf(other),
            .MatchUserSoldierList = std::move(team.soldiers),
            .MatchUserItemList = std::move(team.items)};
}

C2G_ARENA_BATTLESTART_ACK start(World& world, User& user, const C2G_ARENA_BATTLESTART_REQ& request) {
    require(mayEnterArena(user), ERR_ARENA_ENTER_NOT_INITIALIZATION);
    require(!Pauses::isDailyPause(world.now), ERR_ARENA_BLOCK_PAUSETIME);
    auto ack = attack<C2G_ARENA_BATTLESTART_ACK>(world, user, request.BoardType, request.AtkUserPK, request);
    if (request.SpendCarat == 1)
        pay(world, user, Goods::crystals, rule(attackPrice), ERR_USER_WANT_CASH);
    else
        require(user.data.Arena_AtkCount-- > 0, ERR_ARENA_NOTENOUGH_ATKCOUNT);
    ack.SpendCarat = request.SpendCarat;
    ack.ChangeCash = user.own().cash;
    ack.ChangeBuyCash = user.own().buycash;
    return ack;
}

// A cheat: attacks the player on a given place of the ladder at any hour, even if none of the day's attacks is left.
C2G_CHEAT_ARENA_BATTLESTART_ACK cheatAttack(World& world, User& user, const C2G_CHEAT_ARENA_BATTLESTART_REQ& request) {
    const auto& places = ladderOf(world).places;
    const bool exists = request.MatchPK >= 1 && request.MatchPK <= std::ssize(places);
    const auto opponentPk = exists ? places[request.MatchPK - 1].user : 0;
    auto& left = user.data.Arena_AtkCount;
    if (left > 0) --left;
    const int board = user.data.ArenaDefenceData.User_BoardType;
    return attack<C2G_CHEAT_ARENA_BATTLESTART_ACK>(world, user, board, opponentPk, request);
}

C2G_CHEAT_ARENAMATCH_RESET_ACK cheatAttacks(World&, User& user, const C2G_CHEAT_ARENAMATCH_RESET_REQ&) {
    user.data.Arena_AtkCount = attacksPerDay;
    return {.Arena_AtkCount = attacksPerDay};
}

C2G_ARENA_BATTLEEND_ACK finish(World& world, User& user, const C2G_ARENA_BATTLEEND_REQ& request) {
    const auto open = fights.read(world, user).opponent;
    require(open == request.AtkUserPK && world.findUser(open), ERR_ARENA_BATTLE_NOT_FINDUSER);
    settle(world, user, world.user(open), request.BattleReward == 0 && !request.RunAway);
    const auto& ladder = ladderOf(world);
    return {.AfterScore = ladder.score(user.pk()), .AfterRank = ladder.rank(user.pk())};
}

const Handler handlers[] = {enter, changeBoard, search, start, finish, ranking, records, cheatAttack, cheatAttacks};

// Days and seasons

const NewWorldDay payArenaRewards{[](World& world, Day day) {
    if (day.passed == 0 || savedLadder.read(world).places.empty()) return;
    auto& ladder = savedLadder.edit(world);
    const auto today = ladder.byScore();
    rewardEach(world, today, [&](User& user, int, int rank) {
        sendMail(world, user, {Goods::medals, arenaTierAt(rank).DailyArenaMedal});
    });
    for (int rank = 0; auto& rung : today) {
        const auto& tier = arenaTierAt(++rank);
        ladder.addPoints(rung.user, tier.DailySeasonPoint, tier.MaxSeasonPoint);
    }
    if (!day.newWeek) return;
    ladder.endSeason();
    rewardEach(world, ladder.lastWeek, [&](User& user, int, int rank) {
        sendMail(world, user, {Goods::crystals, arenaTierAt(rank).WeekCash});
        sendMail(world, user, {Goods::medals, arenaTierAt(rank).WeekArenaMedal});
    });
    scoreArenaBots(world, ladder);
}};

const NewDay resetArenaAttacks{[](World&, User& user, Day) { user.data.Arena_AtkCount = attacksPerDay; }};

const Deleting leaveArenaLadder{[](World& world, const User& user) { savedLadder.edit(world).remove(user.pk()); }};
}

int arenaRank(World& world, Key user) { return ladderOf(world).rank(user); }

}
