#pragma once
#include "data/guild_rules.h"
#include "devserver/hooks.h"
#include "devserver/saved.h"

// The guilds of players and bots. handlers/guild*.cpp handle the requests about them.
namespace Server {

struct GuildMember {
    Key user = 0;
    Common::eGuildPostion position = Common::eNone;
    std::int32_t donated = 0;
    DateTime donatedAt{};
    DateTime attendedAt{};  // when the member attended today; DateTime(): not yet
    std::int32_t skill_1 = 0, skill_2 = 0, skill_3 = 0, skill_4 = 0;  // guild skills in use; 0: empty slot

    bool isMaster() const { return position == Common::eMaster; }
    bool isOfficer() const { return position != Common::eNone; }
};

struct Guild {
    Key pk = 0;
    std::string name{}, text{}, notice{};
    std::int8_t emblem = 1;
    bool needsApproval = false;
    // Level that an applicant needs. Used only while the master is a bot.
    std::int32_t minLevel = 0;
    std::int32_t level = 1, exp = 0;  // `exp` counts from the start of the level
    std::int32_t fund = 0;            // gold for upgrading buildings
    std::vector<GuildMember> members{};

    struct Applicant {
        Key user = 0;
        DateTime since{};
    };
    std::vector<Applicant> applicants{};

    struct Building {
        std::int8_t level = 1;
        std::int32_t spent = 0;
        Key upgradedBy = 0;
        DateTime upgradedAt{};
    };
    Building castle{}, market{}, altar{}, refinery{};
    std::int32_t refineryExp = 0;

    std::int8_t puzzle = 1;           // row of MemGuildPuzzleData, which has its reward
    std::array<Key, 16> pieces = {};  // finder of each piece; 0: not found yet

    struct Line {
        Key number = 0, writer = 0;
        std::string text{};
        DateTime time{};
    };
    std::vector<Line> lines{};  // the latest lines of the guild's chat
    DateTime nextVisitAt{};     // when the next bot tries to join

    bool hasRoom() const { return std::ssize(members) < GuildRules::memberLimit(castle.level); }
};
extern const Saved<Guild> guilds;

// Counts what a user has already got from guilds today. A change of guild doesn't reset it, so that nobody is rewarded
// twice.
struct GuildDay {
    std::int32_t rewardedAttendance = 0;  // rewards were paid up to this number of attending members
    std::int16_t draws = 0;               // puzzle pieces drawn
};
extern const PerUser<GuildDay> guildDays;

const Guild* findGuildOf(const World& world, Key user);  // null: the user is in no guild
// These return references for changes. They refuse the request if the user isn't in the guild or lacks the rank.
Guild& guildOf(World& world, const User& user);
GuildMember& memberOf(Guild& guild, Key user);
GuildMember& requireOfficer(Guild& guild, const User& user);
GuildMember& requireMaster(Guild& guild, const User& user);

void addMember(World& world, Guild& guild, const User& user, Common::eGuildPostion position = Common::eNone);
void dropApplications(World& world, Key user);
void gainExp(Guild& guild, std::int64_t exp);
void registerAttendance(World& world, Guild& guild, GuildMember& member);  // call it once a day for a member
// Marks a puzzle piece as found. Pieces count from 1. All members are rewarded when no piece is missing any more.
void addPuzzlePiece(World& world, Guild& guild, Key finder, int piece);
void donate(Guild& guild, GuildMember& member, std::int32_t gold, DateTime now);
Guild::Building* buildingOf(Guild& guild, int type);  // null: this building has no levels
// Raises a building by one level, and pays for it from the guild's fund. GuildRules::upgradeObstacle tells whether that
// is possible.
void upgrade(Guild& guild, Guild::Building& building);
// Adds a line to the guild's chat, and sends it to all other members. The writer's response is the returned message.
C2G_GUILDCHAT_MESSAGE_ACK addChatLine(World& world, Guild& guild, Key writer, const std::string& text);

C2G_GUILD_BATTLE_TIME_NTF guildBattleHours(const World& world);  // sent to players who are in a guild

class BotTalk;
void talkInGuilds(World& world, BotTalk& talk);  // makes bots chat in guilds that have a player online

// Convert guilds to the records that are sent to the game.
SGuild recordOf(const Guild& guild);
SGuildRequest summaryOf(const Guild& guild);
SGuildPuzzle puzzleOf(const Guild& guild);
std::vector<SGuildMember> membersOf(const World& world, const Guild& guild);

template <class Record>
void sendToMembers(World& world, const Guild& guild, const Record& record, Key except = 0) {
    for (auto& member : guild.members)
        if (const auto* user = world.findUser(member.user); user && member.user != except) world.send(*user, record);
}

}
