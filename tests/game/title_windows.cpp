#include "data/tables.h"
#include "engine/prefs.h"
#include "engine/touch.h"
#include "net/server_manager.h"
#include "player/game_setting_mgr.h"
#include "tests/game/scene.h"
#include "title/account_file.h"
#include "title/frame_title.h"
#include "title/intro_story.h"
#include "title/version_check.h"

namespace {
struct Title : Scene {
    // Opens the window with the terms of service.
    Object& openTerms() {
        windows.CreateWindows(Common::eSceneID::Frame_Title);
        windows.OpenWindow("CStart_Popup_UI_Clause");
        frames(10);
        return *windows.find("CStart_Popup_UI_Clause")->MemWin;
    }
    void frames(int count) {
        while (count--) frame();
    }
    bool tap(Object& window, const std::string& button) {
        const bool tapped = Touch::tap(*window.child("Body/" + button));
        frame();
        return tapped;
    }
};
}

TEST_F(Title, AgreeingNeedsOnlyTheTwoRequiredBoxes) {
    auto& window = openTerms();
    for (auto [box, possible] :
         {std::pair("Check_1", false), {"Check_2", true}, {"Check_1", false}, {"Check_1", true}}) {
        tap(window, box);
        EXPECT_EQ(window.child("Body/Agree")->visible(), possible);
    }
    EXPECT_TRUE(tap(window, "Agree"));
    EXPECT_EQ(Prefs::get("GameAgree", 0), 1);
    EXPECT_FALSE(Prefs::has("NightTimePush"));
}

TEST_F(Title, AgreeingToAllClosesTheTermsAMomentAfterTheLastTap) {
    auto& window = openTerms();
    for (int taps = 0; taps < 2; ++taps) {
        EXPECT_TRUE(tap(window, "AgreeAll"));
        frames(5);
    }
    EXPECT_FALSE(Prefs::has("GameAgree"));
    frames(5);
    EXPECT_EQ(Prefs::get("GameAgree", 0) + Prefs::get("NightTimePush", 0), 2);
    EXPECT_FALSE(window.shown());
}

TEST_F(Title, AccountIsSavedAgainUntilItSucceeds) {
    World::create("Main");
    const auto obstacle = save / "AccountData.dat.new";
    std::filesystem::create_directories(obstacle);  // makes saving fail
    server().SetAccountData("mine");
    CFrameTitle title;
    title.MemTitleState = Common::eTitleState::SERVER_LOGIN_WAIT;
    static_cast<ILoginFrame&>(title).LoggedIn();
    frames(90);
    EXPECT_TRUE(windows.isOpen("CPopup"));
    EXPECT_FALSE(AccountFile::read());
    std::filesystem::remove(obstacle);
    frames(90);
    EXPECT_EQ(AccountFile::read().value_or(AccountFile::Stored{}).id, "mine");
    warnings.clear();
}

TEST_F(Title, MissingTablesStopTheTitleWithAMessage) {
    CLoadAssetbundle_XLS::readAsset = [](auto&, auto&) { return std::nullopt; };
    server().MemSerList = R"([{"index":1,"name":"","ip":"","port":1,"cdn":"","plug":"","clause":"",
                                               "gglogin":"","fblogin":"","gelogin":"","time":0}])";
    leave();
    Assets::builtin<Object>("scenes/title")->child("UI Root")->copy(World::root()).scale(2 / Screen::size().y);
    CFrameTitle title;
    IFrameBase& scene = title;
    scene.Initialize();
    for (int i = 0; i < 60; ++i) {
        scene.Update();
        frame();
    }
    EXPECT_LT(title.MemTitleState, Common::eTitleState::SERVER_LIST);
    ASSERT_TRUE(windows.isOpen("CPopup"));
    EXPECT_EQ(CPopupManager::GetInst().popup()->purpose, CPopupData::Purpose::end);
    warnings.clear();
}

TEST_F(Title, VersionsAreComparedByTheirNumbers) {
    for (auto [text, accepted, refused] : {std::tuple("1.0.4.2,1", true, false),
                                           {"9.0.3.11\r\n", true, false},
                                           {"1.99.0.0", false, true},
                                           {"0.4.3", false, false},
                                           {"", false, false}}) {
        VersionCheck check;
        SCOPED_TRACE(fmt::format("version \"{}\"", text));
        EXPECT_EQ(check.ParsingFileVerList(text), accepted);
        EXPECT_EQ(check.m_VerPopup, refused);
    }
    EXPECT_EQ(CGameSettingMgr::MemFloating, 1);
}

TEST_F(Title, IntroStoryStartsAgainAfterItsLastPicture) {
    auto& root = *INGUIWinMgr::GetAnchorObject("intro_story", 1);
    CIntroStory story;
    story.Init(root);
    const auto picturesAfter = [&](int seconds) {
        for (int i = 0; i < seconds * 16; ++i) {
            World::step(1 / 16.f);
            story.Update();
        }
        std::string pictures;
        for (std::string name : {"1", "2", "3", "4", "5"})
            if (root.child(name + "/Texture")->alpha() > 0.5f) pictures += name;
        return pictures;
    };
    EXPECT_EQ(picturesAfter(39), "1");
    EXPECT_EQ(picturesAfter(5), "2");
    EXPECT_EQ(picturesAfter(110), "5");
    EXPECT_EQ(picturesAfter(3), "1");
    EXPECT_EQ(story.MemState, CIntroStory::eScene_1);
}
