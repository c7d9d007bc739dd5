// Founding, joining and leaving a guild, and what each rank may do.
#include "devserver/guild.h"

#include "devserver/bots.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/text.h"

using namespace Common;

namespace Server {
namespace {
constexpr std::size_t maxResults = 20;
constexpr std::string_view anyName = "0";  // the game searches for this to get any guilds

std::string freeGuildName(const World& world, const String& wanted) {
    require(!wanted.value_or("").empty(), ERR_GUILD_NAME_NULL);
    const auto& name = checkedText(wanted, GuildRules::maxNameLength, ERR_GUILD_NAME_OVER, ERR_GUILD_NAME_NOTMAKE);
    require(!name.starts_with(' ') && !name.ends_with(' '), ERR_GUILD_NAME_SPACE);
    require(name != anyName, ERR_GUILD_NAME_NOTMAKE);
    for (auto& [pk, guild] : guilds.all(world)) require(guild.name != name, ERR_GUILD_NAME_USING);
    return name;
}

const std::string& checkedGuildText(const String& text) {
    return checkedText(text, GuildRules::maxTextLength, ERR_GUILD_TEXT_OVER, ERR_GUILD_TEXT_NOTMAKE);
}

void requireLevel(const User& user) {
    require(user.own().level >= tables().UnlockLevel(eContent::Guild), ERR_GUILD_NOT_LEVEL);
}

std::vector<SGuildRequest> applicationsOf(const World& world, const User& user) {
    std::vector<SGuildRequest> list;
    for (auto& [pk, guild] : guilds.all(world))
        if (find(guild.applicants, &Guild::Applicant::user, user.pk())) list.push_back(summaryOf(guild));
    return list;
}

const FillIn fillGuild{[](const World& world, const User& user, C2G_USER_DATA_ACK& data) {
    if (const auto* guild = findGuildOf(world, user.pk())) {
        data.GuildInfo = recordOf(*guild);
        data.GuildMemberList = membersOf(world, *guild);
    }
}};

C2G_GUILD_INFO_ACK guildInfo(World& world, User& user, const C2G_GUILD_INFO_REQ&) {
    const auto* guild = findGuildOf(world, user.pk());
    if (!guild) return {.RequestList = applicationsOf(world, user)};
    const auto& [castle, market, altar, refinery] =
        std::tie(guild->castle, guild->market, guild->altar, guild->refinery);
    // Older saves can have more than a full bar.
    const auto gauge = std::min(guild->refineryExp, GuildRules::refineryBarSize(refinery.level));
    return {.JoinCheck = 1,
            .GuildInfo = recordOf(*guild),
            .GuildMemberList = membersOf(world, *guild),
            .CastleInfo = {guild->pk, castle.level, castle.spent},
            .MarketInfo = {guild->pk, market.level, market.spent},
            .TempleInfo = {guild->pk, altar.level, altar.spent},
            .CoinMakeInfo = {guild->pk, refinery.level, refinery.spent, gauge},
            .PuzzleInfo = puzzleOf(*guild)};
}

// Lists the shortest matching names first, so that a guild is always found by its whole name among many longer ones.
C2G_GUILD_FIND_ACK searchGuilds(World& world, User&, const C2G_GUILD_FIND_REQ& request) {
    const auto name = request.Name.value_or("");
    C2G_GUILD_FIND_ACK ack;
    auto& found = ack.GuildInfoList;
    for (auto& [pk, guild] : guilds.all(world))
        if (name == anyName ? guild.hasRoom() : containsIgnoringCase(guild.name, name))
            found.push_back(summaryOf(guild));
    if (name == anyName)
        world.dice.keepRandom(found, maxResults);  // at random, or a new guild would never be listed
    else
        std::ranges::stable_sort(found, {}, [](auto& guild) { return guild.name->size(); });
    found.resize(std::min(found.size(), maxResults));
    return ack;
}

C2G_GUILD_MEMBERINFO_ACK memberInfo(World& world, User&, const C2G_GUILD_MEMBERINFO_REQ& request) {
    return {.GuildMemberList = membersOf(world, require(guilds.find(world, request.Guild_PK), ERR_GUILD_NOT_EXIST))};
}

// Joining

C2G_GUILD_BUILD_ACK foundGuild(World& world, User& user, const C2G_GUILD_BUILD_REQ& request) {
    requireLevel(user);
    require(!findGuildOf(world, user.pk()), ERR_GUILD_INTO);
    require(request.Emblem >= 1 && request.Emblem <= GuildRules::emblems, ERR_GUILD_NAME_NOTMAKE);
    const Guild made{.pk = world.nextPk(),
                     .name = freeGuildName(world, request.Name),
                     .text = checkedGuildText(request.Text),
                     .notice = {},
                     .emblem = request.Emblem,
                     .members = {},
                     .nextVisitAt = world.now + std::chrono::minutes(1)};
    addMember(world, guilds.edit(world, made.pk) = made, user, eMaster);
    return {.UpdateGold = pay(world, user, Goods::gold, GuildRules::foundingPrice, ERR_GUILD_BUILD_SPEND_LACK)};
}

C2G_GUILD_REQUEST_ACK applyToGuild(World& world, User& user, const C2G_GUILD_REQUEST_REQ& request) {
    requireLevel(user);
    require(guilds.find(world, request.Guild_pk), ERR_GUILD_NOT_EXIST);
    auto& guild = guilds.edit(world, request.Guild_pk);
    require(!findGuildOf(world, user.pk()), ERR_GUILD_INTO);
    require(guild.hasRoom(), ERR_GUILD_MEMBER_COUNT_OVER);
    if (!guild.needsApproval) {
        addMember(world, guild, user);
        return {.GuildInfo = recordOf(guild), .GuildMemberList = membersOf(world, guild), .Check = 2};
    }
    if (!find(guild.applicants, &Guild::Applicant::user, user.pk())) {
        require(applicationsOf(world, user).size() < GuildRules::maxApplications, ERR_GUILD_REQUEST_OVER);
        guild.applicants.push_back({user.pk(), world.now});
    }
    return {.GuildRequest = summaryOf(guild), .Check = 1};
}

C2G_GUILD_REQUEST_CANCEL_ACK cancelApplication(World& world, User& user, const C2G_GUILD_REQUEST_CANCEL_REQ& request) {
    require(!findGuildOf(world, user.pk()), ERR_GUILD_INTO);  // the application was accepted meanwhile
    if (guilds.find(world, request.Guild_pk))
        std::erase_if(guilds.edit(world, request.Guild_pk).applicants,
                      [&](auto& applicant) { return applicant.user == user.pk(); });
    return {.Guild_pk = request.Guild_pk};
}

C2G_GUILD_REQUEST_LIST_ACK listApplicants(World& world, User& user, const C2G_GUILD_REQUEST_LIST_REQ&) {
    auto& guild = guildOf(world, user);
    C2G_GUILD_REQUEST_LIST_ACK ack;
    if (!memberOf(guild, user.pk()).isOfficer()) return ack;
    for (auto& applicant : guild.applicants) {
        const auto* one = world.findUser(applicant.user);
        if (!one) continue;  // the applicant's saved data is damaged
        const auto& own = one->own();
        ack.RequestList.push_back({own.user_pk, guild.pk, own.nickname, own.leadersoldier_code, own.level,
                                   lastSeen(*one, world.now), own.last_logout_time});
    }
    return ack;
}

// Accepts or refuses an applicant, whom another officer may have answered already, or another guild may have accepted.
C2G_GUILD_JOIN_ACK answerApplicant(World& world, User& user, const C2G_GUILD_JOIN_REQ& request) {
    auto& guild = guildOf(world, user);
    requireOfficer(guild, user);
    const bool applied = std::erase_if(guild.applicants, [&](auto& one) { return one.user == request.user_pk; });
    if (request.Answer != 1) return {};  // a refusal
    require(!findGuildOf(world, request.user_pk), ERR_GUILD_INTO);
    require(applied, ERR_NOT_REQUEST_USER);
    addMember(world, guild, require(world.findUser(request.user_pk), ERR_NOT_REQUEST_USER));
    return {.GuildMemberInfo = membersOf(world, guild).back()};
}

// Ranks

C2G_GUILD_MASTER_ACK changeRank(World& world, User& user, const C2G_GUILD_MASTER_REQ& request) {
    auto& guild = guildOf(world, user);
    auto& master = requireMaster(guild, user);
    auto& member = memberOf(guild, request.User_PK);
    const auto position = static_cast<eGuildPostion>(request.Position);
    require(&member != &master && position >= eNone && position <= eSubMaster, ERR_GUILD_NOT_POSITION);
    const auto subMasters = std::ranges::count(guild.members, eSubMaster, &GuildMember::position);
    require(position != eSubMaster || member.position == eSubMaster || subMasters < GuildRules::maxSubMasters,
            ERR_GUILD_NOT_SECOND_POSITION);
    if (position == eMaster) master.position = eNone;
    member.position = position;
    if (const auto* other = world.findUser(member.user))
        world.send(*other, C2G_GUILD_POSITION_CHANGE_ACK{.Position = request.Position});
    return {.User_PK = request.User_PK, .Position = request.Position};
}

C2G_GUILD_TEXT_UPDATE_ACK writeGuildText(World& world, User& user, const C2G_GUILD_TEXT_UPDATE_REQ& request) {
    auto& guild = guildOf(world, user);
    requireMaster(guild, user);
    require(request.Type == 1 || request.Type == 2, ERR_GUILD_TEXT_NOTMAKE);
    (request.Type == 1 ? guild.text : guild.notice) = checkedGuildText(request.Text);
    return {};
}

C2G_GUILD_JOIN_TYPE_ACK setJoinType(World& world, User& user, const C2G_GUILD_JOIN_TYPE_REQ& request) {
    auto& guild = guildOf(world, user);
    requireMaster(guild, user);
    require(request.Type == 1 || request.Type == 2, ERR_GUILD_NOT_POWER);
    guild.needsApproval = request.Type == 2;
    return {};
}

// Leaving

// Also tells the other members, whose lists would otherwise still show the old member. `except` is the player whose
// request removes the member: the response tells them.
void removeMember(World& world, Guild& guild, Key user, Key except = 0) {
    std::erase_if(guild.members, [&](auto& member) { return member.user == user; });
    sendToMembers(world, guild, C2G_GUILD_OUT_ACK{.User_PK = user}, except);
}

C2G_GUILD_OUT_ACK expel(World& world, User& user, const C2G_GUILD_OUT_REQ& request) {
    auto& guild = guildOf(world, user);
    requireMaster(guild, user);
    require(!memberOf(guild, request.user_pk).isMaster(), ERR_GUILD_NOT_POSITION);
    removeMember(world, guild, request.user_pk, user.pk());
    if (const auto* other = world.findUser(request.user_pk)) world.send(*other, C2G_GUILD_OUT_RESULT_ACK{});
    return {.User_PK = request.user_pk};
}

C2G_GUILD_WITHDRAWAL_ACK leaveGuild(World& world, User& user, const C2G_GUILD_WITHDRAWAL_REQ&) {
    auto& guild = guildOf(world, user);
    require(!memberOf(guild, user.pk()).isMaster(), ERR_GUILD_NOT_WITHDRAWAL);
    removeMember(world, guild, user.pk());
    return {};
}

C2G_GUILD_DISBAND_ACK disband(World& world, User& user, const C2G_GUILD_DISBAND_REQ& request) {
    auto& guild = guildOf(world, user);
    requireMaster(guild, user);
    require(request.Guild_PK == guild.pk, ERR_GUILD_NOT_EXIST);
    const C2G_GUILD_DISBAND_ACK ack{.Guild_PK = guild.pk};
    sendToMembers(world, guild, ack, user.pk());
    guilds.erase(world, guild.pk);
    return ack;
}

// A cheat: sets the guild's level or the player's gallons. The level can't be lowered, since no building may exceed it.
C2G_CHEAT_GUILD_UPDATE_ACK cheatGuild(World& world, User& user, const C2G_CHEAT_GUILD_UPDATE_REQ& request) {
    enum { level = 1, gallons };
    constexpr int maxGallons = 99'999'999;
    auto& guild = guildOf(world, user);
    require(request.Type == level || request.Type == gallons, ERR_CHEAT_ITEMTYPE_FAIL);
    if (request.Type == gallons) {
        require(request.Value >= 0, ERR_CHEAT_MONEY_ISDOWN);
        require(request.Value <= maxGallons, ERR_CHEAT_MONEY_ISOVER);
        user.gallons = request.Value;
    } else {
        require(request.Value >= guild.level, ERR_CHEAT_GUILD_LEVEL_DOWN);
        require(request.Value <= GuildRules::maxLevel, ERR_CHEAT_TOWNLEVEL_ISOVER);
        if (request.Value > guild.level) guild.exp = 0;
        guild.level = request.Value;
    }
    return {.Type = request.Type, .Level = guild.level, .Exp = guild.exp, .Coin = user.gallons};
}

// If the master's account is deleted, the next in rank becomes master. If nobody is left, the guild is deleted.
const Deleting appointSuccessor{[](World& world, const User& user) {
    dropApplications(world, user.pk());
    const auto* found = findGuildOf(world, user.pk());
    if (!found) return;
    auto& guild = guilds.edit(world, found->pk);
    const bool wasMaster = memberOf(guild, user.pk()).isMaster();
    removeMember(world, guild, user.pk());
    if (guild.members.empty()) return guilds.erase(world, guild.pk);
    if (!wasMaster) return;
    auto& next = *std::ranges::max_element(guild.members, {}, [&](auto& member) {
        const auto* one = world.findUser(member.user);  // null: the member's saved data is damaged
        return std::tuple(one != nullptr, member.isOfficer(), one ? one->own().level : 0, member.donated, member.user);
    });
    next.position = eMaster;
    if (const auto* successor = world.findUser(next.user))
        world.send(*successor, C2G_GUILD_POSITION_CHANGE_ACK{.Position = eMaster});
}};

const Handler handlers[] = {guildInfo,    searchGuilds,      memberInfo,     foundGuild,
                            applyToGuild, cancelApplication, listApplicants, answerApplicant,
                            changeRank,   writeGuildText,    expel,          setJoinType,
                            disband,      leaveGuild,        cheatGuild};
}
}
