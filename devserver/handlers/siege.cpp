// Town sieges: the server finds an opponent. Players attack the opponent's town in one week, and defend their own
// against the opponent in the next. The soldiers and engines of a player's last siege also defend the player's town
// when others attack it.
#include <nlohmann/json.hpp>

#include "data/pauses.h"
#include "devserver/battle_records.h"
#include "devserver/belongings.h"
#include "devserver/handler.h"
#include "devserver/keys.h"
#include "devserver/rules.h"
#include "devserver/saved.h"
#include "devserver/siege.h"

namespace Server {
namespace {
using SiegeRules::Side;
using SiegeRules::Slots;
constexpr int siegePrice = 2610;  // id of the text with the price
constexpr int honorOfWinner = 30, honorOfLoser = 10;

struct Besieger {
    Key opponent = 0;                                            // opponent whose siege has no result yet; 0: none
    std::int32_t wins = 0, losses = 0, today = 0, repelled = 0;  // sieges won, lost, begun today, and repelled
    std::int32_t board = 0;
    Team team;  // defends the town, together with the engines
    Slots attackers{}, defenders{};
    std::vector<SSiegeBattleRecord> records;  // oldest first
    bool multiplied = false;                  // a cheat: wins count tenfold
    std::int32_t strengthOffset = 0;          // how much stronger opponents are than the score suggests
    bool inDefenceWeek = false;               // the siege against `opponent` began in a defence week
};
const PerUser<Besieger> besiegers{"sieges"};
const Shared<Ladder> savedSiegeLadder{"siege ladder"};

bool mayBesiege(const User& user) { return user.own().level >= tables().UnlockLevel(Common::eContent::Siege); }

const CSiegeRank_Degred& siegeTierAt(int score, int rank) {
    return require(tables().GetSiegeTierData(score, rank), ERR_SIEGE_ISNOTINEXCELDATABASE);
}
std::int32_t siegeTier(int score, int rank) { return siegeTierAt(score, rank).Index; }

// The season

void scoreSiegeBots(World& world, Ladder& ladder) {
    for (auto& [pk, one] : world.users()) {
        if (!isBot(one) || !mayBesiege(one)) continue;
        const int above = one.own().level - tables().UnlockLevel(Common::eContent::Siege);
        ladder.addNewcomer(pk);
        ladder.changeScore(pk, siegeTierAt(0, 0).InitPoint + above * above * 2 / 5 + world.dice.between(-100, 100));
    }
}

const Ladder& siegeLadder(World& world) {
    if (savedSiegeLadder.read(world).places.empty()) scoreSiegeBots(world, savedSiegeLadder.edit(world));
    return savedSiegeLadder.read(world);
}

int scoreOf(const Ladder& ladder, Key user) {
    return ladder.rank(user) ? ladder.score(user) : siegeTierAt(0, 0).InitPoint;
}

// Returns the points that a siege brings or costs, by how many points the opponent is ahead.
const CSiegeRating_Point& stakes(int own, int other) {
    const int ahead = other - own;
    return require(tables().MemSiegeRating_PointList.first(
                       [&](auto& row) { return row.MinValue <= ahead && ahead <= row.MaxValue; }),
                   ERR_SIEGE_ISNOTINEXCELDATABASE);
}

// Ends the season with the week. Bots don't attack, so scoreSiegeBots sets a score that fits their level.
const NewWorldDay endSiegeSeason{[](World& world, Day day) {
    if (!day.newWeek || savedSiegeLadder.read(world).places.empty()) return;
    auto& ladder = savedSiegeLadder.edit(world);
    ladder.endSeason();
    rewardEach(world, ladder.lastWeek, [&](User& user, int score, int rank) {
        const auto& tier = siegeTierAt(score, rank);
        sendMail(world, user, {Goods::crystals, tier.RewardCash});
        sendMail(world, user, {Goods::trophies, tier.RewardTrophy});
        ladder.changeScore(user.pk(), tier.ResetPoint);
    });
    scoreSiegeBots(world, ladder);
}};

const NewDay resetSiegeCount{[](World& world, User& user, Day) { besiegers.edit(world, user).today = 0; }};

const Deleting leaveSiegeLadder{[](World& world, const User& user) { savedSiegeLadder.edit(world).remove(user.pk()); }};

// Defence weeks, in which players defend their own towns, take turns with weeks in which they attack other towns.
bool isDefenceWeek(const World& world) {
    constexpr std::chrono::sys_days someMonday{std::chrono::year(2024) / 4 / 29};
    return std::chrono::floor<std::chrono::weeks>(world.now.day() - someMonday).count() & 1;
}

const FillIn fillSiegeWeek{
    [](const World& world, const User&, C2G_USER_DATA_ACK& data) { data.CheckWeek = isDefenceWeek(world); }};

// Towns

int townBoard(const World& world, const User& user) {
    return isBot(user) ? user.data.ArenaDefenceData.User_BoardType : besiegers.read(world, user).board;
}

// Returns the defence of a user's town. If none of its soldiers are left, the user's best ones take their place, since
// a town without a defence could never be attacked.
Defence townDefence(const World& world, const User& user) {
    const auto& team = besiegers.read(world, user).team;
    const auto defence = defenceOf(user, isBot(user) ? firstTeam(user) : team);
    return defence.soldiers.empty() && !team.empty() ? defenceOf(user, bestTeam(user)) : defence;
}

// Returns slots with as many engines as the user's level allows. The kinds differ from town to town.
Slots defaultSlots(const User& user, Side side) {
    Slots slots{};
    const int level = user.own().level, kinds = std::max(SiegeRules::kindsOpen(side, level), 1);
    for (int place = 0; place < std::ssize(slots); ++place) {
        const int number = static_cast<int>((user.pk() / 1000 + place) % kinds) + 1;
        if (SiegeRules::canPlace(side, level, slots, place, number)) slots[place] = number;
    }
    return slots;
}

Slots slotsOf(const World& world, const User& user, Side side) {
    const auto& own = besiegers.read(world, user);
    return isBot(user) ? defaultSlots(user, side) : side == Side::Siege ? own.attackers : own.defenders;
}

// A preset can start a new player in the middle of a season.
const Created joinMidSeason{[](World& world, User& user, const std::string& preset) {
    const int score = nlohmann::json::parse(preset).at("siegeScore");
    if (!score) return;
    siegeLadder(world);
    savedSiegeLadder.edit(world).addNewcomer(user.pk(), score);
    auto& own = besiegers.edit(world, user);
    own.team = firstTeam(user);
    own.attackers = defaultSlots(user, Side::Siege);
    own.defenders = defaultSlots(user, Side::Garrison);
}};

std::vector<SSiegeWeapon> enginesInTown(const World& world, const User& user, Side side) {
    return enginesAt(world, user, side, slotsOf(world, user, side));
}

Slots checkedSlots(const User& user, Side side, const std::vector<std::int8_t>& numbers,
                   const std::vector<std::int8_t>& places) {
    Slots slots{};
    require(!numbers.empty() && numbers.size() == places.size(), ERR_SIEGE_FAIL_BATTLESTART);
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        require(SiegeRules::canPlace(side, user.own().level, slots, places[i], numbers[i]) && !slots[places[i]],
                ERR_SIEGE_FAIL_BATTLESTART);
        slots[places[i]] = numbers[i];
    }
    return slots;
}

void storeTown(World& world, User& user, const auto& request) {
    require(request.BoardType >= 0 && request.BoardType < 3, ERR_SIEGE_FAIL_BATTLESTART);
    auto& own = besiegers.edit(world, user);
    own.board = request.BoardType;
    own.team = checkedTeam(user, request.Soldier_PK_List, request.Soldier_Place_List, ERR_SIEGE_FAIL_BATTLESTART);
    own.attackers = checkedSlots(user, Side::Siege, request.AtkWeapon_CodeList, request.AtkWeapon_PlaceList);
    own.defenders = checkedSlots(user, Side::Garrison, request.DefWeapon_CodeList, request.DefWeapon_PlaceList);
}

// Rankings

std::vector<SiegeData> rowsOf(const Ranking::Page& page) {
    std::vector<SiegeData> rows;
    for (auto& one : page.rows)
        rows.push_back({.UserPK = one.user,
                        .Name = one.name,
                        .Rank = one.rank,
                        .LeaderSoldier_PK = one.leader,
                        .LeaderSoldier_Enchant = one.leaderEnchant,
                        .LeaderSoldier_Level = one.leaderLevel,
                        .LeaderSoldier_Code = one.leaderCode,
                        .Score = one.score,
                        .Level = one.level});
    return rows;
}

void loseOpenSiege(World& world, User& user);

// Returns the siege's lobby. A user who asks for it has left their siege, if there was one, and has lost it.
C2G_SIEGE_MYDATA_ACK siegeLobby(World& world, User& user, const C2G_SIEGE_MYDATA_REQ&) {
    require(mayBesiege(user), ERR_SIEGE_NOUSE);
    loseOpenSiege(world, user);
    const auto& ladder = siegeLadder(world);
    const auto& own = besiegers.read(world, user);
    const auto first = Ranking(world, ladder.byScore(), siegeTier).page(user, Ranking::Filter::all, 1);
    return {.Siege_AtkWinCount = own.wins,
            .Siege_AtkLoseCount = own.losses,
            .MyRank = {scoreOf(ladder, user.pk()), ladder.seasonRank(user.pk())},
            .TopRankList = rowsOf(first),
            .MaxCount = first.count};
}

C2G_SIEGE_RANKING_ACK siegeRanking(World& world, User& user, const C2G_SIEGE_RANKING_REQ& request) {
    enum { season = 10, lastWeek = 11, tier = 13, friends = 14 };
    const int tab = request.TapNum;
    require((tab == season || tab == lastWeek || tab == tier || tab == friends) && request.PageNum >= 1,
            ERR_NOT_SUCCESS_STOREPRODURES);
    const auto& ladder = siegeLadder(world);
    const auto filter = tab == tier      ? Ranking::Filter::sameTier
                        : tab == friends ? Ranking::Filter::friends
                                         : Ranking::Filter::all;
    const auto page = Ranking(world, tab == lastWeek ? ladder.lastWeek : ladder.byScore(), siegeTier)
                          .page(user, filter, request.PageNum);
    return {.TopRankList = rowsOf(page), .MaxCount = page.count};
}

C2G_SIEGE_BATTLERECORD_ACK siegeRecords(World& world, User& user, const C2G_SIEGE_BATTLERECORD_REQ&) {
    user.data.Siege_MatchCount = 0;
    return {.SiegeBattleRecordDataList = besiegers.read(world, user).records};
}

C2G_SIEGE_SEARCH_DETAIL_ACK siegeDetails(World& world, User&, const C2G_SIEGE_SEARCH_DETAIL_REQ& request) {
    return publicBelongings<C2G_SIEGE_SEARCH_DETAIL_ACK>(world, request.Search_User_PK);
}

// Sieges

int pointsForWin(const World& world, const User& user, const CSiegeRating_Point& atStake) {
    return atStake.PlusScore * (besiegers.read(world, user).multiplied ? 10 : 1);
}

// Draws one of the five opponents that are nearest by score and level, but none much further off than the nearest.
// Strong players begin each season with a low score, which alone would lead them to weak opponents for weeks.
const User& drawOpponent(World& world, const User& user) {
    const auto& ladder = siegeLadder(world);
    const int above = user.own().level - tables().UnlockLevel(Common::eContent::Siege);
    const int score = scoreOf(ladder, user.pk()) + above * besiegers.read(world, user).strengthOffset;
    std::vector<std::pair<int, const User*>> others;
    for (auto& [pk, other] : world.users())
        if (pk != user.pk() && mayBesiege(other) && !townDefence(world, other).soldiers.empty())
            others.emplace_back(
                std::abs(scoreOf(ladder, pk) - score) + 10 * std::abs(other.own().level - user.own().level), &other);
    require(!others.empty(), ERR_SIEGE_BATTLE_NOT_FINDUSER);
    std::ranges::stable_sort(others, {}, [](auto& one) { return one.first; });
    std::vector<const User*> near;
    for (auto& [distance, other] : others)
        if (near.size() < 5 && distance <= others.front().first + 100) near.push_back(other);
    return *world.dice.pick(near);
}

void recordSiege(World& world, User& user, const User& other, SSiegeBattleRecord siege) {
    const auto standing = Ranking(world, siegeLadder(world).byScore(), siegeTier).standing(other);
    siege.AnotherUser_Level = other.own().level;
    siege.Def_Weapon = enginesInTown(world, other, Side::Garrison);
    siege.Atk_Weapon = enginesInTown(world, other, Side::Siege);
    siege.BoardType = townBoard(world, other);
    siege.BoardLevel = boardLevel(other, siege.BoardType);
    siege.user_s_score = standing.score;
    addBattleRecord(besiegers.edit(world, user).records, siege, user, standing, townDefence(world, other), world.now);
}

void settleSiege(World& world, User& attacker, User& defender, bool won) {
    const auto& before = siegeLadder(world);
    const int attackerScore = scoreOf(before, attacker.pk()), defenderScore = scoreOf(before, defender.pk());
    const auto &forAttacker = stakes(attackerScore, defenderScore), &forDefender = stakes(defenderScore, attackerScore);
    auto& ladder = savedSiegeLadder.edit(world);
    ladder.addNewcomer(attacker.pk(), attackerScore);
    ladder.addNewcomer(defender.pk(), defenderScore);
    const int gained =
        ladder.changeScore(attacker.pk(), won ? pointsForWin(world, attacker, forAttacker) : -forAttacker.MinusScore);
    const int defended = ladder.changeScore(defender.pk(), won ? -forDefender.MinusScore : forDefender.PlusScore);
    const bool inDefenceWeek = besiegers.read(world, attacker).inDefenceWeek;
    const std::int8_t ownType = inDefenceWeek ? 1 : 0, otherType = inDefenceWeek ? 2 : 1;
    recordSiege(world, attacker, defender, {.battletype = ownType, .battlereward = !won, .AddScore = gained});
    recordSiege(world, defender, attacker, {.battletype = otherType, .battlereward = won, .AddScore = defended});

    auto& own = besiegers.edit(world, attacker);
    own.opponent = 0;
    // The steps of 2 and 4 balance when the user wins two sieges of three.
    own.strengthOffset = std::clamp(own.strengthOffset + (won ? 2 : -4), -30, 30);
    ++(won ? own.wins : own.losses);
    attacker.data.StarData.townbattle_count += won;
    count(world, attacker, Deed::siege);

    auto& held = besiegers.edit(world, defender).repelled;
    held += !won;
    defender.data.Siege_MatchCount = 1;
    world.send(defender, C2G_SIEGE_BATTLEEND_NTF{.InvadeSiege = 1, .Siege_DefWinCount = held});
}

void loseOpenSiege(World& world, User& user) {
    if (const auto open = besiegers.read(world, user).opponent; open && world.findUser(open))
        settleSiege(world, user, world.user(open), false);
}

// Saves the team and the engines as the user's own town. An earlier siege without a result is lost.
void prepareSiege(World& world, User& user, const auto& request) {
    loseOpenSiege(world, user);
    storeTown(world, user, request);
}

template <class Ack>
Ack beginSiege(World& world, User& user, const User& other) {
    auto& own = besiegers.edit(world, user);
    own.opponent = other.pk();
    own.inDefenceWeek = isDefenceWeek(world);
    ++own.today;
    const auto& ladder = siegeLadder(world);
    const int score = scoreOf(ladder, other.pk());
    const auto& atStake = stakes(scoreOf(ladder, user.pk()), score);
    auto team = townDefence(world, other);
    const int board = townBoard(world, other);
    return {.MatchUser_Defence = {.User_PK = other.pk(),
                                  .User_Name = other.own().nickname,
                                  .User_Level = other.own().level,
                                  .User_Leadersoldier_Code = other.own().leadersoldier_code,
                                  .User_BoardLevel = boardLevel(other, board),
                                  .User_BoardType = static_cast<std::int8_t>(board),
                                  .Def_Unit = enginesInTown(world, other, Side::Garrison),
                                  .Atk_Unit = enginesInTown(world, other, Side::Siege),
                                  .ExpectScore = pointsForWin(world, user, atStake),
                                  .ExpectScoreL = atStake.MinusScore,
                                  .Score = score},
            .MatchUser_Soldier = std::move(team.soldiers),
            .MatchUser_SoldierItem = std::move(team.items),
            .MatchUser_Rank = ladder.seasonRank(other.pk())};
}

C2G_SIEGE_STARTBATTLE_ACK besiege(World& world, User& user, const C2G_SIEGE_STARTBATTLE_REQ& request) {
    require(mayBesiege(user), ERR_SIEGE_NOUSE);
    require(!Pauses::isWeeklyPause(world.now), ERR_SIEGE_BLOCK_PAUSETIME);
    prepareSiege(world, user, request);
    if (request.SpendCarat == 1)
        pay(world, user, Goods::crystals, rule(siegePrice));
    else
        pay(world, user, Goods::siegeKeys, 1);
    auto ack = beginSiege<C2G_SIEGE_STARTBATTLE_ACK>(world, user, drawOpponent(world, user));
    ack.SpendCarat = request.SpendCarat;
    ack.ChangeCash = user.own().cash;
    ack.ChangeBuyCash = user.own().buycash;
    return ack;
}

// A cheat: besieges the town of a named player, at any hour and without a key.
C2G_CHEAT_SIEGE_BATTLESTART_ACK cheatSiege(World& world, User& user, const C2G_CHEAT_SIEGE_BATTLESTART_REQ& request) {
    require(mayBesiege(user), ERR_SIEGE_NOUSE);
    const auto isNamed = [&](auto& one) { return one.second.own().nickname == request.Nickname; };
    const auto found = std::ranges::find_if(world.users(), isNamed);
    require(found != world.users().end(), ERR_SIEGE_BATTLE_NOT_FINDUSER);
    const auto& other = found->second;
    require(other.pk() != user.pk(), ERR_CHEAT_TOWNMATCH_NICKNAME_ISSELF);
    require(mayBesiege(other) && !townDefence(world, other).soldiers.empty(), ERR_SIEGE_BATTLE_NOT_FINDUSER);
    prepareSiege(world, user, request);
    return beginSiege<C2G_CHEAT_SIEGE_BATTLESTART_ACK>(world, user, other);
}

// Adds the bonus for the user's VIP level. The fraction of the result is rounded up or down at random.
int withVipBonus(World& world, const User& user, int amount) {
    const auto more = tables().GetVipOtherData(Common::eVipContents::eSigeRewardPlus, user.own().vip_level);
    return (amount * (100 + (more ? more->Value : 0)) + world.dice.between(0, 99)) / 100;
}

// Grants wooden cogs, and by chance iron and brass ones. From level 40 on, a golden cog can replace the brass one.
std::vector<SMaterialItemData> grantCogs(World& world, User& user) {
    const bool golden = user.own().level >= 40 && world.dice.between(0, 1);
    const std::pair<std::int32_t, int> cogs[] = {{50031, world.dice.between(1, 3)},
                                                 {50032, world.dice.between(0, 1)},
                                                 {golden ? 50034 : 50033, world.dice.between(0, 3) / 3}};
    std::vector<SMaterialItemData> stacks;
    for (auto& [code, amount] : cogs)
        if (amount) stacks.push_back(gainStones(world, user, code, withVipBonus(world, user, amount)));
    return stacks;
}

C2G_SIEGE_ENDBATTLE_ACK endSiege(World& world, User& user, const C2G_SIEGE_ENDBATTLE_REQ& request) {
    const auto open = besiegers.read(world, user).opponent;
    require(open && open == request.OtherUserPK && world.findUser(open), ERR_SIEGE_BATTLE_ALREADYCOMPLETE);
    const bool won = request.BattleReward == 0 && !request.RunAway;
    settleSiege(world, user, world.user(open), won);
    const int honor = withVipBonus(world, user, won ? honorOfWinner : honorOfLoser);
    return {.ChangeHonor = grant(world, user, {Goods::honor, honor}).total,
            .Siege_AtkCount = besiegers.read(world, user).today,
            .ChangeMaterialItem = won ? grantCogs(world, user) : std::vector<SMaterialItemData>{},
            .ChangeScore = scoreOf(siegeLadder(world), user.pk())};
}

// Fills up the siege keys. Each missing key costs as much as a siege without a key.
C2G_SIEGEKEY_RESET_ACK fillKeys(World& world, User& user, const C2G_SIEGEKEY_RESET_REQ&) {
    const int missing = maxKeys(user, KeyKind::siege) - keysOf(user, world.now).siege_key_count;
    require(missing > 0, ERR_NOT_SUCCESS_STOREPRODURES);
    pay(world, user, Goods::crystals, missing * rule(siegePrice));
    grant(world, user, {Goods::siegeKeys, missing});
    return {.UpdateCash = user.own().cash, .UpdateBuyCash = user.own().buycash, .KeyData = keysOf(user, world.now)};
}

const Handler handlers[] = {siegeLobby, siegeRanking, siegeRecords, siegeDetails,
                            besiege,    cheatSiege,   endSiege,     fillKeys};
}

void multiplySiegePoints(World& world, User& user, bool on) { besiegers.edit(world, user).multiplied = on; }
}
