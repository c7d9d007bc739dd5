// The folk in guilds. They have guilds of their own, from content/server/guilds.json. Those who share a guild with a
// player attend during the day, donate gold and find puzzle pieces. Masters among them answer applicants, and folk
// without a guild join those of players.
#include <nlohmann/json.hpp>

#include "devserver/chat.h"
#include "devserver/folk.h"
#include "devserver/guild.h"
#include "devserver/rules.h"

using nlohmann::json;
using std::chrono::minutes, std::chrono::seconds;

namespace Server {
namespace {
constexpr int goldPerLevel = 100;  // donated each day, for each level of the donor
constexpr int daysPerPiece = 3;    // days between two puzzle pieces, on average
constexpr seconds decisionDelay{20};
constexpr minutes visitInterval{10};
constexpr std::size_t maxApplicants = 3;
constexpr int placesForPlayers = 4;  // places that the folk don't take in a player's guild

const json& folkGuilds() {
    static const auto all = json::parse(serverContent("guilds.json"), nullptr, true, true);
    return all;
}

Key keyOfFolk(const json& name) {
    if (const auto* one = find(folk(), &Folk::name, name.get<std::string>())) return one->pk;
    throw std::runtime_error("none of the folk is called " + name.dump());
}

// Uses the master's key for the guild, so that it is recognised after a restart.
Guild makeGuild(const World& world, const json& seed) {
    const auto& buildings = seed.at("buildings");
    const auto level = [&](int building) { return Guild::Building{.level = buildings.at(building), .raisedAt = {}}; };
    Guild guild{.pk = keyOfFolk(seed.at("members").at(0)),
                .name = seed.at("name"),
                .text = seed.at("text"),
                .notice = seed.at("notice"),
                .emblem = seed.at("emblem"),
                .needsApproval = seed.contains("from"),
                .minLevel = seed.value("from", 0),
                .level = seed.at("level"),
                .members = {},
                .castle = level(0),
                .market = level(1),
                .altar = level(2),
                .refinery = level(3),
                .nextVisitAt = {}};
    Dice dice(guild.pk);
    guild.exp = dice.between(0, GuildRules::expToNextLevel(guild.level) - 1);
    guild.fund = dice.between(0, GuildRules::buildingPrice(guild.level));
    guild.puzzle = static_cast<std::int8_t>(dice.between(1, static_cast<int>(tables().MemGuildPuzzleData.size())));
    for (auto& name : seed.at("members")) {
        const auto place = guild.members.size();
        const auto key = keyOfFolk(name);
        if (!world.findUser(key) || findGuildOf(world, key)) continue;  // is in a player's guild now
        guild.members.push_back({.user = key,
                                 .position = !place      ? Common::eMaster
                                             : place < 3 ? Common::eSubMaster
                                                         : Common::eNone,
                                 .donated = 1000 * dice.between(guild.level, 20 * guild.level),
                                 .donatedAt = world.now - std::chrono::hours(dice.between(1, 48))});
        if (place < guild.pieces.size() && dice.oneIn(2)) guild.pieces[place] = guild.members[place].user;
    }
    return guild;
}

bool isFolkUser(const World& world, Key user) {
    const auto* one = world.findUser(user);
    return one && isFolk(*one);
}
bool ledByFolk(const World& world, const Guild& guild) {
    return isFolkUser(world, find(guild.members, &GuildMember::position, Common::eMaster)->user);
}

void doDailyTasks(World& world, Guild& guild, GuildMember& member) {
    registerAttendance(world, guild, member);
    const auto gold = goldPerLevel * world.findUser(member.user)->own().level;
    if (guild.fund <= std::numeric_limits<std::int32_t>::max() - gold) donate(guild, member, gold, world.now);
    Dice dice(member.user + world.now.ticks);
    if (dice.oneIn(daysPerPiece))
        addPuzzlePiece(world, guild, member.user, dice.between(1, static_cast<int>(guild.pieces.size())));
}

// Returns whether it is time for one of the folk to attend. Each has their own time of the day.
bool isDue(const World& world, const GuildMember& member) {
    if (member.attendedAt != DateTime() || !isFolkUser(world, member.user)) return false;
    const auto today = world.now.day();
    Dice dice(member.user + today.time_since_epoch().count());
    return DateTime(today) + minutes(dice.between(60, 1380)) <= world.now;
}

// Raises the lowest building if the fund has enough. This happens at midnight, when all members have to leave the town.
void raiseLowestBuilding(Guild& guild) {
    auto* next = &guild.castle;
    for (auto* building : {&guild.market, &guild.altar, &guild.refinery})
        if (building->level < next->level) next = building;
    if (GuildRules::upgradeObstacle(next->level, guild.level, guild.fund) == GuildRules::Obstacle::none)
        raise(guild, *next);
}

const NewWorldDay endGuildDay{[](World& world, Day) {
    std::vector<Key> all;
    for (auto& [pk, guild] : guilds.all(world)) all.push_back(pk);
    for (const auto pk : all) {
        auto& guild = guilds.edit(world, pk);
        for (auto& member : guild.members)
            if (member.attendedAt == DateTime() && isFolkUser(world, member.user)) doDailyTasks(world, guild, member);
        if (ledByFolk(world, guild)) raiseLowestBuilding(guild);
        for (auto& member : guild.members) member.attendedAt = {};
        guild.nextVisitAt = std::min(guild.nextVisitAt, world.now + visitInterval);  // in case the clock was ahead
        if (!std::ranges::count(guild.pieces, 0)) {
            guild.pieces = {};
            guild.puzzle = static_cast<std::int8_t>(guild.puzzle % tables().MemGuildPuzzleData.size() + 1);
        }
        sendToMembers(world, guild, C2G_GUILD_INIT_ACK{});
    }
}};

// Picks one of the folk who is in no guild and hasn't applied to any.
const User* folkWithoutGuild(const World& world, Dice dice) {
    std::vector<const User*> candidates;
    for (auto& one : folk())
        if (const auto* user = world.findUser(one.pk);
            user && user->own().level >= tables().UnlockLevel(Common::eContent::Guild) && !findGuildOf(world, one.pk) &&
            std::ranges::none_of(guilds.all(world), [&](auto& guild) {
                return find(guild.second.applicants, &Guild::Applicant::user, one.pk) != nullptr;
            }))
            candidates.push_back(user);
    return candidates.empty() ? nullptr : dice.pick(candidates);
}

void receiveVisitor(World& world, Guild& guild) {
    guild.nextVisitAt = world.now + visitInterval;
    const auto* visitor = folkWithoutGuild(world, Dice(guild.pk + world.now.ticks));
    const auto places = GuildRules::memberLimit(guild.castle.level) - std::ssize(guild.members);
    if (!visitor || places <= placesForPlayers || guild.applicants.size() >= maxApplicants) return;
    if (guild.needsApproval)
        guild.applicants.push_back({visitor->pk(), world.now});
    else
        addMember(world, guild, *visitor);
}

void decideOnApplicant(World& world, Guild& guild) {
    const auto* user = world.findUser(guild.applicants.front().user);
    guild.applicants.erase(guild.applicants.begin());
    if (user && user->own().level >= guild.minLevel && guild.hasRoom()) addMember(world, guild, *user);
}

void foundFolkGuilds(World& world) {
    for (auto& seed : folkGuilds()) {
        const auto pk = keyOfFolk(seed.at("members").at(0));
        if (guilds.find(world, pk) || guilds.store(world).damaged.contains(pk)) continue;
        if (!world.findUser(pk) || findGuildOf(world, pk)) continue;
        world.transact([&] {
            auto& guild = guilds.edit(world, pk) = makeGuild(world, seed);
            FolkTalk talk(pk);
            for (auto& member : std::span(guild.members).first(std::min<std::size_t>(3, guild.members.size())))
                addChatLine(world, guild, member.user,
                            talk.line("guild", world.findUser(member.user)->own().nickname.value_or("")));
        });
    }
}

// A new player's seed can put them into a guild, or even at its head.
const Created joinSeedGuild{[](World& world, User& user, const std::string& seed) {
    const auto made = json::parse(seed);
    const auto name = made.value("guild", "");
    for (auto& [pk, guild] : guilds.all(world)) {
        if (name.empty() || guild.name != name) continue;
        auto& own = guilds.edit(world, pk);
        addMember(world, own, user);
        if (!made.value("isMaster", false)) continue;
        find(own.members, &GuildMember::position, Common::eMaster)->position = Common::eNone;
        own.members.back().position = Common::eMaster;
    }
}};

const EachSecond runFolkInGuilds{[](World& world) {
    foundFolkGuilds(world);
    for (auto& [key, guild] : guilds.all(world)) {
        const auto changeGuild = [&, pk = key](auto work) { world.transact([&] { work(guilds.edit(world, pk)); }); };
        const bool hasPlayer =
            std::ranges::any_of(guild.members, [&](auto& member) { return !isFolkUser(world, member.user); });
        if (hasPlayer && std::ranges::any_of(guild.members, [&](auto& member) { return isDue(world, member); }))
            changeGuild([&](Guild& own) {
                for (auto& member : own.members)
                    if (isDue(world, member)) doDailyTasks(world, own, member);
            });
        if (!ledByFolk(world, guild)) {
            if (guild.nextVisitAt <= world.now) changeGuild([&](Guild& own) { receiveVisitor(world, own); });
        } else if (!guild.applicants.empty() && guild.applicants[0].since + decisionDelay <= world.now) {
            changeGuild([&](Guild& own) { decideOnApplicant(world, own); });
        }
    }
}};
}

void talkInGuilds(World& world, FolkTalk& talk) {
    for (auto& [pk, guild] : guilds.all(world)) {
        std::vector<Key> talkers;
        for (auto& member : guild.members)
            if (isFolkUser(world, member.user)) talkers.push_back(member.user);
        const bool hasListener = std::ranges::any_of(world.sessions, [&members = guild.members](auto* one) {
            return one->loaded && find(members, &GuildMember::user, one->user);
        });
        if (talkers.empty() || !hasListener || !talk.dice.oneIn(3)) continue;  // more often, the lines would repeat
        const auto speaker = talk.dice.pick(talkers);
        const auto words = talk.line("guild", world.findUser(speaker)->own().nickname.value_or(""));
        world.transact([&, key = pk] {
            world.user(speaker).own().last_access_time = world.now;
            addChatLine(world, guilds.edit(world, key), speaker, words);
        });
    }
}
}
