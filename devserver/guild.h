#pragma once
#include "data/guild_rules.h"
#include "devserver/hooks.h"
#include "devserver/saved.h"

// The guilds of players and folk. Their handlers are handlers/guild*.cpp.
namespace Server {

struct GuildMember {
    Key user = 0;
    Common::eGuildPostion position = Common::eNone;
    std::int32_t donated = 0;
    DateTime donatedAt{};
    DateTime calledIn{};  // today; not set: not yet
    std::int32_t skill_1 = 0, skill_2 = 0, skill_3 = 0, skill_4 = 0;

    bool leads() const { return position == Common::eMaster; }
    bool isOfficer() const { return position != Common::eNone; }
};

struct Guild {
    Key pk = 0;
    std::string name{}, text{}, notice{};
    std::int8_t emblem = 1;
    bool byApproval = false;
    std::int32_t leastLevel = 0;      // that its master asks of an applicant, when that is one of the folk
    std::int32_t level = 1, exp = 0;  // within the level
    std::int32_t fund = 0;            // gold, for the buildings
    std::vector<GuildMember> members{};

    struct Applicant {
        Key user = 0;
        DateTime since{};
    };
    std::vector<Applicant> applicants{};

    struct Building {
        std::int8_t level = 1;
        std::int32_t spent = 0;
        Key raisedBy = 0;
        DateTime raisedAt{};
    };
    Building castle{}, market{}, altar{}, refinery{};
    std::int32_t refineryExp = 0;

    std::int8_t puzzle = 1;           // which of the rewards
    std::array<Key, 16> pieces = {};  // who has found each; 0: nobody yet

    struct Line {
        Key number = 0, writer = 0;
        std::string text{};
        DateTime time{};
    };
    std::vector<Line> lines{};  // of the chat, the last ones
    DateTime nextVisitor{};     // when somebody of the folk thinks of joining

    bool hasRoom() const { return std::ssize(members) < GuildRules::memberLimit(castle.level); }
};
extern const Saved<Guild> guilds;

// What a user has had of guilds today. It goes along into the next one, so that nobody gains by changing theirs.
struct GuildDay {
    std::int32_t callers = 0;  // up to which number of callers they were rewarded
    std::int16_t draws = 0;    // of puzzles
};
extern const PerUser<GuildDay> guildDays;

const Guild* findGuildOf(const World& world, Key user);  // null: they are in none
// To be changed. Who is in none is refused.
Guild& guildOf(World& world, const User& user);
GuildMember& memberOf(Guild& guild, Key user);
GuildMember& officerOf(Guild& guild, const User& user);
GuildMember& masterOf(Guild& guild, const User& user);

void enter(World& world, Guild& guild, const User& user, Common::eGuildPostion position = Common::eNone);
void dropApplications(World& world, Key user);
void gainExp(Guild& guild, std::int64_t exp);
void callIn(World& world, Guild& guild, GuildMember& member);  // the first time on a day
void dig(World& world, Guild& guild, Key finder, int piece);   // from 1; the last one rewards all
void donate(Guild& guild, GuildMember& member, std::int32_t gold, DateTime now);
Guild::Building* buildingOf(Guild& guild, int type);  // null: that one has no level
void raise(Guild& guild, Guild::Building& building);  // pays for it; whether it can be is GuildRules::raising
// Into the chat: all other members hear it, and the writer is told what is given back.
C2G_GUILDCHAT_MESSAGE_ACK addLine(World& world, Guild& guild, Key writer, const std::string& text);

C2G_GUILD_BATTLE_TIME_NTF guildBattleHours(const World& world);  // who has a guild is told of them

class FolkTalk;
void talkInGuilds(World& world, FolkTalk& talk);  // one of the folk says something, where a player hears it

// As the game is told of them.
SGuild recordOf(const Guild& guild);
SGuildRequest summaryOf(const Guild& guild);
SGuildPuzzle puzzleOf(const Guild& guild);
std::vector<SGuildMember> membersOf(const World& world, const Guild& guild);

template <class Record>
void tellMembers(World& world, const Guild& guild, const Record& record, Key but = 0) {
    for (auto& member : guild.members)
        if (const auto* user = world.findUser(member.user); user && member.user != but) world.tell(*user, record);
}

}
