#include "data/string_manager.h"
#include "engine/device.h"
#include "engine/prefs.h"
#include "player/game_setting_mgr.h"
#include "tests/fuzz.h"
#include "tests/game/new_device.h"
#include "title/account_file.h"
#include "title/server_list.h"

namespace {
using Account = NewDevice;
using Servers = NewDevice;
using Settings = NewDevice;

// An element of the server list. Keys in `more` replace the keys before them.
std::string serverEntry(int index, const std::string& more = "") {
    return fmt::format(R"({{"index":{},"name":"s{}","ip":"10.0.0.1","port":7000,"cdn":"http://cdn","plug":"F",)"
                       R"("clause":"T","gglogin":"ture","fblogin":"true","gelogin":"1","time":9{}}})",
                       index, index, more.empty() ? "" : "," + more);
}
}

TEST_F(Account, IsReadFromFilesOfAllForms) {
    const struct {
        std::string file, id;
        int accessType;  // 9: the file has no valid one, so the old one stays
    } cases[] = {{"abc\n\n1\n2\n", "abc", 2},
                 {byteOrderMark + "abc\r\n\r\n1\r\n4\r\n", "abc", 4},
                 {"abc\n\n1\n", "abc", 9},
                 {"abc\n\n1\nguest\n", "abc", 9},
                 {"\n\n1\n0\n", "", 0},
                 {"", "", 9},
                 {"abc\n\n1\n2\nmore\n", "abc", 2}};
    for (auto& [file, id, accessType] : cases) {
        server().MemID = "old";
        server().MemLoginAccessType = 9;
        write("AccountData.dat", file);
        EXPECT_TRUE(AccountFile::load());
        EXPECT_EQ(std::pair(server().MemID, server().MemLoginAccessType), std::pair(id, accessType))
            << "wrong account from the file " << testing::PrintToString(file);
    }
}

TEST_F(Account, IsReadableOnlyByItsOwner) {
    EXPECT_FALSE(AccountFile::load());
    server().MemID = "abc";
    server().MemLoginAccessType = 2;
    AccountFile::save();
    EXPECT_EQ(read("AccountData.dat"), "abc\n\n1\n2\n");
    AccountFile::save();
    EXPECT_EQ(read("AccountData.dat"), byteOrderMark + "abc\n\n1\n2\n");
    using std::filesystem::perms;
    EXPECT_EQ(status(folder / "AccountData.dat").permissions(), perms::owner_read | perms::owner_write);
    Prefs::set("SetFirstFormation_abc", "true");  // the preferences contain the id too
    EXPECT_EQ(status(folder / "preferences.json").permissions(), perms::owner_read | perms::owner_write);

    server().MemID = "";
    AccountFile::save(AccountFile::Form::loggedOut);
    EXPECT_EQ(read("AccountData.dat"), byteOrderMark + "\n\n1\n");
    EXPECT_EQ(read("AccountData.dat.before"), "(none)");
}

TEST_F(Account, IsCopiedBeforeAnotherAccountReplacesIt) {
    const std::string damaged("abc\0\0\0", 6);
    write("AccountData.dat", damaged);
    EXPECT_FALSE(AccountFile::load());
    expectWarning("damaged");
    for (auto* id : {"first", "second", "third"}) {
        server().MemID = id;
        AccountFile::save();
    }
    EXPECT_EQ(read("AccountData.dat.damaged"), damaged);
    EXPECT_EQ(read("AccountData.dat.before"), "first\n\n1\n0\n");
    EXPECT_EQ(read("AccountData.dat.before2"), byteOrderMark + "second\n\n1\n0\n");

    std::filesystem::create_directories(folder / "AccountData.dat.new");  // saving fails from now on
    server().MemID = "fourth";
    for (int tries = 0; tries < 3; ++tries) EXPECT_FALSE(AccountFile::save());
    EXPECT_EQ(read("AccountData.dat.before3"), byteOrderMark + "third\n\n1\n0\n");
    EXPECT_EQ(read("AccountData.dat.before4"), "(none)") << "attempts that fail must not leave a copy each";
    warnings.clear();
}

TEST(Fuzz, AccountFile) {
    FuzzedDevice device;
    fuzz(
        {"a-long-account-id\n\n1\n2\n", "\xEF\xBB\xBFid\r\n\r\n1\r\n"},
        [&](const std::string& bytes) {
            device.write("AccountData.dat", bytes);
            AccountFile::load();
        },
        500);
}

TEST_F(Servers, LastDefaultServerIsApplied) {
    ASSERT_TRUE(ServerList::applyDefault(fmt::format(R"([{{"index":0}},{{}},7,{},{},{}])", serverEntry(1, R"("bzo":0)"),
                                                     serverEntry(1, R"("port":7001.9)"), serverEntry(2))));
    EXPECT_EQ(std::tie(server().MemSerName, server().MemSerIP, server().MemSerPort, server().MemCDN,
                       server().m_bazzoCheckFlag),
              std::tuple("s1", "10.0.0.1", 7001, "http://cdn/Windows/", 0));
    EXPECT_EQ(std::tie(server().MemPlug, server().MemClause, server().MemGoogleLogin, server().MemFaceBookLogin,
                       server().MemGuestLogin),
              std::tuple(false, true, true, false, false));

    for (auto [time, shown] : {std::pair("9", "+9"), {"0", "0"}, {"-3", "-3"}, {"5.7", "+5"}}) {
        ServerList::applyDefault("[" + serverEntry(1, std::string(R"("time":)") + time) + "]");
        EXPECT_EQ(CStringManager::GetInst().MemSerTime, shown);
    }
}

TEST_F(Servers, InvalidDefaultServerChangesNothing) {
    std::vector<std::string> lists{
        "", "<html>", "{}", "[]", serverEntry(1), "[" + serverEntry(2) + "]", R"([{"index":1}])"};
    for (auto* wrong : {R"("port":"7000")", R"("port":0)", R"("port":65536)", R"("time":1e300)", R"("clause":true)",
                        R"("ip":null)", R"("bzo":"1")"})
        lists.push_back("[" + serverEntry(1, wrong) + "]");
    for (auto& list : lists) {
        EXPECT_FALSE(ServerList::applyDefault(list)) << "this list must be refused: " << list;
        EXPECT_EQ(server().MemSerIP, "");
    }
}

TEST_F(Servers, AreSuggestedToPlayersInTheirCountries) {
    const ServerEntry entry = ServerList::offered("[" + serverEntry(2, R"("country":"kr,jp")") + "]").at(0);
    for (auto [country, suggested] : {std::pair("JP", true), {"kr", true}, {"US", false}, {"j", false}, {"", false}})
        EXPECT_EQ(entry.suggestedIn(country), suggested) << "in the country " << country;
}

TEST(Fuzz, ServerList) {
    FuzzedDevice device;
    fuzz({R"([{"index":0,"name":"-"},)" + serverEntry(1, R"("bzo":0,"country":"JP")") + "," + serverEntry(2) + "]"},
         [&](const std::string& bytes) {
             if (!ServerList::applyDefault(bytes)) return;
             EXPECT_TRUE(server().MemSerPort > 0 && server().MemSerPort < 65536);
         });
}

TEST_F(Settings, BeginWithTheirDefaults) {
    CGameSettingMgr::StartGameSetting();
    const int graphics = Device::memory() > 1600 ? 1 : 2;
    const std::map<std::string, int> first{
        {"eBgSound", 1},       {"eEftSound", 1},      {"eDisplay", 1},   {"eFPS", 2},     {"eVibration", 2},
        {"eEffect", graphics}, {"eCamera", graphics}, {"eEventPush", 1}, {"eKeyPush", 1}, {"eWarKeyPush", 1},
        {"ePantherPush", 1},   {"eFreeCardPush", 1},  {"eGrowthPush", 1}};
    for (auto& [key, value] : first) EXPECT_EQ(Prefs::get(key, 0), value) << "wrong default of " << key;
    EXPECT_EQ(Device::frameRate(), 50);
}

TEST_F(Settings, FrameRateStaysIfItsSettingIsOutOfRange) {
    using enum Common::eGameSettingType;
    for (auto [stored, frameRate, reported] : {std::tuple(1, 60, 1), {3, 30, 3}, {7, 30, 1}}) {
        CGameSettingMgr::GameOptionValueSave(eFPS, stored);
        CGameSettingMgr::GameOptionSetting(eFPS);
        EXPECT_EQ(Device::frameRate(), frameRate);
        EXPECT_EQ(CGameSettingMgr::GetGameSettingValue(eFPS), reported);
    }
}
