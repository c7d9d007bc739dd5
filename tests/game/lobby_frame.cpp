// The windows that the lobby opens by itself: the screen that the player came from, due popups, a tutorial quest.
#include <httplib.h>

#include <thread>

#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "engine/web.h"
#include "features/dungeon/auto_battle.h"
#include "features/lobby/scene_story.h"
#include "features/quest/quest_manager.h"
#include "features/raid/raid_data_manager.h"
#include "features/special/week_dungeon_mngr.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "tutorial/guides.h"
#include "tutorial/sheet.h"
#include "ui/frame_load.h"
#include "ui/navi_popup_manager.h"

using enum Common::eReturnLobby;

namespace {
std::vector<std::string> opened;  // each as "name data", or "name auto" for a battle that repeats automatically

// Replaces a window, and only records that it opens.
struct RecordingWindow : INGUIWin, AutoBattleStarter {
    void Open() override {
        const auto data = MemParamData.number();
        opened.push_back(MemClassName + (data ? fmt::format(" {}", *data) : "") + (MemAutoBattle ? " auto" : ""));
    }
};

// A story that counts as faded out once the test sets `faded`.
struct Story : INGUIWin, TutorialStory {
    bool faded = false;
    bool IsEndFadeOut() const override { return faded; }
};

struct LobbyFrame : Lobby {
    DungeonDataMgr& dungeons = DungeonDataMgr::GetInst();
    INGUIEventStack& stack = INGUIEventStack::GetInst();

    LobbyFrame() { opened.clear(); }

    void recordWindows(std::initializer_list<const char*> names) {
        for (auto* name : names) {
            registerWindow(name, []() -> std::unique_ptr<INGUIWin> { return std::make_unique<RecordingWindow>(); });
            windows.Create(name, "chatwin", 5, Common::eSide::Center, Common::eWinType::Window, false);
        }
    }
    void recordStageWindows() {
        recordWindows(
            {"CGUINormalDungoen",      "CGUIDungeonPopup",       "CGUIBattleReadyWin", "CNGUITowerWin",
             "CWeekdun_Ready_UI_RE",   "CGUIBurning_Crusade_UI", "CGUIHellDungoen",    "CGUIBattleReadyWin_Hell",
             "NGUIItemUpgrade",        "CGUISoldierUpgrade",     "CGUIQuest_Story_UI", "CUIShopSummonUI",
             "CUISelectContentsPVPUI", "CGUIArenaUI_Ready",      "CGUISiegeUI_Ready",  "CGUIGuild_Ready",
             "CGUIRaidReady",          "CGUIInventoryWin",       "CGUIInvenEquipUI",   "CGUIInvenCharScrollUI"});
    }

    // Returns the windows that open when the player comes back from a stage.
    std::string returnTo(Common::eReturnLobby target, std::uint32_t stage) {
        windows.ALLCloseWindow();
        opened.clear();
        dungeonRun().SelectDungeon = stage;
        navi().SelectLobbyReturn = target;
        stack.ChackLobbyOpenStack();
        step();
        return fmt::format("{}", fmt::join(opened, ", "));
    }
};
}

TEST_F(LobbyFrame, ReopensTheScreenThatThePlayerCameFrom) {
    logIn(createPlayer({"cleared=1103004"}));
    recordStageWindows();
    enterLobby();
    weekly().SetCloseTime(1, now() + std::chrono::hours(1));
    navi().SaveType = Common::eNaviPosType::eShopSummonUI;
    const struct {
        Common::eReturnLobby target;
        std::uint32_t stage;
        const char* opens;
        Common::eReturnLobby remains = None;  // SelectLobbyReturn afterwards
    } cases[] = {
        {GoLobby, 1101001, ""},
        {NextStage, 1101001, "CGUINormalDungoen 1101002, CGUIDungeonPopup 1101002"},
        {NextStage, 8100004, "CGUINormalDungoen 8100004, CGUIDungeonPopup 8100004"},  // there is no next stage
        {NextStage, 7, "CGUINormalDungoen 7, CGUIDungeonPopup 7"},                    // not in the tables
        {NowStage, 1101003, "CGUINormalDungoen 1101003, CGUIBattleReadyWin"},
        {StageSelect, 1101003, "CGUINormalDungoen 1101003"},
        {StageSelectLose, 1101003, "CGUINormalDungoen 1101003"},
        {GoLobbyLose, 1101003, ""},
        {NowStageLose, 1101003, "CGUINormalDungoen 1101003, CGUIBattleReadyWin"},
        {NowStageLose, 7000001, "CNGUITowerWin, CGUIBattleReadyWin"},
        {NowStageWeek, 4000101, "CWeekdun_Ready_UI_RE, CGUIBattleReadyWin"},
        {GoFormation, 4000101, "CWeekdun_Ready_UI_RE, CGUIBattleReadyWin"},
        {GoFormation, 1102011, "CGUIHellDungoen 1102011, CGUIBattleReadyWin_Hell"},
        {DestinyTower, 0, "CNGUITowerWin"},
        {GoWeek, 0, "CWeekdun_Ready_UI_RE"},
        {NowStage, 1102011, "CGUIHellDungoen 1102011, CGUIBattleReadyWin_Hell"},
        {HellNowStage, 1102011, "CGUIHellDungoen 1102011"},
        {HellStageSelect, 1102011, "CGUIHellDungoen 1102011"},
        {HellNowStage, 5000002, "CGUIBurning_Crusade_UI 5000002"},  // a stage of the crusade
        {HellStageSelect, 5000002, "CGUIBurning_Crusade_UI 5000002"},
        {EventDun, 8100004, "CGUIBattleReadyWin"},
        {GoWarfare, 0, ""},  // the siege's and the arena's own windows open only with the server's response
        {GoArena, 0, "CUISelectContentsPVPUI"},
        {GoGuild, 0, "CGUIGuild_Ready", GoGuild},
        {GoRaid, 0, "CGUIRaidReady", GoRaid},
        {GoSoldierInven, 0, "CGUIInventoryWin, CGUIInvenCharScrollUI, CGUIInvenEquipUI"},
        {GoItemInven, 0, "CGUIInventoryWin, CGUIInvenCharScrollUI, CGUIInvenEquipUI"},
        {QuestNavi, 0, "CUIShopSummonUI"},
        {GoQuest, 0, "CGUIQuest_Story_UI"},
        {GoShop, 0, "CUIShopSummonUI"},
        {GoSoldierGrow, 0, "CGUISoldierUpgrade"},
        {GoItemUpgrade, 0, "NGUIItemUpgrade 0"},
        {GoItemRankUp, 0, "NGUIItemUpgrade 1"},
        {GoItemMix, 0, "NGUIItemUpgrade 2"},
        {AutoWeek, 0, "", AutoWeek},
        {GoFriend, 0, ""},  // this lobby has no such window, and must not wait for it
        {AutoBattle, 1101003, "CGUINormalDungoen 1101003, CGUIBattleReadyWin auto"},
        {AutoBattle, 5000111, "CGUIBattleReadyWin auto"},  // festival stages aren't on the map
        {AutoBattle, 1202011, "CGUIHellDungoen 1102011, CGUIBattleReadyWin_Hell"},
        {AutoBattle, 1102011, ""},  // a hell stage is followed by another one, but no other is open
    };
    for (auto& each : cases) {
        SCOPED_TRACE(fmt::format("return {} from stage {}", static_cast<int>(each.target), each.stage));
        battle().SetMecro(true);
        EXPECT_EQ(returnTo(each.target, each.stage), each.opens);
        EXPECT_EQ(navi().SelectLobbyReturn, each.remains);
        EXPECT_EQ(battle().MemMecro, each.target == AutoBattle && *each.opens);
    }
}

TEST_F(LobbyFrame, SaysThatAWeeklyDungeonHasClosedMeanwhile) {
    recordStageWindows();
    enterLobby();
    weekly().MemSelectIdx = 7;
    for (auto target : {NowStageWeek, AutoBattle}) {
        EXPECT_EQ(returnTo(target, 4000101), "CWeekdun_Ready_UI_RE");
        EXPECT_EQ(popupText(), GetString(2998));  // the trial has closed
        CPopupManager::GetInst().ClosePopup();
    }
}

TEST_F(LobbyFrame, StoryInTheLobbyEndsAfterAWhile) {
    enterLobby();
    windows.OpenWindow("CGUITutorial_story_2");
    advance(1);
    EXPECT_TRUE(windows.isOpen("CGUITutorial_story_2"));
    advance(10);
    EXPECT_FALSE(windows.isOpen("CGUITutorial_story_2"));
}

TEST_F(LobbyFrame, LoadingScreenStaysUntilItsStoryHasFaded) {
    constexpr auto name = "CGUITutorial_story_2";
    registerWindow(name, []() -> std::unique_ptr<INGUIWin> { return std::make_unique<Story>(); });
    World::scenes({"intro", "intro", "intro", "lobby", "load"});
    enterLobby();
    frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load);
    for (int i = 0; i < 100 && frames().GetNowSceneID() != Common::eSceneID::Frame_Load; ++i) step();
    windows.Create(name, "chatwin", 5, Common::eSide::Center, Common::eWinType::BackGroundWin, false);
    windows.OpenWindow(name);
    advance(3);
    auto& story = *windows.find<Story>(name);
    EXPECT_TRUE(story.MemEndLoad && story.MemWin);
    EXPECT_FALSE(windows.isOpen("CGUILoading_BG"));

    story.faded = true;
    advance();
    EXPECT_FALSE(World::root().child("UI Load"));
}

TEST_F(LobbyFrame, AutomaticPopupIsReadyWhenLoadingEnds) {
    World::scenes({"intro", "intro", "intro", "lobby", "load"});
    enterLobby();
    frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load);
    stack.MemFirstStackList = {{"CGUIAttendanceCheck"}};
    const auto isLoading = [] { return World::root().child("UI Load") != nullptr; };
    for (int i = 0; i < 100 && !isLoading(); ++i) step();
    for (int i = 0; i < 100 && isLoading(); ++i) step();
    EXPECT_TRUE(windows.waiting("CGUIAttendanceCheck"));
}

TEST_F(LobbyFrame, ContinuesWithAHellStageThatHasTriesLeft) {
    constexpr int allTries = 3;
    recordStageWindows();
    enterLobby();
    for (int stage : {1104011, 1106011, 1202011, 1204011, 1302011, 1304011, 1306011})
        player().MemClearDungoenData[stage].Clearcount = allTries;
    player().MemClearDungoenData[1206010] = {};  // clearing its boss opens hell stage 1206011
    returnTo(AutoBattle, 1102011);
    EXPECT_EQ(dungeonRun().SelectDungeon, 1206011u);

    player().MemClearDungoenData[1206011].Clearcount = allTries;
    EXPECT_EQ(returnTo(AutoBattle, 1102011), "");
    EXPECT_EQ(navi().SelectLobbyReturn, None);
}

TEST_F(LobbyFrame, SaysWhyABattleCannotBeRepeated) {
    recordStageWindows();
    enterLobby();
    const auto refusal = [&] {
        returnTo(AutoBattle, 1101001);
        const auto message = popupText();
        step();
        return windows.isOpen("CGUINaviPopupWin") ? "too many soldiers" : message;
    };
    EXPECT_EQ(refusal(), "");
    player().KeyValue = 0;
    player().KeyMaxTime = now() + std::chrono::minutes(33 * 6 - 1);  // when all 33 keys are back: one in 6 minutes
    const auto noKeys = refusal();
    ownItems().ItemInvenCount = 1;
    const auto fullBag = refusal();
    roster().MemMaxSoldierCount = 1;
    EXPECT_EQ(refusal(), "too many soldiers");
    EXPECT_TRUE(!noKeys.empty() && !fullBag.empty() && noKeys != fullBag)
        << "missing keys and a full bag must have different messages: " << noKeys << " / " << fullBag;
}

TEST_F(LobbyFrame, FullWindowHidesTheLobbyUntilItCloses) {
    recordWindows({"CNGUITowerWin"});
    navi().SelectLobbyReturn = DestinyTower;
    enterLobby();
    EXPECT_EQ(navi().SelectLobbyReturn, None);
    for (auto& name : windows.opened(Common::eWinType::BackGroundWin))
        EXPECT_FALSE(isVisible(name, "")) << name << " must be hidden";
    windows.CloseWindow();
    EXPECT_EQ(windows.opened(Common::eWinType::BackGroundWin).size(), 6u);
    for (auto& name : windows.opened(Common::eWinType::BackGroundWin))
        EXPECT_TRUE(isVisible(name, "")) << name << " must be visible again";
}

TEST_F(LobbyFrame, OpensOneWindowAtATime) {
    constexpr auto guide = "CNGUIQuestDirect", calendar = "CGUIAttendanceCheck", scene = "CCapter_Nomal";
    constexpr std::int64_t sceneSeen = 1 << 21, guideDone = 1 << 8;  // bits of player().Tutorial
    recordWindows({"CNGUITowerWin", "CGUIBM_Newcomer_Knights_UI", scene, "CNGUIQuestNotice"});
    enterLobby();
    for (auto from : {GoLobby, AutoBattle, DestinyTower}) {
        Prefs::clear();  // today's attendance hasn't been shown
        CPlayerManager::GetInst().MemOpenAttendce = stack.FristPowerON = quests().m_QuestDirectReserved = true;
        CContentOpenManager::GetInst().MemEventOpenList = -1;
        player().NewPackageTime = now() + std::chrono::hours(1);
        player().Tutorial &= ~(sceneSeen | guideDone);
        dungeons.LastDungeon = 1206010;
        navi().SelectLobbyReturn = from;
        battle().SetMecro(true);
        stack.ChackLobbyOpenStack();
        EXPECT_FALSE(battle().MemMecro)
            << "battles must not repeat automatically while the lobby opens windows by itself";

        for (std::string name : {guide, "CGUIBM_Newcomer_Knights_UI", calendar, scene, "CNGUIQuestNotice"}) {
            EXPECT_FALSE((name == scene && player().Tutorial & sceneSeen) ||
                         (name == calendar && CPlayerManager::GetInst().sawAttendance()))
                << name << " must count as seen only when it opens, or a player who quits before doesn't see it";
            advance();
            EXPECT_EQ(windows.MemOpenList, std::vector{name});
            windows.CloseWindow();
            lessons().stop();
        }
        EXPECT_TRUE(player().Tutorial & sceneSeen && CPlayerManager::GetInst().sawAttendance());
        advance();
        EXPECT_TRUE(windows.MemOpenList.empty());
    }
}

TEST_F(LobbyFrame, ShowsOffersToNewcomers) {
    auto& manager = CPlayerManager::GetInst();
    auto& bought = ownItems().MemPremiumBuyIndexList;
    const std::string package = "CGUIBM_Newcomer_Knights_UI", board = "CGUIEventUI_NewAttendanceCheck";
    const auto setDaySeen = [&](const char* what, int day) { Prefs::set(player().Nick + what, day); };
    const struct {
        const char* when;
        std::function<void()> change;
        std::vector<std::string> due;
    } cases[] = {
        {"both are due", [] {}, {package, board}},
        {"not the first visit", [&] { stack.FristPowerON = false; }, {}},
        {"switched off", [] { CContentOpenManager::GetInst().MemEventOpenList = 0; }, {}},
        {"seen today",
         [&] {
             setDaySeen("CGUIBM_Newcomer_Knights_UI", 1);
             setDaySeen("NewUser", 30);
         },
         {board}},
        {"seen yesterday",
         [&] {
             setDaySeen("CGUIBM_Newcomer_Knights_UI", 30);
             setDaySeen("NewUser", 1);
         },
         {package}},
        {"two bought",
         [&] {
             bought = {{10000081, 1}, {10000083, 1}};
         },
         {package, board}},
        {"all bought",
         [&] {
             bought = {{10000081, 1}, {10000082, 1}, {10000083, 1}};
         },
         {board}},
        {"time is up",
         [&] {
             player().NewPackageTime = now();
             manager.NewUserRewardNum = 6;
         },
         {}},
    };
    for (auto& each : cases) {
        Prefs::clear();
        bought.clear();
        stack.MemFirstStackList.clear();
        CContentOpenManager::GetInst().MemEventOpenList = -1;
        stack.FristPowerON = true;
        manager.MemOpenAttendce = false;
        manager.NewUserRewardNum = 5;
        player().ReturnNewState = 2;
        player().ReturnNewEndTime = player().NewPackageTime = now() + std::chrono::hours(1);
        each.change();
        stack.ChackLobbyOpenStack();
        std::vector<std::string> due;
        for (auto& popup : stack.MemFirstStackList) due.push_back(popup.window);
        EXPECT_EQ(due, each.due) << "wrong popups in the case: " << each.when;
    }
}

TEST_F(LobbyFrame, FirstBattleDelaysPopupsButAMissingWindowDoesNot) {
    Prefs::clear();
    stack.MemFirstStackList = {{"CGUIEventUI_NewAttendanceCheck"}};  // a window that this lobby doesn't have
    battle().firstBattle = true;
    enterLobby();
    advance();
    EXPECT_TRUE(windows.MemOpenList.empty());
    battle().firstBattle = false;
    advance();
    windows.ALLCloseWindow();
    advance();
    EXPECT_TRUE(windows.isOpen("CGUIAttendanceCheck"));
}

TEST_F(LobbyFrame, MessageThatWasOpenBeforeTheLobbyIsShownFirst) {
    Prefs::clear();
    CPopupManager::GetInst().OpenPopup({.MemBody = "Refused"});
    step();
    enterLobby();
    advance();
    EXPECT_EQ(windows.MemOpenList, std::vector<std::string>{"CPopup"});
}

TEST_F(LobbyFrame, EachBannerLeadsWhereTheWebServerSays) {
    httplib::Server web;
    web.Get("/bannerlink.txt",
            [](auto&, auto& answer) { answer.body = "[1,null,2][2,null,1][3,https://a.example/,0]"; });
    web.Get(R"(/(.*\.png))",
            [](auto& asked, auto& answer) { answer.body = *Assets::read("web/" + asked.matches.str(1)); });
    server().MemWebServer[server().SelectWebServer] =
        fmt::format("http://127.0.0.1:{}/", web.bind_to_any_port("127.0.0.1"));
    std::jthread serving([&] { web.listen_after_bind(); });
    recordWindows({"CUIShopSummonUI", "CGUIShopNormalUI"});
    enterLobby();
    while (!Web::idle()) std::this_thread::yield();
    web.stop();

    for (int i = 0; i < 4; ++i) {
        advance(0.6f);
        tap("CLobbyUI_TopRight", "Banner/BannerT");
        windows.CloseWindow();
        tap("CLobbyUI_TopRight", "Banner/Arrow_Right");
    }
    EXPECT_EQ(opened, (std::vector<std::string>{"CUIShopSummonUI", "CGUIShopNormalUI 1", "CUIShopSummonUI"}));
    EXPECT_EQ(Web::browsed(), "https://a.example/");
}

TEST(TutorialQuests, FollowEachOther) {
    const struct {
        std::int64_t lessons;       // a bit for each finished one
        int withHell, withoutHell;  // the next quest, depending on whether hell stages are open; 0: none
    } cases[] = {
        {0b0000000111, 0, 10006},     {0b0000001111, 10001, 10001}, {0b0000011111, 10002, 10002},
        {0b0001111111, 10004, 10004}, {0b0011111111, 10005, 10006}, {0b0111111111, 10006, 10006},
        {0b1011111111, 10005, 0},     {0b1111111111, 0, 0},
    };
    for (auto& each : cases) {
        SCOPED_TRACE(fmt::format("finished lessons: {:b}", each.lessons));
        EXPECT_EQ(nextTutorialQuest(each.lessons, true), each.withHell);
        EXPECT_EQ(nextTutorialQuest(each.lessons, false), each.withoutHell);
    }
}

TEST_F(LobbyFrame, PopupClosedByASceneChangeOpensAgain) {
    raids().GetRaidBossID = 1;
    enterLobby();
    advance();
    ASSERT_TRUE(windows.isOpen("CGUIRaidAppearWin"));
    windows.SceneWindowClear();  // as when a late response leads into a battle
    windows.CreateWindows(Common::eSceneID::Frame_Lobby);
    stack.ChackLobbyOpenStack();
    advance();
    EXPECT_TRUE(windows.isOpen("CGUIRaidAppearWin"));
}

TEST_F(LobbyFrame, BeastIsNotAnnouncedAfterALaterBattleWithoutOne) {
    enterLobby();
    stack.MemFirstStackList = {{"CGUIRaidAppearWin"}};  // the player went into a battle before it opened
    raids().GetRaidBossID = 0;                          // that battle has woken no beast
    stack.ChackLobbyOpenStack();
    advance();
    EXPECT_FALSE(windows.isOpen("CGUIRaidAppearWin"));
}
