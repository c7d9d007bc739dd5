#include "devserver/guild.h"

#include "data/tables.h"
#include "devserver/bots.h"
#include "devserver/mail.h"

namespace Server {
namespace {
constexpr std::size_t maxChatLines = 50;

const Shared<Key> lastLine{"last guild line"};

const NewDay resetGuildDay{[](World& world, User& user, Day) { guildDays.edit(world, user) = {}; }};
}

const Saved<Guild> guilds{"guild"};
const PerUser<GuildDay> guildDays{"guild day"};

const Guild* findGuildOf(const World& world, Key user) {
    for (auto& [pk, guild] : guilds.all(world))
        if (find(guild.members, &GuildMember::user, user)) return &guild;
    return nullptr;
}

Guild& guildOf(World& world, const User& user) {
    return guilds.edit(world, require(findGuildOf(world, user.pk()), ERR_GUILD_NOT_JOIN).pk);
}

GuildMember& memberOf(Guild& guild, Key user) {
    return require(find(guild.members, &GuildMember::user, user), ERR_GUILD_NOT_MEMBER);
}

GuildMember& requireOfficer(Guild& guild, const User& user) {
    auto& member = memberOf(guild, user.pk());
    require(member.isOfficer(), ERR_GUILD_NOT_POWER);
    return member;
}

GuildMember& requireMaster(Guild& guild, const User& user) {
    auto& member = memberOf(guild, user.pk());
    require(member.isMaster(), ERR_GUILD_NOT_POWER);
    return member;
}

void dropApplications(World& world, Key user) {
    const auto applies = [&](auto& applicant) { return applicant.user == user; };
    for (auto& [pk, guild] : guilds.all(world))
        if (std::ranges::any_of(guild.applicants, applies)) std::erase_if(guilds.edit(world, pk).applicants, applies);
}

void addMember(World& world, Guild& guild, const User& user, Common::eGuildPostion position) {
    require(!findGuildOf(world, user.pk()), ERR_GUILD_INTO);
    require(guild.hasRoom(), ERR_GUILD_MEMBER_COUNT_OVER);
    dropApplications(world, user.pk());
    guild.members.push_back({.user = user.pk(), .position = position});
    sendToMembers(world, guild, C2G_GUILD_JOIN_ACK{.GuildMemberInfo = membersOf(world, guild).back()}, user.pk());
    world.send(user, guildBattleHours(world));
}

void gainExp(Guild& guild, std::int64_t exp) {
    const auto result = GuildRules::afterGain({guild.level, guild.exp}, exp);
    guild.level = result.level;
    guild.exp = result.exp;
}

// The more members attend on a day, the more rewards are mailed to each of them, even to those who attended earlier.
void registerAttendance(World& world, Guild& guild, GuildMember& member) {
    if (!guildDays.read(world, *world.findUser(member.user)).rewardedAttendance) gainExp(guild, GuildRules::checkInExp);
    member.attendedAt = world.now;
    const auto hasAttended = [](auto& one) { return one.attendedAt != DateTime(); };
    const auto attendance = static_cast<std::int32_t>(std::ranges::count_if(guild.members, hasAttended));
    for (auto& one : guild.members) {
        const auto* attendee = world.findUser(one.user);
        if (!hasAttended(one) || !attendee || isBot(*attendee)) continue;
        auto& user = world.user(one.user);
        auto& rewarded = guildDays.edit(world, user).rewardedAttendance;
        for (auto& reward : tables().MemGuildAttendData)
            if (reward.Cnt > rewarded && reward.Cnt <= attendance) sendMail(world, user, reward.RewardCode);
        rewarded = std::max(rewarded, attendance);
    }
}

void addPuzzlePiece(World& world, Guild& guild, Key finder, int piece) {
    auto& found = guild.pieces.at(piece - 1);
    if (found) return;
    found = finder;
    const auto* reward = tables().MemGuildPuzzleData.find(guild.puzzle);  // null: no longer in the table
    if (std::ranges::count(guild.pieces, 0) || !reward) return;
    for (auto& member : guild.members)
        if (const auto* user = world.findUser(member.user); user && !isBot(*user))
            sendMail(world, world.user(member.user), reward->RewardCode);
}

void donate(Guild& guild, GuildMember& member, std::int32_t gold, DateTime now) {
    constexpr std::int64_t maxGold = std::numeric_limits<std::int32_t>::max();
    require(guild.fund + std::int64_t(gold) <= maxGold && member.donated + std::int64_t(gold) <= maxGold,
            ERR_GUILD_DONATE_OVER);
    guild.fund += gold;
    member.donated += gold;
    member.donatedAt = now;
    gainExp(guild, gold / GuildRules::goldForExp);
}

Guild::Building* buildingOf(Guild& guild, int type) {
    using enum Common::eBuildingType;
    switch (Common::eBuildingType(type)) {
        case Castle: return &guild.castle;
        case Market: return &guild.market;
        case Temple: return &guild.altar;
        case Lab: return &guild.refinery;
        default: return nullptr;
    }
}

void upgrade(Guild& guild, Guild::Building& building) {
    const auto price = GuildRules::buildingPrice(++building.level);
    guild.fund -= price;
    building.spent += price;
}

C2G_GUILDCHAT_MESSAGE_ACK addChatLine(World& world, Guild& guild, Key writer, const std::string& text) {
    const auto number = ++lastLine.edit(world);
    guild.lines.push_back({number, writer, text, world.now});
    if (guild.lines.size() > maxChatLines) guild.lines.erase(guild.lines.begin());
    const C2G_GUILDCHAT_MESSAGE_ACK line{
        .MessageType = 3,
        .NewSeq = number,
        .ChatMsg = world.findUser(writer)->own().nickname.value_or("") + "\r\n" + text};
    sendToMembers(world, guild, line, writer);
    return line;
}

SGuild recordOf(const Guild& guild) {
    return {.guild_pk = guild.pk,
            .name = guild.name,
            .text = guild.text,
            .emblem = guild.emblem,
            .level = static_cast<std::int16_t>(guild.level),
            .exp = guild.exp,
            .member_count = static_cast<std::int16_t>(guild.members.size()),
            .max_member_count = static_cast<std::int16_t>(GuildRules::memberLimit(guild.castle.level)),
            .notice = guild.notice,
            .donategold = guild.fund,
            .type = static_cast<std::int8_t>(guild.needsApproval ? 2 : 1)};
}

SGuildRequest summaryOf(const Guild& guild) {
    const auto record = recordOf(guild);
    return {record.guild_pk,         record.name, record.text, record.emblem, record.level, record.member_count,
            record.max_member_count, record.type};
}

SGuildPuzzle puzzleOf(const Guild& guild) {
    SGuildPuzzle puzzle{.guild_pk = guild.pk};
    ServerNet::Protocol::eachField(puzzle, [&](std::uint32_t number, auto& member) {
        // The first field is the guild's key; the pieces follow.
        if (const auto piece = number - 2; piece < guild.pieces.size()) member = guild.pieces[piece];
    });
    puzzle.draw_count = static_cast<std::int8_t>(std::ranges::count_if(guild.pieces, std::identity()));
    puzzle.reward_index = guild.puzzle;
    return puzzle;
}

std::vector<SGuildMember> membersOf(const World& world, const Guild& guild) {
    std::vector<SGuildMember> members;
    for (auto& member : guild.members)
        if (const auto* user = world.findUser(member.user)) {
            const auto& own = user->own();
            members.push_back({.user_pk = member.user,
                               .guild_pk = guild.pk,
                               .nickname = own.nickname,
                               .leadersoldier_code = own.leadersoldier_code,
                               .level = own.level,
                               .position = member.position,
                               .donategold = member.donated,
                               .donatetime = member.donatedAt,
                               .coin = user->gallons,
                               .last_access_time = std::max(lastSeen(*user, world.now), member.attendedAt),
                               .last_logout_time = own.last_logout_time,
                               .attendance_time = member.attendedAt,
                               .skill_1 = member.skill_1,
                               .skill_2 = member.skill_2,
                               .skill_3 = member.skill_3,
                               .skill_4 = member.skill_4,
                               .draw_count = guildDays.read(world, *user).draws});
        }
    return members;
}

}
