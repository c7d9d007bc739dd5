// The second guild and its dungeons, which are stored by the web service.
#include "features/web_guild/hollin_data_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/fuzz.h"
#include "tests/game/web_service.h"

namespace {
const std::string window = "CGUIGuild_Ready", teamWindow = "CGUIBattleReadyWin_NewGuild";

// The parts of the web service's response: the guild, its members, and the dungeon that it has opened.
const std::string ownGuild =
    R"("my_guild_id":"7","my_guild_member_status_id":3,"guild_role_id":1,)"
    R"("pages":{"guilds":[{"id":7,"master":"Ada","name":"Kettle","member_count":2}],"guild_members":[)";
std::string member(int id, int status, int points) {
    return fmt::format(
        R"({{"id":{},"guild_member_status_id":{},"guild_role_id":2,"point":{},"nickname":"M{}","level":9,)"
        R"("leadersoldier_code":1015}})",
        id, status, points, id);
}
std::string dungeon(const std::string& openSince) {
    return R"(]},"dungeon_info":{"dungeon":{"id":5,"dungeon_table_id":8100002,"created_at":")" + openSince +
           R"("},"dungeon_clear":0}})";
}

struct SecondGuild : WebService {
    ~SecondGuild() override {
        webGuild().DestroyInst();
        dungeonRun().DungeonGuildRaid = DUNGEON_TYPE::none;
    }
    // Opens the window. It requests a list of guilds and a list of members, and gets the same response to both.
    void open(const std::string& text) {
        respondWith("{" + text, [&] {
            windows.Create(window, "guild_ready", 7, Common::eSide::Center, Common::eWinType::Window, true);
            windows.OpenWindow(window);
            advance();
        });
        advance();
    }
};
}

TEST_F(SecondGuild, MembersAreSortedByPointsWithApplicantsLast) {
    open(ownGuild + member(1, 2, 0) + "," + member(2, 3, 10) + "," + member(3, 3, 40) + "," + member(4, 3, 10) + "]}}");
    std::string shown;
    for (auto& one : webGuild().members) shown += fmt::format("{}:{} ", one.id, one.rank + 1);
    EXPECT_EQ(shown, "3:1 2:2 4:2 1:4 ");
    EXPECT_TRUE(isVisible(window, "Button_Dungeon_Create"));
    EXPECT_FALSE(isVisible(window, "Button_All_Accept"))
        << "the button to accept all must be hidden for a single applicant";
}

TEST_F(SecondGuild, DungeonStaysOpenForAnHour) {
    setenv("TZ", "UTC", 1);
    tzset();
    const struct {
        const char *openSince, *minutesLeft;
    } cases[] = {{"2024-05-01T11:30:10", "31 "},
                 {"2024-05-01T20:30:10+09:00", "31 "},
                 {"2024-05-01 11:00:00.250Z", "0 "},
                 {"2024-05-01T10:58:00", ""}};
    for (auto& one : cases) {
        open(ownGuild + member(2, 3, 10) + dungeon(one.openSince));
        EXPECT_EQ(text(window, "GuildInfo/DungeonTime/Bar_BG/Label_Time").substr(0, 3), one.minutesLeft)
            << "wrong time left for a dungeon that is open since " << one.openSince;
        windows.ALLCloseWindow();
    }
}

TEST_F(SecondGuild, IncompleteListClosesTheWindow) {
    for (auto& text : {std::string("}"), ownGuild + R"({"id":1}]}})", ownGuild + member(2, 3, 1) + dungeon("today")}) {
        open(text);
        EXPECT_FALSE(windows.isOpen(window)) << "the window must close after the response " << text;
        EXPECT_TRUE(webGuild().members.empty());
    }
}

TEST_F(SecondGuild, DungeonNeedsSoldiersAndIsLeftWithItsWindow) {
    roster().GetFormation(Common::eFormationSlot::Dungeon) = {};
    HollinDataManager::openTeamWindow(DUNGEON_TYPE::easy, 8100004);
    advance();
    tap(teamWindow, "InvenBG/Soldier_Promotion/Button");
    EXPECT_EQ(popupText(), GetString(840));  // no soldiers in the formation
    CPopupManager::GetInst().ClosePopup();
    advance();
    EXPECT_FALSE(frames().ChangingScene());
    tap(teamWindow, "TopBar/Btn_Close");
    EXPECT_EQ(dungeonRun().DungeonGuildRaid, DUNGEON_TYPE::none);
}

using SecondGuildFuzz = SecondGuild;
TEST_F(SecondGuildFuzz, SurvivesAnyResponse) {
    const dungeonTable row{.uid = 8100001, .rewardValue = 3000};
    const auto read = [&](const std::string& bytes) {
        int calls = 0;
        const auto count = [&](bool) { ++calls; };
        respondWith(bytes, [&] {
            webGuild().ApiGuildList(count);
            webGuild().ApiGuildMemberList(count);
            webGuild().ApiRaidInfo({&row, &row, &row}, count);
        });
        ASSERT_EQ(calls, 3);
    };
    fuzz({"{" + ownGuild + member(2, 3, 10) + dungeon("2024-05-01T20:30:10+09:00"),
          R"({"raid_dungeon":[{"id":1,"clear":0,"dungeon_table_id":"8100003","type":1,"reward":5000}]})"},
         read, 300);
}
