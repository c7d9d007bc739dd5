// The second guild of a player, kept by the web service apart from the guild on the game server. Each day, its members
// can win a dungeon that their master opens, and everybody has three raids. The server sets all rewards.
#include "data/limits.h"
#include "data/text_tables.h"
#include "devserver/handler.h"
#include "devserver/saved.h"
#include "devserver/text.h"
#include "devserver/web_call.h"
#include "engine/clock.h"

using nlohmann::json;
using std::chrono::minutes;

namespace Server {
namespace {
enum Standing { notIn = 1, hasApplied, isIn };
enum Role { noRole, leads, follows };
constexpr std::size_t bandsOnPage = 50;
constexpr int pointsOfHunt = 10;
constexpr std::array raidsBegin{minutes(600), minutes(960), minutes(1200)};

struct Membership {
    Key id = 0, user = 0;
    bool isMember = false;  // false: has only applied
    std::int32_t points = 0;
    DateTime since{};
};
// The guild's dungeon of the day. It can be won until midnight, and for at least 90 minutes: a battle may last longer
// than the hour that the game allows.
struct Hunt {
    Key id = 0;
    std::int32_t stage = 0, gold = 0;
    DateTime since{};
    std::vector<Key> wonBy{};
    bool lasts(DateTime now) const { return since.day() == now.day() || (since <= now && now < since + minutes(90)); }
};
struct Band {
    Key id = 0;
    std::string name{};
    std::vector<Membership> members{};  // the first one is the master
    Hunt hunt{};
};
const Saved<Band> bands{"web guild"};

struct WebRaids {
    DateTime day{};
    std::vector<int> won{};
};
const PerUser<WebRaids> raidsWon{"web raids"};

std::vector<const dungeonTable*> dungeonsOf(std::int32_t difficulty) {
    MgrTable::AddAssetTable<dungeonTable>("HollinPrefabs/DungeonTable");
    return MgrTable::GetList(&dungeonTable::difficult, difficulty);
}

// Guilds

const Band* findBandOf(const World& world, const User& user) {
    for (auto& [id, band] : bands.all(world))
        if (find(band.members, &Membership::user, user.pk())) return &band;
    return nullptr;
}
Band& bandOf(World& world, const User& user) {
    const auto* band = findBandOf(world, user);
    require(band, Status::forbidden);
    return bands.edit(world, band->id);
}
Band& ledBy(World& world, const User& user) {
    auto& band = bandOf(world, user);
    require(band.members.front().user == user.pk(), Status::forbidden);
    return band;
}
std::size_t sizeOf(const Band& band) { return std::ranges::count(band.members, true, &Membership::isMember); }

// Returns the membership that a master's request names: a member's or, if `isMember` is false, an applicant's.
Membership& membershipNamed(Band& band, const json& params, bool isMember) {
    auto* one = find(band.members, &Membership::id, numberAt(params, "guild_member_id"));
    require(one && one->isMember == isMember, Status::notFound);
    return *one;
}
void dropFrom(Band& band, Key user) {
    std::erase_if(band.members, [&](auto& one) { return one.user == user; });
}

// Lists the guilds, starting with the player's own, since the game reads only the first page.
json listBands(World& world, User& user, const json&) {
    const auto* own = findBandOf(world, user);
    const auto* me = own ? find(own->members, &Membership::user, user.pk()) : nullptr;
    auto rows = json::array();
    const auto add = [&](const Band& band) {
        const auto* leader = world.findUser(band.members.front().user);
        rows.push_back({{"id", band.id},
                        {"master", leader ? leader->own().nickname.value_or("") : ""},
                        {"name", band.name},
                        {"member_count", sizeOf(band)}});
    };
    if (own) add(*own);
    for (auto& [id, band] : bands.all(world))
        if (&band != own && rows.size() < bandsOnPage) add(band);
    return {{"my_guild_id", own ? own->id : 0},
            {"my_guild_member_status_id", !me            ? notIn
                                          : me->isMember ? isIn
                                                         : hasApplied},
            {"guild_role_id", !me || !me->isMember          ? noRole
                              : me == &own->members.front() ? leads
                                                            : follows},
            {"pages", {{"guilds", rows}}}};
}

std::string withZone(DateTime time) {
    const auto zone = std::chrono::duration_cast<minutes>(Clock::zone()).count();
    const auto date = time.date();
    const auto clock = time.timeOfDay();
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}{}{:02}:{:02}", int(date.year()), unsigned(date.month()),
                       unsigned(date.day()), clock.hours().count(), clock.minutes().count(), clock.seconds().count(),
                       zone < 0 ? '-' : '+', std::abs(zone) / 60, std::abs(zone) % 60);
}

json listMembers(World& world, User& user, const json& params) {
    const auto& band = bandOf(world, user);
    const auto& me = *find(band.members, &Membership::user, user.pk());
    require(me.isMember && band.id == numberAt(params, "guild_id"), Status::forbidden);
    auto rows = json::array();
    for (auto& one : band.members) {
        const auto* other = world.findUser(one.user);
        if (!other) continue;
        rows.push_back({{"id", one.id},
                        {"guild_member_status_id", one.isMember ? isIn : hasApplied},
                        {"guild_role_id", &one == &band.members.front() ? leads
                                          : one.isMember                ? follows
                                                                        : noRole},
                        {"point", one.points},
                        {"nickname", other->own().nickname.value_or("")},
                        {"level", other->own().level},
                        {"leadersoldier_code", other->own().leadersoldier_code},
                        {"TblUserData_user_pk", one.user},
                        {"guild_id", band.id},
                        {"created_at", withZone(one.since)}});
    }
    json reply{{"pages", {{"guild_members", rows}}}};
    if (const auto& hunt = band.hunt; hunt.lasts(world.now))
        reply["dungeon_info"] = {
            {"dungeon", {{"id", hunt.id}, {"dungeon_table_id", hunt.stage}, {"created_at", withZone(hunt.since)}}},
            {"dungeon_clear", std::ranges::count(hunt.wonBy, user.pk())}};
    return reply;
}

json foundBand(World& world, User& user, const json& params) {
    const auto name = textAt(params, "name");
    require(!findBandOf(world, user), Status::conflict);
    require(isLegible(name) && lengthOf(name) <= Limits::webGuildName && !hasBannedWord(name), Status::conflict);
    for (auto& [id, band] : bands.all(world)) require(band.name != name, Status::conflict);
    const auto id = world.nextPk();
    bands.edit(world, id) = {
        .id = id,
        .name = name,
        .members = {{.id = world.nextPk(), .user = user.pk(), .isMember = true, .since = world.now}},
        .hunt = {}};
    return json::object();
}

json applyToBand(World& world, User& user, const json& params) {
    const auto id = numberAt(params, "guild_id");
    require(bands.find(world, id), Status::notFound);
    require(!findBandOf(world, user), Status::conflict);
    bands.edit(world, id).members.push_back({.id = world.nextPk(), .user = user.pk(), .since = world.now});
    return json::object();
}

// Withdraws an application, or leaves the guild.
json leaveBand(World& world, User& user, const json&) {
    auto& band = bandOf(world, user);
    require(band.members.front().user != user.pk(), Status::conflict);
    dropFrom(band, user.pk());
    return json::object();
}

void takeIn(Band& band, Membership& one) {
    require(sizeOf(band) < Limits::webGuildMembers, Status::conflict);
    one.isMember = true;
}

json takeInOne(World& world, User& user, const json& params) {
    auto& band = ledBy(world, user);
    takeIn(band, membershipNamed(band, params, false));
    return json::object();
}

// Accepts several applicants, whose keys are separated by "|". Those who have withdrawn meanwhile are skipped.
json takeInAll(World& world, User& user, const json& params) {
    auto& band = ledBy(world, user);
    const auto keys = "|" + textAt(params, "guild_member_id") + "|";
    for (auto& one : band.members)
        if (!one.isMember && keys.find(fmt::format("|{}|", one.id)) != keys.npos) takeIn(band, one);
    return json::object();
}

json turnAway(World& world, User& user, const json& params) {
    auto& band = ledBy(world, user);
    dropFrom(band, membershipNamed(band, params, false).user);
    return json::object();
}

json handOver(World& world, User& user, const json& params) {
    auto& band = ledBy(world, user);
    std::swap(band.members.front(), membershipNamed(band, params, true));
    return json::object();
}

const Leaving bandSuccession{[](World& world, const User& user) {
    const auto* known = findBandOf(world, user);
    if (!known) return;
    auto& band = bands.edit(world, known->id);
    dropFrom(band, user.pk());
    const auto next = std::ranges::find(band.members, true, &Membership::isMember);
    if (next == band.members.end()) return bands.erase(world, band.id);
    std::rotate(band.members.begin(), next, next + 1);
}};

// Dungeons

json openHunt(World& world, User& user, const json&) {
    auto& band = ledBy(world, user);
    require(!band.hunt.lasts(world.now), Status::conflict);
    const auto& drawn = *world.dice.pick(dungeonsOf(0));
    band.hunt = {.id = world.nextPk(), .stage = drawn.uid, .gold = drawn.rewardValue, .since = world.now, .wonBy = {}};
    return json::object();
}

json winHunt(World& world, User& user, const json& params) {
    auto& band = bandOf(world, user);
    auto& me = *find(band.members, &Membership::user, user.pk());
    auto& hunt = band.hunt;
    require(me.isMember && hunt.lasts(world.now) && hunt.id == numberAt(params, "dungeon_id"), Status::notFound);
    require(!std::ranges::count(hunt.wonBy, user.pk()), Status::conflict);
    hunt.wonBy.push_back(user.pk());
    me.points += pointsOfHunt;
    grant(world, user, {Goods::gold, hunt.gold});
    return json::object();
}

// The raids of a day, which are the same for all players.
struct WebRaid {
    std::int64_t id;
    const dungeonTable* row;
};
WebRaid raidOf(const World& world, int type) {
    const auto id = world.now.day().time_since_epoch().count() * std::int64_t(raidsBegin.size()) + type;
    return {id, Dice(id).pick(dungeonsOf(type))};
}
std::vector<int> wonToday(const World& world, const User& user) {
    const auto& raids = raidsWon.read(world, user);
    return raids.day.day() == world.now.day() ? raids.won : std::vector<int>();
}

json listRaids(World& world, User& user, const json&) {
    auto rows = json::array();
    for (int type = 0; type < std::ssize(raidsBegin); ++type) {
        const auto raid = raidOf(world, type);
        rows.push_back({{"id", raid.id},
                        {"clear", std::ranges::count(wonToday(world, user), type)},
                        {"dungeon_table_id", raid.row->uid},
                        {"type", type + 1},
                        {"reward", raid.row->rewardValue}});
    }
    return {{"raid_dungeon", rows}};
}

json winRaid(World& world, User& user, const json& params) {
    const auto type = numberAt(params, "type");
    require(type >= 0 && type < std::ssize(raidsBegin), Status::notFound);
    const auto raid = raidOf(world, static_cast<int>(type));
    require(raid.id == numberAt(params, "dungeon_id"), Status::notFound);
    require(world.now >= DateTime(world.now.day()) + raidsBegin[type], Status::conflict);
    auto won = wonToday(world, user);
    require(!std::ranges::count(won, type), Status::conflict);
    won.push_back(static_cast<int>(type));
    raidsWon.edit(world, user) = {world.now, won};
    grant(world, user, {Goods::gold, raid.row->rewardValue});
    return json::object();
}

const WebCall webGuildCalls[] = {{"GET /api/guild", listBands},
                                 {"GET /api/guild/member", listMembers},
                                 {"POST /api/guild", foundBand},
                                 {"POST /api/guild/member/application", applyToBand},
                                 {"POST /api/guild/member/application/status", leaveBand},
                                 {"POST /api/guild/master/member_application", takeInOne},
                                 {"POST /api/guild/master/member_application/all", takeInAll},
                                 {"POST /api/guild/master/member_application/status", turnAway},
                                 {"POST /api/guild/master/status", handOver},
                                 {"POST /api/guild/dungeon", openHunt},
                                 {"POST /api/guild/dungeon/status", winHunt},
                                 {"GET /api/raid/dungeon", listRaids},
                                 {"POST /api/raid/dungeon", winRaid}};
}
}
