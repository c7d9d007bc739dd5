// The bots in guilds. They have guilds of their own, from content/server/guilds.json. Bots in the same guild as a
// player attend during the day, donate gold and find puzzle pieces. Bots that lead a guild answer its applicants, and
// bots without a guild join those of players.
#include <nlohmann/json.hpp>

#include "devserver/bots.h"
#include "devserver/chat.h"
#include "devserver/guild.h"
#include "devserver/rules.h"

using nlohmann::json;

namespace Server {
namespace {
using std::chrono::minutes, std::chrono::seconds;

constexpr int goldPerLevel = 100;     // donated each day, for each level of the donor
constexpr int daysPerPiece = 3;       // days between two puzzle pieces, on average
constexpr seconds decisionDelay{20};  // from an application to the answer
constexpr minutes visitInterval{10};  // between two bots that try to join a player's guild
constexpr std::size_t maxApplicants = 3;
constexpr int placesForPlayers = 4;  // places in a player's guild that bots don't take

const json& botGuilds() {
    static const auto all = json::parse(serverContent("guilds.json"), nullptr, true, true);
    return all;
}

// Creates a guild of bots from its entry in guilds.json. It has the key of its master, so that it is recognised after a
// restart.
Guild makeGuild(const World& world, const json& entry) {
    const auto& buildings = entry.at("buildings");
    const auto level = [&](int building) { return Guild::Building{.level = buildings.at(building), .upgradedAt = {}}; };
    Guild guild{.pk = botNamed(entry.at("members").at(0)),
                .name = entry.at("name"),
                .text = entry.at("text"),
                .notice = entry.at("notice"),
                .emblem = entry.at("emblem"),
                .needsApproval = entry.contains("from"),
                .minLevel = entry.value("from", 0),
                .level = entry.at("level"),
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
    for (auto& name : entry.at("members")) {
        const auto place = guild.members.size();
        const auto key = botNamed(name);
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

bool isBotUser(const World& world, Key user) {
    const auto* one = world.findUser(user);
    return one && isBot(*one);
}
bool isLedByBot(const World& world, const Guild& guild) {
    return isBotUser(world, find(guild.members, &GuildMember::position, Common::eMaster)->user);
}

void doDailyTasks(World& world, Guild& guild, GuildMember& member) {
    registerAttendance(world, guild, member);
    const auto gold = goldPerLevel * world.findUser(member.user)->own().level;
    if (guild.fund <= std::numeric_limits<std::int32_t>::max() - gold) donate(guild, member, gold, world.now);
    Dice dice(member.user + world.now.ticks);
    if (dice.oneIn(daysPerPiece))
        addPuzzlePiece(world, guild, member.user, dice.between(1, static_cast<int>(guild.pieces.size())));
}

// Returns whether the member is a bot that attends now. Each bot has its own time of the day.
bool isAttendanceDue(const World& world, const GuildMember& member) {
    if (member.attendedAt != DateTime() || !isBotUser(world, member.user)) return false;
    const auto today = world.now.day();
    Dice dice(member.user + today.time_since_epoch().count());
    return DateTime(today) + minutes(dice.between(60, 1380)) <= world.now;
}

// Upgrades the lowest building if the guild can pay for it. This happens at midnight, when all members have to leave
// the town.
void upgradeLowestBuilding(Guild& guild) {
    auto* next = &guild.castle;
    for (auto* building : {&guild.market, &guild.altar, &guild.refinery})
        if (building->level < next->level) next = building;
    if (GuildRules::upgradeObstacle(next->level, guild.level, guild.fund) == GuildRules::Obstacle::none)
        upgrade(guild, *next);
}

const NewWorldDay endGuildDay{[](World& world, Day) {
    std::vector<Key> all;
    for (auto& [pk, guild] : guilds.all(world)) all.push_back(pk);
    for (const auto pk : all) {
        auto& guild = guilds.edit(world, pk);
        for (auto& member : guild.members)
            if (member.attendedAt == DateTime() && isBotUser(world, member.user)) doDailyTasks(world, guild, member);
        if (isLedByBot(world, guild)) upgradeLowestBuilding(guild);
        for (auto& member : guild.members) member.attendedAt = {};
        guild.nextVisitAt = std::min(guild.nextVisitAt, world.now + visitInterval);  // in case the clock was ahead
        if (!std::ranges::count(guild.pieces, 0)) {
            guild.pieces = {};
            guild.puzzle = static_cast<std::int8_t>(guild.puzzle % tables().MemGuildPuzzleData.size() + 1);
        }
        sendToMembers(world, guild, C2G_GUILD_INIT_ACK{});
    }
}};

// Picks a bot that is in no guild and hasn't applied to any. Returns null if there is none.
const User* botWithoutGuild(const World& world, Dice dice) {
    std::vector<const User*> candidates;
    for (auto& bot : bots())
        if (const auto* user = world.findUser(bot.pk);
            user && user->own().level >= tables().UnlockLevel(Common::eContent::Guild) && !findGuildOf(world, bot.pk) &&
            std::ranges::none_of(guilds.all(world), [&](auto& guild) {
                return find(guild.second.applicants, &Guild::Applicant::user, bot.pk) != nullptr;
            }))
            candidates.push_back(user);
    return candidates.empty() ? nullptr : dice.pick(candidates);
}

// Lets a bot join a player's guild or, if the master has to approve that, apply to it.
void receiveVisitor(World& world, Guild& guild) {
    guild.nextVisitAt = world.now + visitInterval;
    const auto* visitor = botWithoutGuild(world, Dice(guild.pk + world.now.ticks));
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

void foundBotGuilds(World& world) {
    for (auto& entry : botGuilds()) {
        const auto pk = botNamed(entry.at("members").at(0));
        if (guilds.find(world, pk) || guilds.store(world).damaged.contains(pk)) continue;
        if (!world.findUser(pk) || findGuildOf(world, pk)) continue;
        world.transact([&] {
            auto& guild = guilds.edit(world, pk) = makeGuild(world, entry);
            BotTalk talk(pk);
            for (auto& member : std::span(guild.members).first(std::min<std::size_t>(3, guild.members.size())))
                addChatLine(world, guild, member.user,
                            talk.line("guild", world.findUser(member.user)->own().nickname.value_or("")));
        });
    }
}

// Puts a new player into the guild that their preset names, perhaps as its master.
const Created joinPresetGuild{[](World& world, User& user, const std::string& preset) {
    const auto made = json::parse(preset);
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

const EachSecond runBotsInGuilds{[](World& world) {
    foundBotGuilds(world);
    for (auto& [key, guild] : guilds.all(world)) {
        const auto changeGuild = [&, pk = key](auto work) { world.transact([&] { work(guilds.edit(world, pk)); }); };
        const bool hasPlayer =
            std::ranges::any_of(guild.members, [&](auto& member) { return !isBotUser(world, member.user); });
        if (hasPlayer &&
            std::ranges::any_of(guild.members, [&](auto& member) { return isAttendanceDue(world, member); }))
            changeGuild([&](Guild& own) {
                for (auto& member : own.members)
                    if (isAttendanceDue(world, member)) doDailyTasks(world, own, member);
            });
        if (!isLedByBot(world, guild)) {
            if (guild.nextVisitAt <= world.now) changeGuild([&](Guild& own) { receiveVisitor(world, own); });
        } else if (!guild.applicants.empty() && guild.applicants[0].since + decisionDelay <= world.now) {
            changeGuild([&](Guild& own) { decideOnApplicant(world, own); });
        }
    }
}};
}

void talkInGuilds(World& world, BotTalk& talk) {
    for (auto& [pk, guild] : guilds.all(world)) {
        std::vector<Key> talkers;
        for (auto& member : guild.members)
            if (isBotUser(world, member.user)) talkers.push_back(member.user);
        const bool hasListener = std::ranges::any_of(world.sessions, [&members = guild.members](auto* one) {
            return one->loaded && find(members, &GuildMember::user, one->user);
        });
        if (talkers.empty() || !hasListener || !talk.dice.oneIn(3)) continue;  // more lines would soon repeat
        const auto speaker = talk.dice.pick(talkers);
        const auto words = talk.line("guild", world.findUser(speaker)->own().nickname.value_or(""));
        world.transact([&, key = pk] {
            world.user(speaker).own().last_access_time = world.now;
            addChatLine(world, guilds.edit(world, key), speaker, words);
        });
    }
}
}
