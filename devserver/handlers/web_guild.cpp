// The second guild of a player, kept by the web service apart from the guild on the game server. Each day, its members
// can win a dungeon that their master opens, and everybody has three raids. The server sets all rewards, and ignores
// those that a call names.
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
enum MemberStatus { statusNone = 1, statusApplied, statusMember };
enum GuildRole { roleNone, roleMaster, roleMember };
constexpr std::size_t guildsOnPage = 50;
constexpr int pointsPerDungeon = 10;
constexpr std::array raidStartTimes{minutes(600), minutes(960), minutes(1200)};

struct Membership {
    Key id = 0, user = 0;
    bool isMember = false;  // false: has only applied
    std::int32_t points = 0;
    DateTime since{};
};
// The guild's dungeon of the day. It can be won until midnight, and for at least 90 minutes: a battle may last longer
// than the hour that the game allows.
struct WebDungeon {
    Key id = 0;
    std::int32_t stage = 0, gold = 0;
    DateTime since{};
    std::vector<Key> wonBy{};
    bool isOpen(DateTime now) const { return since.day() == now.day() || (since <= now && now < since + minutes(90)); }
};
struct WebGuild {
    Key id = 0;
    std::string name{};
    std::vector<Membership> members{};  // the first one is the master
    WebDungeon dungeon{};
};
const Saved<WebGuild> webGuilds{"web guild"};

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

const WebGuild* findWebGuildOf(const World& world, const User& user) {
    for (auto& [id, guild] : webGuilds.all(world))
        if (find(guild.members, &Membership::user, user.pk())) return &guild;
    return nullptr;
}
WebGuild& webGuildOf(World& world, const User& user) {
    const auto* guild = findWebGuildOf(world, user);
    require(guild, Status::forbidden);
    return webGuilds.edit(world, guild->id);
}
WebGuild& guildLedBy(World& world, const User& user) {
    auto& guild = webGuildOf(world, user);
    require(guild.members.front().user == user.pk(), Status::forbidden);
    return guild;
}
std::size_t sizeOf(const WebGuild& guild) { return std::ranges::count(guild.members, true, &Membership::isMember); }

// Returns the membership that a master's request names: a member's or, if `isMember` is false, an applicant's.
Membership& membershipNamed(WebGuild& guild, const json& params, bool isMember) {
    auto* one = find(guild.members, &Membership::id, numberAt(params, "guild_member_id"));
    require(one && one->isMember == isMember, Status::notFound);
    return *one;
}
void removeFrom(WebGuild& guild, Key user) {
    std::erase_if(guild.members, [&](auto& one) { return one.user == user; });
}

// Lists the guilds, starting with the player's own, since the game reads only the first page.
json listWebGuilds(World& world, User& user, const json&) {
    const auto* own = findWebGuildOf(world, user);
    const auto* me = own ? find(own->members, &Membership::user, user.pk()) : nullptr;
    auto rows = json::array();
    const auto add = [&](const WebGuild& guild) {
        const auto* leader = world.findUser(guild.members.front().user);
        rows.push_back({{"id", guild.id},
                        {"master", leader ? leader->own().nickname.value_or("") : ""},
                        {"name", guild.name},
                        {"member_count", sizeOf(guild)}});
    };
    if (own) add(*own);
    for (auto& [id, guild] : webGuilds.all(world))
        if (&guild != own && rows.size() < guildsOnPage) add(guild);
    return {{"my_guild_id", own ? own->id : 0},
            {"my_guild_member_status_id", !me            ? statusNone
                                          : me->isMember ? statusMember
                                                         : statusApplied},
            {"guild_role_id", !me || !me->isMember          ? roleNone
                              : me == &own->members.front() ? roleMaster
                                                            : roleMember},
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
    const auto& guild = webGuildOf(world, user);
    const auto& me = *find(guild.members, &Membership::user, user.pk());
    require(me.isMember && guild.id == numberAt(params, "guild_id"), Status::forbidden);
    auto rows = json::array();
    for (auto& one : guild.members) {
        const auto* other = world.findUser(one.user);
        if (!other) continue;
        rows.push_back({{"id", one.id},
                        {"guild_member_status_id", one.isMember ? statusMember : statusApplied},
                        {"guild_role_id", &one == &guild.members.front() ? roleMaster
                                          : one.isMember                 ? roleMember
                                                                         : roleNone},
                        {"point", one.points},
                        {"nickname", other->own().nickname.value_or("")},
                        {"level", other->own().level},
                        {"leadersoldier_code", other->own().leadersoldier_code},
                        {"TblUserData_user_pk", one.user},
                        {"guild_id", guild.id},
                        {"created_at", withZone(one.since)}});
    }
    json reply{{"pages", {{"guild_members", rows}}}};
    if (const auto& dungeon = guild.dungeon; dungeon.isOpen(world.now))
        reply["dungeon_info"] = {
            {"dungeon",
             {{"id", dungeon.id}, {"dungeon_table_id", dungeon.stage}, {"created_at", withZone(dungeon.since)}}},
            {"dungeon_clear", std::ranges::count(dungeon.wonBy, user.pk())}};
    return reply;
}

json foundWebGuild(World& world, User& user, const json& params) {
    const auto name = textAt(params, "name");
    require(!findWebGuildOf(world, user), Status::conflict);
    require(isLegible(name) && lengthOf(name) <= Limits::webGuildName && !hasBannedWord(name), Status::conflict);
    for (auto& [id, guild] : webGuilds.all(world)) require(guild.name != name, Status::conflict);
    const auto id = world.nextPk();
    webGuilds.edit(world, id) = {
        .id = id,
        .name = name,
        .members = {{.id = world.nextPk(), .user = user.pk(), .isMember = true, .since = world.now}},
        .dungeon = {}};
    return json::object();
}

json applyToWebGuild(World& world, User& user, const json& params) {
    const auto id = numberAt(params, "guild_id");
    require(webGuilds.find(world, id), Status::notFound);
    require(!findWebGuildOf(world, user), Status::conflict);
    webGuilds.edit(world, id).members.push_back({.id = world.nextPk(), .user = user.pk(), .since = world.now});
    return json::object();
}

// Withdraws an application, or leaves the guild.
json leaveWebGuild(World& world, User& user, const json&) {
    auto& guild = webGuildOf(world, user);
    require(guild.members.front().user != user.pk(), Status::conflict);
    removeFrom(guild, user.pk());
    return json::object();
}

void acceptApplicant(WebGuild& guild, Membership& one) {
    require(sizeOf(guild) < Limits::webGuildMembers, Status::conflict);
    one.isMember = true;
}

json acceptOne(World& world, User& user, const json& params) {
    auto& guild = guildLedBy(world, user);
    acceptApplicant(guild, membershipNamed(guild, params, false));
    return json::object();
}

// Accepts several applicants, whose keys are separated by "|". Those who have withdrawn meanwhile are skipped.
json acceptSeveral(World& world, User& user, const json& params) {
    auto& guild = guildLedBy(world, user);
    const auto keys = "|" + textAt(params, "guild_member_id") + "|";
    for (auto& one : guild.members)
        if (!one.isMember && keys.find(fmt::format("|{}|", one.id)) != keys.npos) acceptApplicant(guild, one);
    return json::object();
}

json rejectApplicant(World& world, User& user, const json& params) {
    auto& guild = guildLedBy(world, user);
    removeFrom(guild, membershipNamed(guild, params, false).user);
    return json::object();
}

json transferLeadership(World& world, User& user, const json& params) {
    auto& guild = guildLedBy(world, user);
    std::swap(guild.members.front(), membershipNamed(guild, params, true));
    return json::object();
}

const Deleting appointWebGuildMaster{[](World& world, const User& user) {
    const auto* found = findWebGuildOf(world, user);
    if (!found) return;
    auto& guild = webGuilds.edit(world, found->id);
    removeFrom(guild, user.pk());
    const auto next = std::ranges::find(guild.members, true, &Membership::isMember);
    if (next == guild.members.end()) return webGuilds.erase(world, guild.id);
    std::rotate(guild.members.begin(), next, next + 1);
}};

// Dungeons

json openDungeon(World& world, User& user, const json&) {
    auto& guild = guildLedBy(world, user);
    require(!guild.dungeon.isOpen(world.now), Status::conflict);
    const auto& drawn = *world.dice.pick(dungeonsOf(0));
    guild.dungeon = {
        .id = world.nextPk(), .stage = drawn.uid, .gold = drawn.rewardValue, .since = world.now, .wonBy = {}};
    return json::object();
}

json winDungeon(World& world, User& user, const json& params) {
    auto& guild = webGuildOf(world, user);
    auto& me = *find(guild.members, &Membership::user, user.pk());
    auto& dungeon = guild.dungeon;
    require(me.isMember && dungeon.isOpen(world.now) && dungeon.id == numberAt(params, "dungeon_id"), Status::notFound);
    require(!std::ranges::count(dungeon.wonBy, user.pk()), Status::conflict);
    dungeon.wonBy.push_back(user.pk());
    me.points += pointsPerDungeon;
    grant(world, user, {Goods::gold, dungeon.gold});
    return json::object();
}

// The raids of a day, which are the same for all players.
struct WebRaid {
    std::int64_t id;
    const dungeonTable* row;
};
WebRaid raidOf(const World& world, int type) {
    const auto id = world.now.day().time_since_epoch().count() * std::int64_t(raidStartTimes.size()) + type;
    return {id, Dice(id).pick(dungeonsOf(type))};
}
std::vector<int> wonToday(const World& world, const User& user) {
    const auto& raids = raidsWon.read(world, user);
    return raids.day.day() == world.now.day() ? raids.won : std::vector<int>();
}

json listRaids(World& world, User& user, const json&) {
    auto rows = json::array();
    for (int type = 0; type < std::ssize(raidStartTimes); ++type) {
        const auto raid = raidOf(world, type);
        rows.push_back({{"id", raid.id},
                        {"clear", std::ranges::count(wonToday(world, user), type)},
                        {"dungeon_table_id", raid.row->uid},
                        {"type", type + 1},  // counted from 1; calls for winRaid() count from 0
                        {"reward", raid.row->rewardValue}});
    }
    return {{"raid_dungeon", rows}};
}

json winRaid(World& world, User& user, const json& params) {
    const auto type = numberAt(params, "type");
    require(type >= 0 && type < std::ssize(raidStartTimes), Status::notFound);
    const auto raid = raidOf(world, static_cast<int>(type));
    require(raid.id == numberAt(params, "dungeon_id"), Status::notFound);
    require(world.now >= DateTime(world.now.day()) + raidStartTimes[type], Status::conflict);
    auto won = wonToday(world, user);
    require(!std::ranges::count(won, type), Status::conflict);
    won.push_back(static_cast<int>(type));
    raidsWon.edit(world, user) = {world.now, won};
    grant(world, user, {Goods::gold, raid.row->rewardValue});
    return json::object();
}

const WebCall webGuildCalls[] = {{"GET /api/guild", listWebGuilds},
                                 {"GET /api/guild/member", listMembers},
                                 {"POST /api/guild", foundWebGuild},
                                 {"POST /api/guild/member/application", applyToWebGuild},
                                 {"POST /api/guild/member/application/status", leaveWebGuild},
                                 {"POST /api/guild/master/member_application", acceptOne},
                                 {"POST /api/guild/master/member_application/all", acceptSeveral},
                                 {"POST /api/guild/master/member_application/status", rejectApplicant},
                                 {"POST /api/guild/master/status", transferLeadership},
                                 {"POST /api/guild/dungeon", openDungeon},
                                 {"POST /api/guild/dungeon/status", winDungeon},
                                 {"GET /api/raid/dungeon", listRaids},
                                 {"POST /api/raid/dungeon", winRaid}};
}
}
