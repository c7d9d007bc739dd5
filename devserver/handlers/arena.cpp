#include "devserver/defence.h"
#include "devserver/handler.h"
#include "devserver/ladder.h"
#include "devserver/rules.h"
#include "devserver/saved.h"

namespace Server {
namespace {
constexpr std::int8_t attacksADay = 5;
constexpr int pageRows = 50, attackPrice = 3462;  // the text that holds it
constexpr std::size_t mostRecords = 20;

struct Fights {
    Key attacked = 0;                         // whose battle has not been reported yet
    std::vector<SArenaBattleRecord> records;  // the oldest first
};
const PerUser<Fights> fights{"arena fights"};
const Shared<Ladder> savedLadder{"arena ladder"};

bool isFolk(const User& user) { return user.own().account_pk == 0; }
bool admitted(const User& user) { return user.own().level >= tables().UnlockLevel(Common::eContent::Arena); }
const CArenaData& bandOf(int seasonRank) {
    return require(tables().GetArenaData(seasonRank), ERR_NOT_SUCCESS_STOREPRODURES);
}

// The folk stand on it before the first player comes.
const Ladder& ladderOf(World& world) {
    if (savedLadder.read(world).places.empty()) {
        auto& ladder = savedLadder.of(world);
        for (auto& [pk, user] : world.users())
            if (isFolk(user) && admitted(user)) ladder.places.push_back({pk, user.own().level * 10});
        ladder.places = ladder.season();
    }
    return savedLadder.read(world);
}

// Defences

Team defendersOf(const User& user) { return isFolk(user) ? firstTeam(user) : user.data.ArenaDefenceData_Soldier; }
bool defends(const User& user) { return admitted(user) && !defenceOf(user, defendersOf(user)).soldiers.empty(); }

ArenaDefence boardOf(const User& user) {
    const auto type = user.data.ArenaDefenceData.User_BoardType;
    return {user.pk(), boardLevel(user, type), type};
}

void storeDefence(User& user, int board, const auto& request, ERR_CODE wrong) {
    require(board >= 0 && board < 3, wrong);
    user.data.ArenaDefenceData.User_BoardType = static_cast<std::int8_t>(board);
    user.data.ArenaDefenceData_Soldier = teamOf(user, request.Soldier_PKList, request.Soldier_PlaceList, wrong);
}

const FillIn defence{[](const World&, const User& user, C2G_USER_DATA_ACK& data) {
    auto now = defenceOf(user, user.data.ArenaDefenceData_Soldier);
    data.ArenaDefenceData = boardOf(user);
    data.ArenaDefenceData_Soldier = std::move(now.soldiers);
    data.ArenaDefenceData_Item = std::move(now.items);
}};

C2G_ARENA_BOARDCHANGE_ACK changeBoard(World&, User& user, const C2G_ARENA_BOARDCHANGE_REQ& request) {
    storeDefence(user, request.BoardType - 1, request, ERR_ARENA_FAIL_BOARDCHANGE);
    return {};
}

// Rankings

// `season` is the order that the score and the season's rank are taken from.
ArenaData entryOf(const User& user, const Ladder& ladder, const Ladder::Order& season) {
    const auto& own = user.own();
    const int rank = Ladder::rankIn(season, user.pk());
    return {.UserPK = user.pk(),
            .Name = own.nickname,
            .Rank = ladder.rank(user.pk()),
            .S_Rank = rank,
            .LeaderSoldier_PK = own.leadersoldier_pk,
            .LeaderSoldier_Enchant = own.leadersoldier_enchant,
            .LeaderSoldier_Level = own.leadersoldier_level,
            .LeaderSoldier_Code = own.leadersoldier_code,
            .AtkCount = user.data.Arena_AtkCount,
            .Lv = own.level,
            .S_Score = rank ? season[rank - 1].score : 0};
}

C2G_ARENA_RANKING_ACK ranking(World& world, User& user, const C2G_ARENA_RANKING_REQ& request) {
    enum { thisWeek, lastWeek, daily, band, friends };
    const int tab = request.TapNum;
    require(tab >= thisWeek && tab <= friends && request.PageNum >= 1, ERR_NOT_SUCCESS_STOREPRODURES);
    const auto& ladder = ladderOf(world);
    const auto season = tab == lastWeek ? ladder.lastWeek : ladder.season();
    const auto bandIn = [&](Key one) { return &bandOf(Ladder::rankIn(season, one)); };
    const auto listed = [&](Key one) {
        if (tab == band) return bandIn(one) == bandIn(user.pk());
        return tab != friends || one == user.pk() ||
               find(user.data.AcceptFriendList, &SAcceptFriend::frienduser_pk, one);
    };
    C2G_ARENA_RANKING_ACK ack;
    for (auto& rung : tab == daily ? ladder.places : season)
        if (const auto* other = world.findUser(rung.user); other && listed(rung.user))
            if (ack.MaxCount++ / pageRows == request.PageNum - 1)
                ack.TopRankList.push_back(entryOf(*other, ladder, season));
    return ack;
}

C2G_ARENA_ENTER_ACK enter(World& world, User& user, const C2G_ARENA_ENTER_REQ&) {
    require(admitted(user), ERR_ARENA_ENTER_NOT_INITIALIZATION);
    const auto& ladder = ladderOf(world);
    auto first = ranking(world, user, {.PageNum = 1});
    return {.MyData = entryOf(user, ladder, ladder.season()),
            .TopRankList = std::move(first.TopRankList),
            .MaxCount = first.MaxCount};
}

C2G_ARENA_BATTLERECORD_ACK records(World& world, User& user, const C2G_ARENA_BATTLERECORD_REQ&) {
    user.data.Arena_MatchCount = 0;
    return {.RecordList = fights.read(world, user).records};
}

// Attacks

// The nine who stand nearest; the game offers them three at a time.
C2G_ARENA_FIND_ACK search(World& world, User& user, const C2G_ARENA_FIND_REQ&) {
    require(admitted(user), ERR_ARENA_ENTER_NOT_INITIALIZATION);
    const auto& ladder = ladderOf(world);
    const auto season = ladder.season();
    const auto place = [&](int rank) { return rank ? rank : static_cast<int>(ladder.places.size()) + 1; };
    const int own = place(ladder.rank(user.pk()));
    std::vector<ArenaData> found;
    for (auto& [pk, other] : world.users())
        if (pk != user.pk() && defends(other) && tables().GetMercenaryData(other.own().leadersoldier_code))
            found.push_back(entryOf(other, ladder, season));
    require(found.size() >= 3, ERR_ARENA_MATCHFIND_FAIL_NOUSER);
    std::ranges::stable_sort(found, {}, [&](auto& one) { return std::abs(place(one.Rank) - own); });
    found.resize(std::min<std::size_t>(9, found.size() / 3 * 3));
    return {.MatchUserDataList = found};
}

// Completes a record by what is known of the other player, and keeps it.
void record(World& world, User& user, const User& other, SArenaBattleRecord battle) {
    const auto& ladder = ladderOf(world);
    const auto& who = other.own();
    auto team = defenceOf(other, defendersOf(other));
    battle.user_pk = user.pk();
    battle.anotheruser_pk = other.pk();
    battle.username = who.nickname;
    battle.anotheruser_level = who.level;
    battle.battletime = world.now;
    battle.userrank = ladder.rank(other.pk());
    battle.user_s_rank = ladder.seasonRank(other.pk());
    battle.AnotherUser_LeaderSoldier_Code = who.leadersoldier_code;
    battle.AnotherUser_LeaderSoldier_Level = who.leadersoldier_level;
    battle.AnotherUser_LeaderSoldier_Enchant = who.leadersoldier_enchant;
    battle.SoldierList = std::move(team.soldiers);
    battle.SoldierItemList = std::move(team.items);
    battle.BoardType = boardOf(other).User_BoardType;
    battle.BoardLevel = boardOf(other).User_BoardLevel;

    auto& kept = fights.of(world, user).records;
    kept.push_back(std::move(battle));
    if (kept.size() > mostRecords) kept.erase(kept.begin());
}

void settle(World& world, User& attacker, User& defender, bool won) {
    ladderOf(world);
    auto& ladder = savedLadder.of(world);
    ladder.seat(defender.pk());
    ladder.seat(attacker.pk());
    const Key winner = (won ? attacker : defender).pk();
    const auto& band = bandOf(ladder.seasonRank(winner));
    const int points = ladder.award(winner, won ? band.WinSeasonPoint : band.DefenceSeasonPoint, band.MaxSeasonPoint);
    const int gap = won ? ladder.overtake(attacker.pk(), defender.pk()) : 0;

    record(world, attacker, defender, {.battlereward = !won, .rankgap = gap, .addscore = won ? points : 0});
    record(world, defender, attacker,
           {.battletype = 1, .battlereward = won, .rankgap = gap, .addscore = won ? 0 : points});
    fights.of(world, attacker).attacked = 0;
    attacker.data.StarData.arena_count += won;
    count(world, attacker, Deed::arenaBattle);
    defender.data.Arena_MatchCount = 1;
    world.tell(defender, C2G_ARENA_BATTLEEND_NTF{});
}

// The team that attacks is the defence from now on.
C2G_ARENA_BATTLESTART_ACK start(World& world, User& user, const C2G_ARENA_BATTLESTART_REQ& request) {
    require(admitted(user), ERR_ARENA_ENTER_NOT_INITIALIZATION);
    require(world.now.timeOfDay().hours().count() != 0, ERR_ARENA_BLOCK_PAUSETIME);
    if (const auto open = fights.read(world, user).attacked; world.findUser(open))
        settle(world, user, world.user(open), false);
    storeDefence(user, request.BoardType, request, ERR_ARENA_FAIL_BATTLESTART);
    const auto& other = require(world.findUser(request.AtkUserPK), ERR_ARENA_BATTLE_NOT_FINDUSER);
    require(other.pk() != user.pk() && defends(other), ERR_ARENA_BATTLE_NOT_FINDUSER);
    if (request.SpendCarat == 1)
        pay(world, user, Goods::crystals, rule(attackPrice), ERR_USER_WANT_CASH);
    else
        require(user.data.Arena_AtkCount-- > 0, ERR_ARENA_NOTENOUGH_ATKCOUNT);
    fights.of(world, user).attacked = other.pk();

    auto team = defenceOf(other, defendersOf(other));
    return {.MatchUserData = boardOf(other),
            .MatchUserSoldierList = std::move(team.soldiers),
            .MatchUserItemList = std::move(team.items),
            .SpendCarat = request.SpendCarat,
            .ChangeCash = user.own().cash,
            .ChangeBuyCash = user.own().buycash};
}

C2G_ARENA_BATTLEEND_ACK finish(World& world, User& user, const C2G_ARENA_BATTLEEND_REQ& request) {
    const auto open = fights.read(world, user).attacked;
    require(open == request.AtkUserPK && world.findUser(open), ERR_ARENA_BATTLE_NOT_FINDUSER);
    settle(world, user, world.user(open), request.BattleReward == 0 && !request.RunAway);
    const auto& ladder = ladderOf(world);
    return {.AfterScore = ladder.score(user.pk()), .AfterRank = ladder.rank(user.pk())};
}

const Handler handlers[] = {enter, changeBoard, search, start, finish, ranking, records};

// Days and seasons

void mail(World& world, User& user, Goods goods, int amount) {
    if (amount <= 0) return;
    const int kind = goods == Goods::medals ? 19 : 4;  // as the table of rewards numbers them
    for (auto& reward : tables().MemMailRewared)
        if (static_cast<int>(reward.Type) == kind && reward.TypeValue == amount) return post(world, user, reward.Code);
    throw std::runtime_error(fmt::format("no mail brings the arena's reward of {}", amount));
}

const NewWorldDay rewards{[](World& world, Day day) {
    if (day.passed == 0 || savedLadder.read(world).places.empty()) return;
    auto& ladder = savedLadder.of(world);
    const auto eachOf = [&](const Ladder::Order& order, auto reward) {
        for (int rank = 0; auto& rung : order) {
            const auto& band = bandOf(++rank);
            if (const auto* user = world.findUser(rung.user); user && !isFolk(*user))
                reward(world.user(rung.user), band);
        }
    };
    const auto today = ladder.season();
    eachOf(today, [&](User& user, auto& band) { mail(world, user, Goods::medals, band.DailyArenaMedal); });
    for (int rank = 0; auto& rung : today) {
        const auto& band = bandOf(++rank);
        ladder.award(rung.user, band.DailySeasonPoint, band.MaxSeasonPoint);
    }
    if (!day.newWeek) return;
    ladder.endSeason();
    eachOf(ladder.lastWeek, [&](User& user, auto& band) {
        mail(world, user, Goods::crystals, band.WeekCash);
        mail(world, user, Goods::medals, band.WeekArenaMedal);
    });
}};

const NewDay attacks{[](World&, User& user, Day) { user.data.Arena_AtkCount = attacksADay; }};

const Leaving leaves{[](World& world, const User& user) { savedLadder.of(world).remove(user.pk()); }};
}
}
