#include "features/web_guild/hollin_data_manager.h"

#include <algorithm>
#include <cstring>

#include "app/scene_loading_manager.h"
#include "engine/clock.h"
#include "net/web_call.h"
#include "ui/open_window.h"

using namespace WebApi;

namespace {
// Reads the fields that a response must have. If one is missing or invalid, `isComplete` is false and the response
// isn't used.
struct Reader {
    bool isComplete = true;

    template <class T>
    T number(const Json& object, const char* key) {
        const auto found = WebApi::number<T>(object, key);
        isComplete = isComplete && found;
        return found.value_or(T{});
    }
    std::string text(const Json& object, const char* key) {
        const auto& found = member(object, key);
        isComplete = isComplete && found.is_string();
        return found.is_string() ? found.get<std::string>() : "";
    }
    const Json& list(const Json& object, const char* key) {
        const auto& found = member(object, key);
        isComplete = isComplete && found.is_array();
        return found;
    }

    // Reads a time like "2024-05-01T12:00:00+09:00" and converts it to the device's time zone, which is also assumed if
    // the text names none.
    DateTime time(const Json& object, const char* key) {
        const auto value = text(object, key);
        std::tm read{};
        const char* rest = strptime(value.c_str(), "%Y-%m-%dT%H:%M:%S", &read);
        if (!rest) rest = strptime(value.c_str(), "%Y-%m-%d %H:%M:%S", &read);
        isComplete = isComplete && rest;
        if (!rest) return {};
        const DateTime localTime(read.tm_year + 1900, read.tm_mon + 1, read.tm_mday, read.tm_hour, read.tm_min,
                                 read.tm_sec);
        if (*rest == '.') rest += 1 + std::strspn(rest + 1, "0123456789");
        std::tm zone{};
        if (!strptime(rest, "%z", &zone)) return localTime;
        return localTime - std::chrono::seconds(zone.tm_gmtoff) + Clock::zone();
    }
};

void fetch(Call call, std::function<bool(const Json&)> read, HollinDataManager::Answered then) {
    CSceneLoadingManager::GetInst().OpenBackLoading();
    get(std::move(call), [read, then](const Json* answer) {
        CSceneLoadingManager::GetInst().CloseRunLoading();
        then(answer && read(*answer));
    });
}

GuildMemeberData memberOf(Reader& read, const Json& row) {
    return {.id = read.number<std::int64_t>(row, "id"),
            .guild_member_status_id = GuildJoinStatus(read.number<std::int32_t>(row, "guild_member_status_id")),
            .guild_role_id = GuildRole(read.number<std::int32_t>(row, "guild_role_id")),
            .point = read.number<std::int32_t>(row, "point"),
            .nickname = read.text(row, "nickname"),
            .level = read.number<std::int32_t>(row, "level"),
            .leadersoldier_code = read.number<std::int32_t>(row, "leadersoldier_code")};
}

// Sorts members by their points, and applicants behind them.
void assignRanks(std::vector<GuildMemeberData>& all) {
    const auto key = [](auto& one) { return std::pair(-static_cast<int>(one.guild_member_status_id), -one.point); };
    std::ranges::stable_sort(all, {}, key);
    for (std::size_t i = 1; i < all.size(); ++i)
        all[i].rank = key(all[i]) == key(all[i - 1]) ? all[i - 1].rank : static_cast<int>(i);
}

std::int32_t rewardOf(std::int32_t dungeon) {
    const auto* row = MgrTable::GetValue(&dungeonTable::uid, dungeon);
    return row ? row->rewardValue : 0;
}
}

const GuildRaidDungeon* HollinDataManager::dungeon() const {
    const auto type = dungeonRun().DungeonGuildRaid;
    if (type == DUNGEON_TYPE::none) return nullptr;
    const auto& found = type == DUNGEON_TYPE::guild ? GUILD_DUNGEON : RAID_DUNGEON[static_cast<int>(type)];
    return found ? &*found : nullptr;
}

void HollinDataManager::ApiGuildList(Answered then) {
    const auto read = [](const Json& answer) {
        Reader read;
        const auto mine = read.number<std::int64_t>(answer, "my_guild_id");
        const auto status = GuildJoinStatus(read.number<std::int32_t>(answer, "my_guild_member_status_id"));
        const auto role = GuildRole(read.number<std::int32_t>(answer, "guild_role_id"));
        std::vector<GuildData> all;
        for (auto& row : read.list(member(answer, "pages"), "guilds"))
            all.push_back({.id = read.number<std::int64_t>(row, "id"),
                           .master = read.text(row, "master"),
                           .name = read.text(row, "name"),
                           .member_count = read.number<std::int32_t>(row, "member_count")});
        if (!read.isComplete) return false;

        auto& state = webGuild();
        state.MY_GUILD = mine;
        state.MY_GUILD_STATUS = status;
        state.GUILD_ROLE = role;
        state.MY_GUILD_INFO.reset();
        if (const auto own = std::ranges::find(all, mine, &GuildData::id); own != all.end()) state.MY_GUILD_INFO = *own;
        state.guilds = std::move(all);
        return true;
    };
    fetch({"ApiGuildList", ofAccount("api/guild") + "&page=1"}, read, std::move(then));
}

void HollinDataManager::ApiGuildMemberList(Answered then) {
    const auto read = [](const Json& answer) {
        Reader read;
        auto& state = webGuild();
        std::vector<GuildMemeberData> all;
        for (auto& row : read.list(member(answer, "pages"), "guild_members")) {
            const auto one = memberOf(read, row);
            if (one.guild_member_status_id == GuildJoinStatus::accept ||
                (one.guild_member_status_id == GuildJoinStatus::request && state.GUILD_ROLE == GuildRole::master))
                all.push_back(one);
        }
        std::optional<GuildRaidDungeon> opened;
        if (const auto& info = member(answer, "dungeon_info"); !info.is_null()) {
            const auto& row = member(info, "dungeon");
            opened = {.id = read.number<std::int64_t>(row, "id"),
                      .dungeon_table_id = read.number<std::int32_t>(row, "dungeon_table_id"),
                      .create_at = read.time(row, "created_at"),
                      .dungeon_clear = read.number<std::int32_t>(info, "dungeon_clear") != 0};
            opened->rewardValue = rewardOf(opened->dungeon_table_id);
        }
        if (!read.isComplete) return false;

        assignRanks(all);
        state.members = std::move(all);
        state.GUILD_DUNGEON = opened;
        return true;
    };
    fetch({"ApiGuildMemberList", fmt::format("{}&guild_id={}&page=1", ofAccount("api/guild/member"), MY_GUILD)}, read,
          std::move(then));
}

void HollinDataManager::ApiRaidInfo(const std::array<const dungeonTable*, 3>& offered, Answered then) {
    RAID_DUNGEON = {};
    auto path = ofAccount("api/raid/dungeon");
    for (int i = 1; auto* row : offered) path += fmt::format("&dungeon_table_id_{}={}", i++, row->uid);
    for (int i = 1; auto* row : offered) path += fmt::format("&reward_{}={}", i++, row->rewardValue);
    const auto read = [](const Json& answer) {
        Reader read;
        std::vector<GuildRaidDungeon> all;
        for (auto& row : read.list(answer, "raid_dungeon")) {
            const auto type = read.number<std::int32_t>(row, "type");
            const auto reward = read.number<std::int32_t>(row, "reward");
            all.push_back({.id = read.number<std::int64_t>(row, "id"),
                           .dungeon_table_id = read.number<std::int32_t>(row, "dungeon_table_id"),
                           .rewardValue = type >= 1 && type <= 3 ? reward : 0,
                           .dungeon_clear = read.number<std::int32_t>(row, "clear") != 0});
        }
        auto& slots = webGuild().RAID_DUNGEON;
        if (read.isComplete) std::copy_n(all.begin(), std::min(all.size(), slots.size()), slots.begin());
        return read.isComplete;
    };
    fetch({"ApiRaidInfo", path}, read, std::move(then));
}

void HollinDataManager::sendAction(const char* name, const char* path, Fields fields) {
    auto body = withAccountID();
    for (auto& [key, value] : fields) body[key] = value;
    post({name, path}, body, [](const Json* answer) {
        auto* window = findOpenWindow<INGUIWin>("CGUIGuild_Ready");
        if (answer && window) window->Open();
    });
}

void HollinDataManager::openTeamWindow(DUNGEON_TYPE type, std::int32_t stage) {
    dungeonRun().DungeonGuildRaid = type;
    dungeonRun().SelectDungeon = static_cast<std::uint32_t>(stage);
    windows().OpenWindowFromPrefabs("CGUIBattleReadyWin_NewGuild", "BattleReadyWin_NewGuild", 6, Common::eSide::Center,
                                    Common::eWinType::Window, true);
}

void HollinDataManager::ApiDungeonComplete(Answered then) {
    const auto* won = dungeon();
    if (!won) return then(false);
    const auto type = dungeonRun().DungeonGuildRaid;
    const bool ofGuild = type == DUNGEON_TYPE::guild;
    auto body = withAccountID();
    if (!ofGuild) body["type"] = std::to_string(static_cast<int>(type));
    body["dungeon_id"] = std::to_string(won->id);
    const Call call = ofGuild ? Call{"ApiGuildDungeonComplete", "api/guild/dungeon/status"}
                              : Call{"ApiRaidDungeonComplete", "api/raid/dungeon"};
    post(call, body, [then](const Json* answer) { then(answer && !answer->is_discarded()); });
}
