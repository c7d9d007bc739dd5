#include "features/guild/guild_manager.h"
#include "features/guild/guild_pieces.h"
#include "features/guild/requests.h"
#include "tests/game/guild.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
SGuildRequest searchResult(std::int64_t pk, std::string name) {
    return {.guild_pk = pk,
            .name = std::move(name),
            .text = "Small, slow and never hungry.",
            .emblem = static_cast<std::int8_t>(pk),
            .level = 3,
            .member_count = 12,
            .max_member_count = 20};
}

const SweepCase joining{
    "CNGUIGuildWin", [] {
        guild().DestroyInst();
        guild().MemRequestGuildList = {searchResult(12, "Second Breakfast"), searchResult(33, "七転び八起き会")};
    }};
const SweepCase otherGuild{"CNGUIGuildInfoPopup", [] {
                               joinGuild(Common::eMaster);
                               guild().visitedGuild = searchResult(12, "Second Breakfast");
                               guild().visitedMembers = guild().MemGuildMemberList;
                           }};
const SweepCase ofMaster{"CNGUITownGuildInfoWin", [] { joinGuild(Common::eMaster); }};
const SweepCase ofMember{"CNGUITownGuildInfoWin", [] { joinGuild(Common::eNone); }};
const SweepCase plainMember{"CNGUIGuildMemberPopup", [] {
                                joinGuild(Common::eMaster);
                                return Value(guild().MemGuildMemberList[1]);
                            }};
const SweepCase belowMaster{"CNGUITownGuildInfoMemberPopup", [] {
                                joinGuild(Common::eMaster);
                                return Value(guild().MemGuildMemberList[1]);
                            }};
const SweepCase successors{"CNGUITownGuildInfoPopup", [] { joinGuild(Common::eMaster); }};
const SweepCase attendance{"CNGUITownGuildAttendance", [] {
                               joinGuild(Common::eMaster);
                               for (int i : {0, 1, 2}) guild().MemGuildMemberList[i].attendance_time = serverNow();
                           }};
}

TEST(GuildPieces, TextIsCutAfterTheLetterThatReachesTheLimit) {
    const struct {
        const char *typed, *kept;
    } cases[] = {{"0123456789abcdef", "0123456789abcdef"},
                 {"0123456789abcdefghij", "0123456789abcdef"},
                 {"0123456789abcde月見", "0123456789abcde月"},
                 {"月見うどん月見うどん", "月見うどん月見う"}};
    for (auto& one : cases) EXPECT_EQ(cutToSize(one.typed, 16), one.kept);
}

namespace {
class GuildWindows : public Lobby {
protected:
    GuildWindows() {
        enterLobby();
        windows.CreateWindows(Common::eSceneID::Frame_Town_0);
        joinGuild(Common::eMaster);
    }
    ~GuildWindows() override { guild().DestroyInst(); }

    void open(const std::string& window, Value data = {}) {
        windows.ALLCloseWindow();
        windows.OpenWindow(window, std::move(data));
        advance();
    }
};
}

TEST_F(GuildWindows, AttendanceBoardCelebratesThePlayerOnceADay) {
    const std::string board = "CNGUITownGuildAttendance";
    const auto celebrates = [&] {
        open(board);
        return bool(at(board, "Body/Char_List/Grid/0_Icon/jfx-guild@attendance"));
    };
    guild().MemGuildMemberList[1].attendance_time = now();
    EXPECT_FALSE(celebrates());
    guild().MemMyInfo().attendance_time = now();
    EXPECT_TRUE(celebrates());
    EXPECT_EQ(text(board, "Body/Info_People/Label_People"), "2/20");
    EXPECT_FALSE(celebrates());
    Clock::date(Clock::date() + std::chrono::days(1));
    EXPECT_TRUE(celebrates());

    guild().MemGuildMemberList.push_back(guildMember(14, "Newt", Common::eNone));
    open(board);
    const auto place = [&](int i) { return at(board, fmt::format("Body/Char_List/Grid/{}_Icon", i))->place(); };
    EXPECT_EQ(place(4).y, place(0).y) << "the fifth member must stand in the same row as the others";
}

// The game counts like the server, because building upgrades depend on the guild's experience.
TEST_F(GuildWindows, EachAttendanceGivesExperienceOnce) {
    guild().MemMyInfo().attendance_time = now();
    auto attendees = guild().MemGuildMemberList;
    attendees.pop_back();
    for (auto& one : attendees) one.attendance_time = now();
    for (int i = 0; i < 2; ++i) {
        receive(C2G_GUILD_AGIT_ATTENDANCE_ACK{.CheckMemberList = attendees});
        EXPECT_EQ(guild().MemGuildInfo.exp, 700 + 2 * GuildRules::checkInExp);
    }
}

// This player has turned down applicant 21, who has applied again. Then another officer accepts applicant 22.
TEST_F(GuildWindows, AcceptedApplicantDoesNotRemoveOthers) {
    guild().applicants = {{.user_pk = 21}, {.user_pk = 22}};
    guild().answeredApplicant = 21;
    for (int i = 0; i < 2; ++i) receive(C2G_GUILD_JOIN_ACK{.GuildMemberInfo = guildMember(22, "Newt", Common::eNone)});
    ASSERT_EQ(guild().applicants.size(), 1);
    EXPECT_EQ(guild().applicants[0].user_pk, 21);
    EXPECT_EQ(guild().MemGuildMemberList.size(), 5);
}

TEST_F(GuildWindows, GuildHasAtMostThreeSubMasters) {
    const std::string popup = "CNGUITownGuildInfoMemberPopup", rank = "Body/Buttons/Btn_01";
    auto& members = guild().MemGuildMemberList;
    const auto questionAbout = [&](const SGuildMember& about) {
        CPopupManager::GetInst().DestroyInst();
        open(popup, about);
        tap(popup, rank);
        return CPopupManager::GetInst().popup()->MemBody;
    };
    const auto helper = guildMember(12, "Foxglove", Common::eSubMaster), plain = guildMember(13, "Wren", Common::eNone);
    EXPECT_EQ(questionAbout(plain), GetString(1999));  // asks whether to promote them
    for (int pk : {14, 15}) members.push_back(guildMember(pk, "Another", Common::eSubMaster));
    EXPECT_EQ(questionAbout(plain), GetString(2004));   // there are three already
    EXPECT_EQ(questionAbout(helper), GetString(2000));  // asks whether to demote them
    members[0].position = Common::eSubMaster;           // the player's own rank
    open(popup, plain);
    EXPECT_FALSE(isVisible(popup, rank));
}

TEST_F(GuildWindows, MemberPopupClosesWhenThatMemberLeaves) {
    const std::string popup = "CNGUITownGuildInfoMemberPopup";
    open(popup, guild().MemGuildMemberList[1]);
    const auto shown = guild().MemGuildMemberList[1].user_pk, other = guild().MemGuildMemberList[2].user_pk;
    receive(C2G_GUILD_OUT_ACK{.User_PK = other});
    EXPECT_TRUE(windows.isOpen(popup));
    receive(C2G_GUILD_OUT_ACK{.User_PK = shown});
    EXPECT_FALSE(windows.isOpen(popup));
}

TEST_F(GuildWindows, FormerMembersCannotBecomeMaster) {
    const std::string popup = "CNGUITownGuildInfoPopup", rows = "Body/Info_Bar/Scroll/Grid/item index:";
    open(popup);
    const auto others = guild().MemGuildMemberList.size() - 1;
    EXPECT_TRUE(isVisible(popup, rows + std::to_string(others - 1)));
    receive(C2G_GUILD_OUT_ACK{.User_PK = guild().MemGuildMemberList[1].user_pk});
    EXPECT_FALSE(isVisible(popup, rows + std::to_string(others - 1)));
}

TEST_F(GuildWindows, ListsReturnToTheTopOnlyWhenTheirWindowOpens) {
    for (int pk = 20; pk < 40; ++pk) guild().MemGuildMemberList.push_back(guildMember(pk, "Another", Common::eNone));
    const auto scroll = [&](const std::string& window, const std::string& path, const auto& message) {
        open(window);
        const Ref<ScrollView> list = at(window, path);
        list->offset(200);
        receive(message);
        EXPECT_EQ(list->offset(), 200) << "a message must not move the list in " << window;
        open(window);
        EXPECT_EQ(list->offset(), 0) << "the list must be at its top again in " << window;
    };
    scroll("CNGUITownGuildMarket", "Body/Scroll", C2G_GUILD_MARKET_BUY_ACK{});
    scroll("CNGUITownGuildInfoPopup", "Body/Info_Bar/Scroll", C2G_GUILD_OUT_ACK{.User_PK = 30});
    scroll("CNGUITownGuildInfoWin", "GuildInfo/Guild_FriendList/Scroll", C2G_GUILD_JOIN_TYPE_ACK{});
    scroll("CNGUITownGuildInfoWin", "GuildInfo/Guild_FriendList/Scroll", C2G_GUILD_REQUEST_LIST_ACK{});

    guild().MemMyInfo().position = Common::eNone;  // only members without a rank can search for other guilds
    const std::string own = "CNGUITownGuildInfoWin";
    open(own);
    receive(C2G_GUILD_FIND_ACK{.GuildInfoList = std::vector(40, searchResult(12, "Second Breakfast"))});
    tap(own, "Taps/Tap_2");
    const Ref<ScrollView> others = at(own, "Guild_Search/Scroll");
    others->offset(200);
    receive(C2G_GUILD_OUT_ACK{.User_PK = 31});
    EXPECT_EQ(others->offset(), 200);
}

TEST_F(GuildWindows, WindowStaysOpenWhileFadingIntoTheTown) {
    open("CNGUIGuildWin");
    createConnection();
    SendGetGuildInfo();
    receive(C2G_GUILD_INFO_ACK{.JoinCheck = 1, .GuildInfo = guild().MemGuildInfo});
    EXPECT_TRUE(frames().ChangingScene() && windows.isOpen("CNGUIGuildWin"));
}
