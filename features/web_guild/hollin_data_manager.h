#pragma once
#include <array>
#include <functional>
#include <optional>

#include "battle/dungeon_run.h"
#include "data/limits.h"
#include "data/text_tables.h"
#include "protocol/types.h"

enum class GuildJoinStatus { none = 1, request, accept };  // request: has applied; accept: is a member
enum class GuildRole { none, master, member };

struct GuildData {
    std::int64_t id = 0;
    std::string master, name;
    std::int32_t member_count = 0;
};

struct GuildMemeberData {
    std::int64_t id = 0;  // id of the membership, not of the player
    GuildJoinStatus guild_member_status_id{};
    GuildRole guild_role_id{};
    std::int32_t point = 0;
    std::string nickname;
    std::int32_t level = 0, leadersoldier_code = 0;
    int rank = 0;  // from 0; the same for equal points
};

struct GuildRaidDungeon {
    std::int64_t id = 0;                             // the web service's id
    std::int32_t dungeon_table_id = 0;               // a row of dungeonTable
    ServerNet::Protocol::Tcp::DateTime create_at{};  // only of a guild's dungeon; in the device's time zone
    std::int32_t rewardValue = 0;                    // gold
    bool dungeon_clear = false;
};

// The second guild, which the web service keeps, its dungeon, and three daily raids for all players. They have nothing
// to do with the guild and the raids on the game server (features/guild, features/raid).
class HollinDataManager : public CSingleton<HollinDataManager> {
public:
    static constexpr int MAX_GUILD_MEMBER = Limits::webGuildMembers;
    static constexpr int GUILD_DUNGEON_MINUTES = 60, RAID_DUNGEON_MINUTES = 120;
    static constexpr std::array RAID_DUNGEON_START{600, 960, 1200};  // minutes of the day: easy, normal, hard

    // From the last lists received
    std::int64_t MY_GUILD = 0;  // the guild that the player belongs or has applied to
    std::optional<GuildData> MY_GUILD_INFO;
    GuildJoinStatus MY_GUILD_STATUS = GuildJoinStatus::none;
    GuildRole GUILD_ROLE = GuildRole::none;
    bool isMember() const { return MY_GUILD != 0 && MY_GUILD_STATUS == GuildJoinStatus::accept; }
    std::vector<GuildData> guilds;
    std::vector<GuildMemeberData> members;  // best first; for the master, followed by the applicants
    std::optional<GuildRaidDungeon> GUILD_DUNGEON;
    std::array<std::optional<GuildRaidDungeon>, 3> RAID_DUNGEON;  // easy, normal, hard

    const GuildRaidDungeon* dungeon() const;  // the dungeon that the player is fighting in; null: it isn't one of these

    // These call the web service. Meanwhile, a dark overlay blocks touches. An incomplete response counts as a failure
    // and isn't used.
    using Answered = std::function<void(bool ok)>;
    void ApiGuildList(Answered then);
    void ApiGuildMemberList(Answered then);
    // `offered`: the dungeons that the game has drawn. The web service may choose others.
    void ApiRaidInfo(const std::array<const dungeonTable*, 3>& offered, Answered then);

    // Sends an action to the web service. If it succeeds, an open window of the guild reloads everything.
    using Fields = std::initializer_list<std::pair<const char*, std::string>>;
    static void sendAction(const char* name, const char* path, Fields fields = {});

    // Opens the window that arranges the team for a dungeon.
    static void openTeamWindow(DUNGEON_TYPE type, std::int32_t stage);

    // Reports a victory. `then` receives whether the web service has accepted it.
    void ApiDungeonComplete(Answered then);
};
inline HollinDataManager& webGuild() { return HollinDataManager::GetInst(); }
