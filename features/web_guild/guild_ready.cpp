#include <fmt/ranges.h>

#include "data/text_marks.h"
#include "engine/clock.h"
#include "engine/literal.h"
#include "engine/random.h"
#include "features/web_guild/listed_window.h"
#include "player/player_manager.h"
#include "ui/cards.h"
#include "ui/tab_row.h"

namespace {
using Join = GuildJoinStatus;

void sendAction(const char* name, const char* path, HollinDataManager::Fields fields = {}) {
    HollinDataManager::sendAction(name, path, fields);
}
// Takes back an application, or leaves the guild.
void withdraw() { sendAction("ApiGuildCancel", "api/guild/member/application/status"); }
bool leads() { return webGuild().GUILD_ROLE == GuildRole::master; }

// A guild that the player can join, has applied to, or is in.
struct CGUIGuildListBar : Row {
    Ref<Label> name = at("Label_Name"), members = at("Label_Member"), status = at("Label_Accept");
    Ref<Object> join = at("Btn_Join"), cancel = at("Btn_JoinCancel");

    void SetData(const GuildData& guild) {
        const auto& own = webGuild();
        const bool isOwn = guild.id == own.MY_GUILD, applied = isOwn && own.MY_GUILD_STATUS == Join::request;
        name->text(literal(guild.name));
        members->text(guild.member_count, "/", HollinDataManager::MAX_GUILD_MEMBER);
        status->text(applied ? webText(27) : isOwn && own.MY_GUILD_STATUS == Join::accept ? webText(28) : "");
        Ref<Label>(at("Btn_Join/Label"))->text(webText(29));
        Ref<Label>(at("Btn_JoinCancel/Label"))->text(webText(30));
        join->show(own.MY_GUILD == 0);
        cancel->show(applied);
        join->onClick([id = guild.id] {
            sendAction("ApiGuildJoin", "api/guild/member/application", {{"guild_id", std::to_string(id)}});
        });
        cancel->onClick(withdraw);
    }
};

// A member of the player's guild, or an applicant. The master has buttons to accept, reject, or hand over the guild.
struct CGUIGuildRankBar : Row {
    struct MasterAction {
        const char *button, *name, *path;
        int text;
    };
    static constexpr MasterAction masterActions[] = {
        {"Btn_Accept", "ApiJoinAccept", "api/guild/master/member_application", 34},
        {"Btn_Reject", "ApiJoinReject", "api/guild/master/member_application/status", 36},
        {"Btn_Handover", "ApiHandOver", "api/guild/master/status", 35},
    };
    ItemCard face = at("Char_Icon");
    Ref<Label> rank = at("Rank_Number/Label_All"), name = at("Name_Text"), points = at("RankNumber_Text/Label");
    Ref<Label> mark = at("Label_Master");

    void SetData(const GuildMemeberData& member) {
        const bool isIn = member.guild_member_status_id == Join::accept,
                   isMaster = member.guild_role_id == GuildRole::master;
        const bool isSelf = member.nickname == player().Nick;
        auto picture = Reward::soldier(static_cast<std::uint32_t>(member.leadersoldier_code));
        picture.amount = 0;
        face.set(picture);
        name->text(
            filled(GetString(3443), {{"<LV>", std::to_string(member.level)}, {"<EName>", literal(member.nickname)}}));
        points->text(member.point, GetString(3444));
        rank->text(isIn ? std::to_string(member.rank + 1) : "");
        mark->text(isMaster ? webText(isSelf ? 31 : 32) : isSelf ? webText(33) : "");

        const bool shown[] = {!isIn && leads(), !isIn && leads(), isIn && !isMaster && leads()};
        for (int i = 0; auto& action : masterActions) {
            const auto button = at(action.button);
            button->show(shown[i++]);
            Ref<Label>(at(std::string(action.button) + "/Label"))->text(webText(action.text));
            button->onClick([&action, id = member.id] {
                sendAction(action.name, action.path, {{"guild_member_id", std::to_string(id)}});
            });
        }
    }
};

// The window of the second guild. Lists guilds and the members of the player's own, and leads to the dungeon that its
// master opens.
class CGUIGuild_Ready : public ListedWindow {
    enum { guilds, members };
    TabRow m_btnTap = at("Rank/Grid_Tap");
    Ref<Object> lists[2] = {at("Rank/Body/Scroll1"), at("Rank/Body/Scroll2")}, none = at("Rank/Body/Empty");
    Rows<CGUIGuildListBar> guildList = at("Rank/Body/Scroll1");
    Rows<CGUIGuildRankBar> memberList = at("Rank/Body/Scroll2");
    Ref<Object> m_btnDungeonEnter = at("Button_Dungeon_Enter"), m_btnDungeonCreate = at("Button_Dungeon_Create");
    Ref<Object> m_btnAllAccept = at("Button_All_Accept"), m_btnGuildCreate = at("Button_Guild_Create");
    Ref<Object> m_btnGoOut = at("Button_GoOut");
    Ref<Object> guide = at("GuildGuide"), m_GuildInfo = at("GuildInfo"), m_DungeonTime = at("GuildInfo/DungeonTime");
    Ref<Label> guildName = at("GuildInfo/Label_Title"), dungeonState = at("GuildInfo/DungeonTime/Label");
    Ref<Object> cleared = at("GuildInfo/Clear");
    Ref<Picture> timeBar = at("GuildInfo/DungeonTime/Bar_BG/Bar");
    Ref<Label> timeLeft = at("GuildInfo/DungeonTime/Bar_BG/Label_Time");

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        for (int tab : {guilds, members}) m_btnTap[tab].onClick([this, tab] { ChangeTap(tab); });
        guildList.Init(0, [](auto& row, int i) { row.SetData(webGuild().guilds[i]); });
        memberList.Init(0, [](auto& row, int i) { row.SetData(webGuild().members[i]); });
        m_btnGuildCreate->onClick([] {
            windows().OpenWindowFromPrefabs("CGUIGuildCreatePopup", "GuildCreatePopup", 4, Common::eSide::Center,
                                            Common::eWinType::Popup, true);
        });
        m_btnGoOut->onClick(withdraw);
        m_btnAllAccept->onClick(acceptAll);
        m_btnDungeonCreate->onClick(openDungeon);
        m_btnDungeonEnter->onClick(
            [] { HollinDataManager::openTeamWindow(DUNGEON_TYPE::guild, webGuild().GUILD_DUNGEON->dungeon_table_id); });
    }

    void LanguageSetting() override {
        setTexts({{"TopBar/NameTex/Text", 41},
                  {"Rank/Grid_Tap/01_Tap/Label", 18},
                  {"Rank/Grid_Tap/02_Tap/Label", 19},
                  {"GuildGuide/Label_Info", 20},
                  {"Button_Dungeon_Create/Label", 21},
                  {"Button_Dungeon_Enter/Label", 22},
                  {"Button_Guild_Create/Label", 23},
                  {"Button_All_Accept/Label", 24},
                  {"Button_GoOut/Label", 25},
                  {"GuildInfo/Label_Info", 26}});
    }

    // Also called after each action, to show its result.
    void Open() override {
        for (auto* one : {&m_btnAllAccept, &m_btnGoOut, &m_btnDungeonEnter, &m_btnDungeonCreate, &m_btnGuildCreate,
                          &m_GuildInfo, &none})
            (*one)->show(false);
        webGuild().ApiGuildList([shows = fillCallback()](bool ok) {
            if (ok && webGuild().isMember())
                webGuild().ApiGuildMemberList(shows);
            else
                shows(ok);
        });
    }

    void fill() override {
        const auto& own = webGuild();
        const bool isIn = own.isMember();
        m_GuildInfo->show(isIn);
        guide->show(!isIn);
        guildName->text(own.MY_GUILD_INFO ? literal(own.MY_GUILD_INFO->name) : "");
        m_btnTap[members].show(isIn);
        m_btnGuildCreate->show(own.MY_GUILD == 0);
        ChangeTap(isIn ? members : guilds);
        Update();
    }

    void ChangeTap(int tab) {
        m_btnTap.choose(tab);
        for (int i : {guilds, members}) lists[i]->show(i == tab);
        const auto& all = webGuild().members;
        tab == guilds ? guildList.ReSelectData(std::ssize(webGuild().guilds))
                      : memberList.ReSelectData(std::ssize(all));
        const bool many = std::ranges::count(all, Join::request, &GuildMemeberData::guild_member_status_id) > 1;
        m_btnGoOut->show(tab == members && !leads());
        m_btnAllAccept->show(tab == members && leads() && many);
        const auto& dungeon = webGuild().GUILD_DUNGEON;
        cleared->show(dungeon && dungeon->dungeon_clear);
    }

    void Update() override {
        if (!m_GuildInfo->shown() || webGuild().members.empty()) return;
        const auto& dungeon = webGuild().GUILD_DUNGEON;
        const DateTime now(std::chrono::time_point_cast<DateTime::Ticks>(Clock::date()));
        const auto passed =
            dungeon ? std::chrono::duration_cast<std::chrono::minutes>(now - dungeon->create_at).count() : 0;
        const auto length = HollinDataManager::GUILD_DUNGEON_MINUTES, left = length - static_cast<int>(passed);
        const bool open = dungeon && !dungeon->dungeon_clear && left >= 0;

        m_DungeonTime->show(dungeon.has_value());
        m_btnDungeonCreate->show(!dungeon && leads());
        m_btnDungeonEnter->show(dungeon || !leads());
        showReady(*m_btnDungeonEnter, open);
        m_btnDungeonEnter->touchable(open);
        dungeonState->text(webText(open ? 16 : dungeon && dungeon->dungeon_clear ? 14 : 15));
        timeBar->fill(open ? static_cast<float>(passed) / static_cast<float>(length) : 1);
        timeLeft->text(open ? fmt::format("{} {}", left, webText(17)) : "");
    }

    static void acceptAll() {
        std::vector<std::int64_t> keys;
        for (auto& one : webGuild().members)
            if (one.guild_member_status_id == Join::request) keys.push_back(one.id);
        sendAction("ApiAllAccept", "api/guild/master/member_application/all",
                   {{"guild_member_id", fmt::format("{}", fmt::join(keys, "|"))}});
    }

    // Draws a dungeon and sends it. The web service doesn't trust the game, so it draws another one.
    static void openDungeon() {
        const auto rows = MgrTable::GetList(&dungeonTable::difficult, 0);
        if (rows.empty()) return;
        const auto& drawn = *rows[Random::integer(0, static_cast<int>(rows.size()))];
        sendAction("ApiDungeonCreate", "api/guild/dungeon",
                   {{"guild_id", std::to_string(webGuild().MY_GUILD)},
                    {"reward", std::to_string(drawn.rewardValue)},
                    {"dungeon_table_id", std::to_string(drawn.uid)}});
    }
};
const WindowClass<CGUIGuild_Ready> guildReady{"CGUIGuild_Ready"};
}
