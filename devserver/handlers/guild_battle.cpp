// Guild battles: every day from 12:00 to 22:00, two guilds fight for the ten zones of a map. A player who holds a zone
// defends it and earns points for their guild. The bots in both guilds fight too. Guilds without a battle get random
// results.
#include "data/guild_battle.h"

#include <numeric>
#include <set>

#include "data/pauses.h"
#include "devserver/bots.h"
#include "devserver/defence.h"
#include "devserver/guild.h"
#include "devserver/handler.h"
#include "devserver/rules.h"

using std::chrono::minutes, std::chrono::seconds, std::chrono::days;

namespace Server {
namespace {
constexpr std::int8_t fightsPerDay = 5;
constexpr minutes longestFight{6};  // including loading, and reconnecting after a lost connection
// After a victory, only the winner's guild can occupy the zone for this time. It must be longer than 30 seconds, since
// the game doesn't let the winner open a zone earlier.
constexpr seconds reservation{50};

struct Zone {
    SGuildOccupyInfo info{};
    Key attacker = 0;                      // the player who is attacking the zone; 0: none
    std::map<Key, std::int32_t> health{};  // hit points of wounded defenders, in percent
    DateTime changedAt{};
    std::vector<SGuildBattleSoldier> team{};  // the holder's team when they took the zone

    bool isUnderAttack(DateTime now) const { return attacker && info.occupy_time > now; }
};
struct Side {
    Key guild = 0;
    std::int32_t score = 0;       // without the points of zones that are still held
    std::vector<Key> fighters{};  // members who take part, fixed when the bots first act; empty before
};
struct Match {
    DateTime begins{}, ends{};
    std::array<Side, 2> sides{};
    std::array<Zone, GuildBattle::zones> zones{};
    DateTime nextBotAction{};
    bool isOver = false;

    bool isRunning(DateTime now) const { return begins <= now && now < ends; }
    Side& sideOf(Key guild) { return sides[sides[1].guild == guild]; }
    const Side& sideOf(Key guild) const { return sides[sides[1].guild == guild]; }
    const Side& opponentOf(Key guild) const { return sides[sides[0].guild == guild]; }
    bool holdsZone(Key user) const {
        return std::ranges::any_of(zones, [=](auto& zone) { return zone.info.user_pk == user; });
    }
};
const Saved<Match> matches{"guild battle"};

// A guild's results, under the guild's key.
enum class Ending : std::uint8_t { none, lost, won, drawn };
struct Season {
    std::int32_t win = 0, lose = 0, draw = 0;
    std::int32_t total = 0;  // score of this week
    Ending result = Ending::none;
    std::int32_t score = 0;
    DateTime day{};  // end of the battle that `result` is about
    Key rival = 0;   // opponent in that battle
};
const Saved<Season> seasons{"guild battle season"};
const Shared<DateTime> lastDay{"last guild battle day"};  // the last one for which random results were drawn

struct Warrior {
    Team team{};  // defence that the player has placed; if none of it is left, the best five defend
    std::int8_t board = 0, fights = 0;
    DateTime lookedAt{};           // when the user last looked at a zone's details
    std::int32_t levelOffset = 0;  // how many levels stronger opponents may be; negative: weaker
};
const PerUser<Warrior> warriors{"guild battle warrior"};

DateTime today(const World& world, std::chrono::hours hour) { return DateTime(world.now.day()) + hour; }
bool isPlayer(const World& world, Key user) {
    const auto* one = world.findUser(user);
    return one && !isBot(*one);
}

// Which guilds meet

// Returns whether a battle takes place today, and both guilds still exist.
bool isCurrent(const World& world, const Match& match) {
    return match.ends.day() == world.now.day() &&
           std::ranges::all_of(match.sides, [&](auto& side) { return guilds.find(world, side.guild); });
}

Key matchToday(const World& world, Key guild) {  // 0: none yet
    for (auto& [pk, match] : matches.all(world))
        if (match.sideOf(guild).guild == guild && isCurrent(world, match)) return pk;
    return 0;
}

// Returns the level of opponents against whom the guild's players win two fights of three. Players who have been away
// for a week count only if all have, and bots only if there is no player.
int strengthOf(const World& world, const Guild& guild) {
    std::vector<int> playing, away, bots;
    for (auto& member : guild.members)
        if (const auto* user = world.findUser(member.user)) {
            const bool isActive = user->own().last_access_time + days(7) > world.now;
            auto& group = isBot(*user) ? bots : isActive ? playing : away;
            group.push_back(user->own().level + warriors.read(world, *user).levelOffset);
        }
    const auto& all = !playing.empty() ? playing : !away.empty() ? away : bots;
    return std::accumulate(all.begin(), all.end(), 0) / std::max(1, static_cast<int>(all.size()));
}

// Returns the guilds that have no battle today, and their strength.
std::map<Key, int> idleGuilds(const World& world) {
    std::set<Key> busy;
    for (auto& [pk, match] : matches.all(world))
        if (isCurrent(world, match))
            for (auto& side : match.sides) busy.insert(side.guild);
    std::map<Key, int> idle;
    for (auto& [pk, guild] : guilds.all(world))
        if (!busy.contains(pk)) idle[pk] = strengthOf(world, guild);
    return idle;
}

// Returns the rival for an idle guild; 0: there is none. After today's battle, that is the guild against which a random
// result was drawn. Before, it is the idle guild that is nearest in strength; the previous rival comes last.
Key rivalOf(const World& world, Key guild, const std::map<Key, int>& idle) {
    const auto& season = seasons.read(world, guild);
    if (season.day == today(world, GuildBattle::ends) && guilds.find(world, season.rival)) return season.rival;
    const int strength = idle.at(guild);
    const auto nearest = std::ranges::min_element(idle, {}, [&](auto& other) {
        return std::tuple(other.first == guild, other.first == season.rival, std::abs(other.second - strength));
    });
    return nearest->first == guild ? 0 : nearest->first;
}

// Deletes a guild's battles before it gets a new one: it still has the old one if the rival has disbanded.
void dropMatches(World& world, Key guild) {
    std::vector<Key> old;
    for (auto& [pk, match] : matches.all(world))
        if (match.sideOf(guild).guild == guild) old.push_back(pk);
    for (const auto pk : old) matches.erase(world, pk);
}

// Distributes the zones of a battle whose result was drawn at random: six for the winner, four for the loser.
void distributeZones(const World& world, Match& match) {
    const auto score = [&](int side) { return seasons.read(world, match.sides[side].guild).score; };
    const int winner = score(0) < score(1);
    for (auto& zone : match.zones) {
        zone.info.guild_pk = match.sides[zone.info.occupy_point <= 6 ? winner : 1 - winner].guild;
        zone.info.user_pk = guilds.read(world, zone.info.guild_pk).members.front().user;
        zone.info.occupy_time = match.ends;  // so it earns no points
    }
}

Match& newMatch(World& world, Key guild, Key rival) {
    for (const auto one : {guild, rival}) dropMatches(world, one);
    auto& match = matches.edit(world, world.nextPk());
    match = {.begins = today(world, GuildBattle::begins), .ends = today(world, GuildBattle::ends)};
    match.sides[0].guild = guild;
    match.sides[1].guild = rival;
    // A new guild finds all zones free, as others did at noon. The bots begin two minutes later, so that the first bot
    // that joins the guild takes part.
    const bool isNew = !seasons.find(world, guild) || !seasons.find(world, rival);
    match.nextBotAction = isNew && match.isRunning(world.now) ? world.now + minutes(2) : match.begins + minutes(1);
    match.isOver = match.ends <= world.now;
    for (int point = 0; auto& zone : match.zones) zone.info.occupy_point = ++point;
    if (match.isOver) distributeZones(world, match);
    return match;
}

Match& matchOf(World& world, const Guild& guild) {
    if (const auto existing = matchToday(world, guild.pk)) return matches.edit(world, existing);
    const auto rival = rivalOf(world, guild.pk, idleGuilds(world));
    require(rival != 0, ERR_NULL_INFO_GUILD_BATTLE);
    return newMatch(world, guild.pk, rival);
}

// Returns the guild's members who take part. Until they are fixed, these are the first thirty.
std::vector<Key> fightersOf(const World& world, const Match& match, Key guild) {
    const auto& fixed = match.sideOf(guild).fighters;
    std::vector<Key> all;
    for (auto& member : guilds.read(world, guild).members)
        if ((fixed.empty() || std::ranges::count(fixed, member.user)) && all.size() < GuildBattle::maxFighters)
            all.push_back(member.user);
    return all;
}

const Guild& ownGuild(const World& world, const User& user) {
    return require(findGuildOf(world, user.pk()), ERR_GUILD_NOT_JOIN);
}

// Returns the user's battle. Refuses the request if it isn't running, or the user doesn't take part.
Match& openMatch(World& world, const User& user) {
    const auto& guild = ownGuild(world, user);
    auto& match = matchOf(world, guild);
    require(match.isRunning(world.now), ERR_GUILD_BATTLE_NOT_OCCUPY_TIME);
    require(std::ranges::count(fightersOf(world, match, guild.pk), user.pk()), ERR_GUILD_BATTLE_NOT_OCCUPY_TIME);
    return match;
}

Zone& zoneAt(Match& match, std::int32_t point) {
    require(point >= 1 && point <= GuildBattle::zones, ERR_NULL_INFO_GUILD_BATTLE);
    return match.zones[point - 1];
}

// Changes to zones

// Returns the team that would defend a zone if the user took it now, in the order of places.
std::vector<SGuildBattleSoldier> defendingTeam(const World& world, Key holder) {
    std::vector<SGuildBattleSoldier> all;
    const auto* user = world.findUser(holder);
    if (!user) return all;
    auto team = defenceOf(*user, warriors.read(world, *user).team);
    if (team.soldiers.empty()) team = defenceOf(*user, isBot(*user) ? firstTeam(*user) : bestTeam(*user));
    for (std::size_t i = 0; i < team.soldiers.size(); ++i) {
        const auto& one = team.soldiers[i];
        const auto& worn = team.items[i];
        all.push_back({one.PK, one.Code, one.Level, one.Place, 100, worn.Item_PK, worn.Item_Code,
                       worn.Item_Equiped_Type, worn.Item_Mainoption, worn.Item_Mainvalue, worn.Item_Suboption1,
                       worn.Item_Suboption1value, worn.Item_Suboption2, worn.Item_Suboption2value, worn.Item_Enchant});
    }
    std::ranges::sort(all, {}, &SGuildBattleSoldier::Place);
    return all;
}

// Adds the points that a zone has earned so far to its guild's score, and counts from 0 again.
void settlePoints(Match& match, Zone& zone, DateTime now) {
    if (const int points = GuildBattle::pointsEarned(zone.info, now)) match.sideOf(zone.info.guild_pk).score += points;
    zone.info.occupy_time = zone.changedAt = now;
    zone.attacker = 0;
}

// Gives a zone to a guild. Without a holder (0), it is vacant.
void assignZone(Match& match, Zone& zone, Key guild, Key holder, DateTime now) {
    settlePoints(match, zone, now);
    zone.info.guild_pk = guild;
    zone.info.user_pk = holder;
    zone.info.limited_time = {};
    zone.health.clear();
    zone.team.clear();
}

// Gives a zone to a holder, whose present team defends it from now on.
void occupyZone(const World& world, Match& match, Zone& zone, Key guild, Key holder, DateTime now) {
    assignZone(match, zone, guild, holder, now);
    zone.team = defendingTeam(world, holder);
}

// Gives a zone to the guild that has won it. Somebody from the guild still has to occupy it.
void conquer(Match& match, Zone& zone, Key guild, DateTime now) {
    assignZone(match, zone, guild, 0, now);
    zone.info.limited_time = now + reservation;
}

std::vector<SGuildOccupyInfo> zonesOf(const Match& match) {
    std::vector<SGuildOccupyInfo> all;
    for (auto& zone : match.zones) all.push_back(zone.info);
    return all;
}

C2G_GUILD_BATTLE_OCCUPY_NTF stateFor(const Match& match, Key guild) {
    return {.GuildOccupyInfo = zonesOf(match),
            .myteamscore = match.sideOf(guild).score,
            .otherteamscore = match.opponentOf(guild).score};
}

void sendZones(World& world, const Match& match) {
    for (auto& side : match.sides) sendToMembers(world, guilds.read(world, side.guild), stateFor(match, side.guild));
}

// Returns the defenders who are still standing. Older saves lack the team, which is then the holder's present one.
std::vector<SGuildBattleSoldier> defendersAt(const World& world, const Zone& zone) {
    auto all = zone.team.empty() ? defendingTeam(world, zone.info.user_pk) : zone.team;
    for (auto& one : all)
        if (const auto hurt = zone.health.find(one.PK); hurt != zone.health.end()) one.Hp = hurt->second;
    std::erase_if(all, [](auto& one) { return one.Hp <= 0; });
    return all;
}

// Applies the hit points that a zone's defenders have left after holding out. If all have fallen, the zone is vacant.
void applyWounds(const World& world, Match& match, Zone& zone, const std::vector<std::int32_t>& remainingHp,
                 DateTime now) {
    const auto standing = defendersAt(world, zone);
    require(remainingHp.size() == standing.size(), ERR_GUILD_BATTLE_LOSE_OCCUPY_NULL_HP);
    for (std::size_t i = 0; i < remainingHp.size(); ++i)
        zone.health[standing[i].PK] = std::clamp(remainingHp[i], 0, standing[i].Hp);
    settlePoints(match, zone, now);
    if (defendersAt(world, zone).empty()) assignZone(match, zone, zone.info.guild_pk, 0, now);
}

// Requests

int rankOf(const World& world, Key guild) {
    std::set<std::int32_t> better;
    for (auto& [pk, season] : seasons.all(world))
        if (season.total > seasons.read(world, guild).total && guilds.find(world, pk)) better.insert(season.total);
    return static_cast<int>(better.size()) + 1;
}

SGuildBattleInfo battleInfoOf(const World& world, Key pk) {
    const auto& guild = guilds.read(world, pk);
    const auto& season = seasons.read(world, pk);
    return {.guild_pk = pk,
            .name = guild.name,
            .emblem = guild.emblem,
            .level = static_cast<std::int16_t>(guild.level),
            .win = season.win,
            .lose = season.lose,
            .draw = season.draw,
            .totalscore = season.total,
            .rank = rankOf(world, pk),
            .battle_result = static_cast<std::uint8_t>(season.result),
            .score = season.score};
}

C2G_GUILD_BATTLE_INFO_ACK guildBattleInfo(World& world, User& user, const C2G_GUILD_BATTLE_INFO_REQ&) {
    const auto own = ownGuild(world, user).pk;
    const auto& match = matchOf(world, ownGuild(world, user));
    // The game's window with the day's result shows how many zones each guild held.
    if (match.isOver) world.sendBeforeResponse(user, stateFor(match, own));
    C2G_GUILD_BATTLE_INFO_ACK ack{
        .GuildBattleInfo = {battleInfoOf(world, own), battleInfoOf(world, match.opponentOf(own).guild)},
        .fightcount = warriors.read(world, user).fights,
        .fightcount_max = fightsPerDay};
    for (const auto pk : fightersOf(world, match, own))
        if (const auto* other = world.findUser(pk))
            ack.GuildBattleJoinMember.push_back(
                {pk, other->own().nickname, other->own().level, other->own().leadersoldier_code});
    return ack;
}

C2G_GUILD_BATTLE_RANK_ACK rankGuilds(World& world, User&, const C2G_GUILD_BATTLE_RANK_REQ&) {
    C2G_GUILD_BATTLE_RANK_ACK ack;
    for (auto& [pk, guild] : guilds.all(world))
        ack.GuildBattleRank.push_back(
            {guild.name, guild.emblem, static_cast<std::int16_t>(guild.level), seasons.read(world, pk).total});
    return ack;
}

C2G_GUILD_BATTLE_DEFENCE_SETTING_ACK placeDefence(World& world, User& user,
                                                  const C2G_GUILD_BATTLE_DEFENCE_SETTING_REQ& request) {
    const auto& match = matchOf(world, ownGuild(world, user));
    require(!match.isRunning(world.now), ERR_GUILD_BATTLE_STATE_BATTLE);
    require(!Pauses::isDailyPause(world.now) && world.now < match.begins, ERR_GUILD_BATTLE_NOT_OCCUPY_TIME);
    require(request.BoardType >= 0 && request.BoardType < 3, ERR_ARENA_FAIL_BOARDCHANGE);
    auto& warrior = warriors.edit(world, user);
    warrior.board = request.BoardType;
    warrior.team = checkedTeam(user, request.Soldier_PKList, request.Soldier_PlaceList, ERR_ARENA_FAIL_BOARDCHANGE);
    return {};
}

// Adjusts the strength of later opponents so that the user wins two fights of three.
void adjustOpponentLevel(World& world, User& user, bool won) {
    auto& levelOffset = warriors.edit(world, user).levelOffset;
    levelOffset = std::clamp(levelOffset + (won ? 1 : -2), -20, 20);
}

// Returns the map. A user who asks for it has left their fight, if there was one, and has lost it.
C2G_GUILD_BATTLE_OCCUPY_INFO_ACK guildBattleMap(World& world, User& user, const C2G_GUILD_BATTLE_OCCUPY_INFO_REQ&) {
    const auto own = ownGuild(world, user).pk;
    auto& match = matchOf(world, ownGuild(world, user));
    for (auto& zone : match.zones)
        if (zone.attacker == user.pk()) {
            adjustOpponentLevel(world, user, false);
            settlePoints(match, zone, world.now);
        }
    return {.MyGuildScore = match.sideOf(own).score,
            .EnemyGuildScore = match.opponentOf(own).score,
            .GuildOccupyInfo = zonesOf(match)};
}

C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_ACK zoneDetails(World& world, User& user,
                                                    const C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_REQ& request) {
    const auto& zone = zoneAt(matchOf(world, ownGuild(world, user)), request.OccupyPoint);
    warriors.edit(world, user).lookedAt = world.now;
    const auto* holder = world.findUser(zone.info.user_pk);
    if (!holder) return {};
    const auto board = warriors.read(world, *holder).board;
    return {.GuildBattleDefence = {.user_pk = holder->pk(),
                                   .nickname = holder->own().nickname,
                                   .level = holder->own().level,
                                   .leadersoldier_code = holder->own().leadersoldier_code,
                                   .board_Level = boardLevel(*holder, board),
                                   .board_type = board,
                                   .Soldier = defendersAt(world, zone)}};
}

// Begins a fight for a zone. The game fights the defenders that it saw when the user looked at the zone, so nothing may
// have changed since. A repeated request has no further effect.
C2G_GUILD_BATTLE_START_ACK attackZone(World& world, User& user, const C2G_GUILD_BATTLE_START_REQ& request) {
    auto& match = openMatch(world, user);
    auto& zone = zoneAt(match, request.Point);
    auto& warrior = warriors.edit(world, user);
    if (zone.attacker != user.pk()) {
        require(!match.holdsZone(user.pk()), ERR_GUILD_BATTLE_OCCUPY_IN_SPACE);
        require(!zone.isUnderAttack(world.now), ERR_GUILD_BATTLE_OCCUPY_IN_USER);
        require(
            zone.info.user_pk && zone.info.guild_pk != ownGuild(world, user).pk && zone.changedAt <= warrior.lookedAt,
            ERR_GUILD_BATTLE_ENEMY_TEAM_OCCUPY);
        require(warrior.fights < fightsPerDay, ERR_GUILD_BATTLECOUNT_ISZERO);
        ++warrior.fights;
        settlePoints(match, zone, world.now);
        zone.attacker = user.pk();
        zone.info.occupy_time = world.now + longestFight;
        sendZones(world, match);
    }
    return {.fightcount = warrior.fights, .fightcount_max = fightsPerDay};
}

C2G_GUILD_BATTLE_OCCUPY_ACK occupy(World& world, User& user, const C2G_GUILD_BATTLE_OCCUPY_REQ& request) {
    enum { take = 1, fightWon = 3, fightLost = 4 };
    const auto guild = ownGuild(world, user).pk;
    auto& match = openMatch(world, user);
    auto& zone = zoneAt(match, request.OccupyPoint);
    if (request.OccupyType == take) {
        require(!match.holdsZone(user.pk()), ERR_GUILD_BATTLE_OCCUPY_IN_SPACE);
        require(GuildBattle::canOccupy(zone.info, guild, world.now), ERR_GUILD_BATTLE_ENEMY_TEAM_OCCUPY);
        occupyZone(world, match, zone, guild, user.pk(), world.now);
    } else {
        require(zone.attacker == user.pk(), ERR_GUILD_BATTLE_ENEMY_TEAM_OCCUPY);
        require(request.OccupyType == fightWon || request.OccupyType == fightLost, ERR_NULL_INFO_GUILD_BATTLE);
        adjustOpponentLevel(world, user, request.OccupyType == fightWon);
        if (request.OccupyType == fightWon)
            conquer(match, zone, guild, world.now);
        else
            applyWounds(world, match, zone, request.Hp, world.now);
    }
    sendZones(world, match);
    return {.OccupyPoint = request.OccupyPoint};
}

const Handler handlers[] = {guildBattleInfo, rankGuilds, placeDefence, guildBattleMap, zoneDetails, attackZone, occupy};

const NewDay resetFights{[](World& world, User& user, Day) {
    if (warriors.read(world, user).fights) warriors.edit(world, user).fights = 0;
}};
// Sends the zones too: a player who returns after the battle sees how many each guild has held.
const Loaded sendGuildBattle{[](World& world, User& user) {
    const auto* guild = findGuildOf(world, user.pk());
    if (!guild) return;
    world.send(user, guildBattleHours(world));
    if (const auto match = matchToday(world, guild->pk))
        world.send(user, stateFor(matches.read(world, match), guild->pk));
}};
const ExtraMessages listFights{[](const World& world, const User& user, std::vector<Message>& all) {
    all.push_back(Message::of(
        C2G_GUILD_BATTLE_START_ACK{.fightcount = warriors.read(world, user).fights, .fightcount_max = fightsPerDay}));
}};

// Bots

// Once a guild holds this many zones, its bots take no more. Otherwise its own players would find nobody to fight.
constexpr int maxBotZones = GuildBattle::zones - 3;

// Returns how many zones the bots of each guild take without a fight. The limit is one less than the number of bots in
// the guild with fewer bots, or the larger guild would always win. But it is at least half the number of players in the
// guild with more players, so that they find somebody to fight.
int zonesWithoutFight(const World& world, const Match& match) {
    std::array<int, 2> bots{}, players{};
    for (int side = 0; side < 2; ++side)
        for (const auto one : fightersOf(world, match, match.sides[side].guild))
            ++(isPlayer(world, one) ? players : bots)[side];
    return std::clamp(std::max(std::ranges::min(bots) - 1, std::ranges::max(players) / 2), 1, maxBotZones - 1);
}

// Returns the strength of a team. Doubling its soldiers, their ranks or their levels makes it four times as strong.
int powerOf(const std::vector<SGuildBattleSoldier>& team) {
    int sum = 0;
    for (auto& one : team) sum += static_cast<int>(soldierKind(one.Code).MemRank) * one.Level;
    return sum * sum;
}

// Lets a bot attack a zone. Against another bot, it wins half of its fights whatever their levels are, so that the
// players decide the battle. A player's team holds out more often the stronger it is: two times of three against an
// equal one.
void letBotFight(const World& world, Match& match, Zone& zone, Key guild, Key fighter, DateTime now, Dice& dice) {
    const auto defenders = defendersAt(world, zone);
    const int attack = powerOf(defendingTeam(world, fighter)), defence = 2 * powerOf(defenders);
    const bool wins = isPlayer(world, zone.info.user_pk) ? dice.between(1, attack + defence) <= attack : dice.oneIn(2);
    if (wins) return occupyZone(world, match, zone, guild, fighter, now);
    std::vector<std::int32_t> left;
    for (auto& defender : defenders) left.push_back(defender.Hp * dice.between(50, 100) / 100);
    applyWounds(world, match, zone, left, now);
}

// Called each minute for each guild: one of its bots may take a zone. The first choice is a zone that the guild has won
// and no player has occupied within a minute, then a free one, up to zonesWithoutFight(). Sometimes the bot fights for
// one more.
void letBotAct(const World& world, Match& match, Key guild, DateTime now, Dice& dice) {
    constexpr int minutesBetweenFights = 10;
    auto candidates = fightersOf(world, match, guild);
    std::erase_if(candidates, [&](Key one) { return isPlayer(world, one) || match.holdsZone(one); });
    std::vector<Zone*> won, open, theirs;
    int held = 0;
    for (auto& zone : match.zones) {
        const bool own = zone.info.guild_pk == guild, vacant = !zone.info.user_pk;
        if (own && !vacant) ++held;
        if (own && vacant && zone.changedAt + minutes(1) <= now) won.push_back(&zone);
        if (vacant && zone.changedAt + minutes(2) <= now) open.push_back(&zone);  // its winners come first
        if (!own && !vacant && !zone.isUnderAttack(now)) theirs.push_back(&zone);
    }
    if (candidates.empty() || held >= maxBotZones) return;
    const auto fighter = dice.pick(candidates);
    if (!won.empty()) return occupyZone(world, match, *dice.pick(won), guild, fighter, now);
    const int share = zonesWithoutFight(world, match);
    if (!open.empty() && held < share) return occupyZone(world, match, *dice.pick(open), guild, fighter, now);
    if (held <= share && theirs.size() > 1 && dice.oneIn(minutesBetweenFights))  // leaves one for the players
        letBotFight(world, match, *dice.pick(theirs), guild, fighter, now, dice);
}

void playMinute(const World& world, Match& match, DateTime now) {
    Dice dice(match.sides[0].guild + now.ticks);
    for (auto& side : match.sides)
        if (side.fighters.empty()) side.fighters = fightersOf(world, match, side.guild);
    for (auto& zone : match.zones) {  // a holder who has left the guild loses the zone, unless it is under attack
        const auto side = fightersOf(world, match, zone.info.guild_pk);
        if (zone.info.user_pk && !zone.isUnderAttack(now) && !std::ranges::count(side, zone.info.user_pk))
            assignZone(match, zone, zone.info.guild_pk, 0, now);
    }
    const int first = dice.between(0, 1);  // the guild that can take free zones first
    for (const int side : {first, 1 - first}) letBotAct(world, match, match.sides[side].guild, now, dice);
}

// Lets the bots act for each minute since the last call.
void catchUp(const World& world, Match& match) {
    for (const auto until = std::min(world.now, match.ends); match.nextBotAction <= until;
         match.nextBotAction += minutes(1))
        playMinute(world, match, match.nextBotAction);
}

// Ends of days and weeks

void recordResult(World& world, Key guild, Key rival, int score, int rivalScore, DateTime day) {
    auto& season = seasons.edit(world, guild);
    season.result = score > rivalScore ? Ending::won : score < rivalScore ? Ending::lost : Ending::drawn;
    ++(score > rivalScore ? season.win : score < rivalScore ? season.lose : season.draw);
    season.total += season.score = score;
    season.day = day;
    season.rival = rival;
}

void endMatch(World& world, Match& match) {
    constexpr int gallons[] = {0, 2603, 2601, 2602};  // ids of the texts with the rewards, by Ending
    catchUp(world, match);
    for (auto& zone : match.zones) settlePoints(match, zone, match.ends);
    match.isOver = true;
    for (auto& side : match.sides) {
        if (!guilds.find(world, side.guild)) continue;
        const auto& other = match.opponentOf(side.guild);
        recordResult(world, side.guild, other.guild, side.score, other.score, match.ends);
        const auto reward = rule(gallons[static_cast<int>(seasons.read(world, side.guild).result)]);
        for (const auto one : fightersOf(world, match, side.guild))
            if (isPlayer(world, one)) sendMail(world, world.user(one), {Goods::gallons, reward});
    }
}

void endDueMatches(World& world) {
    std::vector<Key> due;
    for (auto& [pk, match] : matches.all(world))
        if (!match.isOver && match.ends <= world.now) due.push_back(pk);
    for (const auto pk : due) endMatch(world, matches.edit(world, pk));
}

// Draws random results for guilds that had no battle on a day of this week.
void drawRandomResults(World& world, DateTime end) {
    constexpr int minScore = 4'000, maxScore = 15'000;  // usual scores of small and large guilds
    const auto monday =
        today(world, GuildBattle::ends) - days(std::chrono::weekday(world.now.day()).iso_encoding() - 1);
    const auto last = lastDay.read(world);
    for (auto day = std::max(monday, last + days(1)); day <= end; day += days(1)) {
        Dice dice(day.ticks);
        std::vector<Key> idle;
        for (auto& [pk, guild] : guilds.all(world))
            if (const auto lastBattle = seasons.read(world, pk).day; lastBattle < day || lastBattle > end)
                idle.push_back(pk);
        dice.keepRandom(idle, idle.size() / 2 * 2);  // from an odd number, one is left out at random
        for (std::size_t i = 0; i + 1 < idle.size(); i += 2) {
            const int one = dice.between(minScore, maxScore), other = dice.between(minScore, maxScore);
            recordResult(world, idle[i], idle[i + 1], one, other, day);
            recordResult(world, idle[i + 1], idle[i], other, one, day);
        }
    }
    lastDay.edit(world) = end;
}

const EachSecond runGuildBattles{[](World& world) {
    const auto isDue = [&](auto& one) { return !one.second.isOver && one.second.ends <= world.now; };
    if (std::ranges::any_of(matches.all(world), isDue)) world.transact([&] { endDueMatches(world); });

    const auto end = today(world, GuildBattle::ends) - days(world.now < today(world, GuildBattle::ends));
    if (lastDay.read(world) != end && !guilds.all(world).empty())
        world.transact([&] { drawRandomResults(world, end); });

    if (world.now < today(world, GuildBattle::begins) || world.now >= today(world, GuildBattle::ends)) return;
    std::vector<Key> due;
    for (auto& [pk, match] : matches.all(world))
        if (match.isRunning(world.now) && match.nextBotAction <= world.now) due.push_back(pk);
    if (!due.empty())
        world.transact([&] {
            for (const auto pk : due) {
                auto& match = matches.edit(world, pk);
                catchUp(world, match);
                sendZones(world, match);
            }
        });

    std::vector<std::pair<Key, Key>> rivals;
    auto idle = idleGuilds(world);
    for (auto& [pk, guild] : guilds.all(world))
        if (idle.contains(pk) &&
            std::ranges::any_of(guild.members, [&](auto& member) { return isPlayer(world, member.user); }))
            if (const auto other = rivalOf(world, pk, idle)) {
                rivals.push_back({pk, other});
                for (const auto one : {pk, other}) idle.erase(one);
            }
    if (!rivals.empty())
        world.transact([&] {
            for (auto& [one, other] : rivals) newMatch(world, one, other);
        });
}};

const NewWorldDay endGuildBattleDay{[](World& world, Day day) {
    endDueMatches(world);
    std::vector<Key> past, all;
    for (auto& [pk, match] : matches.all(world))
        if (match.ends.day() != world.now.day()) past.push_back(pk);
    for (const auto pk : past) matches.erase(world, pk);
    if (!day.newWeek) return;

    // `crystals` is the id of the text with the first rank's reward. Those of the next ranks follow it, and the last
    // one is for all others.
    constexpr int crystals = 2604, places = 4;
    for (auto& [pk, season] : seasons.all(world))
        if (guilds.find(world, pk)) all.push_back(pk);
    for (const auto pk : all) {
        const auto reward = rule(crystals + std::min(rankOf(world, pk), places) - 1);
        for (auto& member : guilds.read(world, pk).members)
            if (isPlayer(world, member.user)) sendMail(world, world.user(member.user), {Goods::crystals, reward});
    }
    for (const auto pk : all) seasons.edit(world, pk).total = 0;
}};
}

C2G_GUILD_BATTLE_TIME_NTF guildBattleHours(const World& world) {
    return {.BattleTime = today(world, GuildBattle::begins), .BattleEndTime = today(world, GuildBattle::ends)};
}

}
