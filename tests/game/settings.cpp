#include "engine/device.h"
#include "net/server_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"
#include "title/android_manager.h"

namespace {
const SweepCase asGuest{"CGUIGameSettingWin", [] {
                            server().MemLoginAccessType = 2;
                            return Value(1);
                        }};
const SweepCase inBattle{"CGUIGameSettingWin", [] { return Value(0); }};
const SweepCase allServices{
    "CLogin_New", [] { server().MemGoogleLogin = server().MemFaceBookLogin = server().MemGuestLogin = true; }};

struct SettingsWindows : Lobby {
    Object& open(const std::string& name) {
        windows.OpenWindow(name);
        advance(0.5f);
        return *windows.find(name)->MemWin->child("Body");
    }
    void press(Object& body, const std::string& path) {
        ASSERT_TRUE(body.child(path) && Touch::tap(*body.child(path))) << path;
        advance();
    }
};
}

TEST_F(SettingsWindows, ChoicesApplyAtOnceAndTheIdIsMasked) {
    server().SetAccountData("0123456789abcdef");
    auto& body = open("CGUIGameSettingWin");
    EXPECT_EQ(body.child("Type_Info/Grid/04_Bar/Content_Text")->get<Label>()->text(), "012••••••••");

    press(body, "Tabs/Tap_Set");
    for (auto [button, frames] : {std::pair("3", 30), {"2", 50}, {"1", 60}}) {
        press(body, std::string("Type_Set/Scroll/Grid/item index:3/Type_B/Btn_0") + button);
        EXPECT_EQ(Device::frameRate(), frames);
    }
    press(body, "Tabs/Tap_push");
    press(body, "Type_Set/Scroll/Grid/item index:3/Type_A/Btn_02");
    EXPECT_FALSE(CAndroidManager::GetInst().MemPantherPushSetting);
    EXPECT_EQ(Device::frameRate(), 60) << "the choice must not change the frame rate, which this row showed before";
}

TEST_F(SettingsWindows, LanguageStaysIfTheNewOneCannotBeRead) {
    CStringManager::GetInst().SelectLanguage(Common::eStringType::ja);
    auto& body = open("NGUILanguageSelect");
    press(body, "Grid/0_Language/Toggle");
    Assets::setFolders(save, save);  // without the game's content
    press(body, "Button_ok");
    Assets::setFolders(BUILD "/content", save);
    EXPECT_EQ(CStringManager::GetInst().GetLanguageSet(), Common::eStringType::ja);
    EXPECT_FALSE(std::exchange(warnings, {}).empty());
    advance();
    CPopupManager::GetInst().ClosePopup();
    press(body, "Btn_X");
    EXPECT_FALSE(windows.isOpen("NGUILanguageSelect"));
}

TEST_F(SettingsWindows, PastOrInvalidNotificationTimesAreIgnored) {
    auto& device = CAndroidManager::GetInst();
    const auto soon = now().ticks + 1'000'000'000;
    device.MemKeyPushTime = DateTime(soon);
    device.MemPanterTime = DateTime(now().ticks - 1);
    device.SaveAlramID();
    Prefs::set("preealram", "soon");
    device.MemKeyPushTime = {};
    device.LoadAlramID();
    EXPECT_EQ(std::tuple(device.MemKeyPushTime.ticks, device.MemPanterTime.ticks, device.MemPreeCardTime.ticks),
              std::tuple(soon, 0, 0));
}
