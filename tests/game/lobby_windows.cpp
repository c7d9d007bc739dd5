// The lobby's windows with their top bar and banners, the list of friends, and the soldiers' figures.
#include "battle/engine/lobby_chr.h"
#include "data/tables.h"
#include "engine/layout.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/panther_manager.h"
#include "features/lobby/banner_slider.h"
#include "features/lobby/top_bar_manager.h"
#include "features/lobby/web_banner.h"
#include "features/quest/achievement_mgr.h"
#include "features/quest/event_manager.h"
#include "features/quest/quest_manager.h"
#include "features/quest/star_data_manager.h"
#include "features/social/friend_manager.h"
#include "features/social/mail_manager.h"
#include "features/special/burning_crusade_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/fuzz.h"
#include "tests/game/lobby.h"
#include "ui/exit_manager.h"
#include "ui/images_icon.h"

using namespace std::chrono_literals;

namespace {
constexpr auto topLeft = "CLobbyUI_TopLeft", topRight = "CLobbyUI_TopRight", status = "CLobbyUI_StatusWin",
               bottomLeft = "CLobbyUI_BottomLeft", bottomRight = "CLobbyUI_BottomRight", buildings = "CUILobbyBGUI";
}

TEST_F(Lobby, ShowsKeysAndTheirTimer) {
    enterLobby();
    const struct {
        int keys;
        std::chrono::milliseconds untilFull;
        const char* shown;
    } cases[] = {
        {5, 200'500ms, "32/33 03:20 "}, {5, 750'500ms, "30/33 00:30 "}, {5, -1s, "33/33 MAX "}, {35, -1s, "33/33  +2"}};
    for (auto& each : cases) {
        player().KeyValue = each.keys;
        player().KeyMaxTime = now() + each.untilFull;
        advance();
        EXPECT_EQ(text(status, "Key/Text") + " " + text(status, "Key/Time_Text") + " " + text(status, "Key/Key_Text"),
                  each.shown);
    }
}

TEST_F(Lobby, ShowsTheExperienceOfAnyLevel) {
    enterLobby();
    const Ref<Picture> bar = at(topLeft, "PlayerInfo/Exp/exp_bar");
    const auto& row = *tables().MemPlayerExpData.find(2);
    const struct {
        int level, exp;
        float fill;
    } cases[] = {{2, row.TotalExp - row.Exp / 2, 0.5f}, {2, 0, 0}, {2, INT32_MAX, 1}, {0, 5, 0}, {999, 5, 0}};
    for (auto& each : cases) {
        player().Level = each.level;
        player().Exp = each.exp;
        advance();
        EXPECT_NEAR(bar->fill(), each.fill, 0.01)
            << "wrong bar at level " << each.level << " with " << each.exp << " experience";
    }
}

TEST_F(Lobby, CountsDownToTheNextReset) {
    enterLobby();
    player().MemOneDayInitTime = now() - 50h + 900ms;
    advance(0.2f);
    EXPECT_EQ(text(topLeft, "PlayerInfo/ResetTime/TimeValue"), "22:00:00");
}

TEST_F(Lobby, MarksButtonsWithSomethingNew) {
    auto& manager = CPlayerManager::GetInst();
    // `missing`: the stars that are missing for the first reward. A `state` of 2, here and in setAchievement, means
    // that the reward was claimed.
    const auto collectStars = [](int missing, int state) {
        const auto& goal = *tables().GetStarDataList(Common::eStarType::Collection).front();
        CStarDataManager::GetInst().ServerDataSetting({.soldier_collection = goal.MaxValue - missing},
                                                      {{.type = 4, .code = int(goal.ID), .state = std::int8_t(state)}},
                                                      {});
    };
    const auto setAchievement = [](int state) {
        const auto& row = tables().MemAchievementData[0];
        achievements().Setting({{1, 1, int(row.MemCode), row.MemMaxValue, std::int8_t(state)}});
    };
    // A tutorial quest counts as new while the number that is stored for it is at most 1.
    const auto setLessons = [&](int progress) {
        for (int i = 1; i < 20; ++i) Prefs::set(fmt::format("{}_PT{}", player().accountpk, i), progress);
    };
    hall().SetPantherInfo({now() + 1h}, 0);
    events().SetServerDataSelect({1, now()});
    player().ReturnNewState = 1;
    player().ReturnNewEndTime = now() + 1h;
    enterLobby();

    const struct {
        const char *window, *mark;
        std::function<void(bool)> change;
    } cases[] = {
        {topLeft, "tutorial/NewMark", [&](bool on) { setLessons(on ? 1 : 2); }},
        {topRight, "Btn_MailBox/New",
         [](bool on) { CMailManager::GetInst().SetMailData(std::vector(on, SMailBox{.rewardcode = 4030})); }},
        {topRight, "btn_package1",
         [](bool on) {
             CContentOpenManager::GetInst().MemEventOpenList = -1;
             player().NewPackageTime = now() + (on ? 1h : 0h);
         }},
        {bottomLeft, "Grid_LeftMenu/01_Inven/New_N",
         [](bool on) { (*roster().MemSoldierData.begin()).second->MemNew = on; }},
        {bottomLeft, "Grid_LeftMenu/02_Soldier/New_N", [&](bool on) { collectStars(on ? 0 : 1, 0); }},
        {bottomLeft, "Grid_LeftMenu/02_Soldier/New_N", [&](bool on) { collectStars(0, on ? 1 : 2); }},
        {bottomLeft, "Grid_LeftMenu/04_Achievement/New", [&](bool on) { setAchievement(on ? 1 : 2); }},
        {bottomLeft, "Grid_LeftMenu/05_Friend/New", [](bool on) { friends().ReQuestFriendNavi = on; }},
        {bottomRight, "Due/Gifts", [&](bool on) { manager.ReturnUserRewardNum = on ? 5 : 6; }},
        {bottomRight, "Grid_RightMenu/01_Event/New", [&](bool on) { manager.ReturnUserRewardNum = on ? 5 : 6; }},
        {bottomRight, "Due/Festival",
         [](bool on) { CContentOpenManager::GetInst().MemEventOpenList = on ? 1 << 5 : ~(1 << 5); }},
        {bottomRight, "Grid_RightMenu/01_Event/New",
         [&](bool on) { hall().SetPantherInfo({now() + (on ? 20ms : 1h)}, 0); }},
        {bottomRight, "Grid_RightMenu/01_Event/New",
         [](bool on) {
             events().SetServerDataSelect({1, now() - (on ? 1h : 0h)});
         }},
        {bottomRight, "Grid_RightMenu/02_Summon/Free",
         [](bool on) {
             player().MemShopFreeTime = {{1, now() + 1h}, {2, now() + (on ? 0h : 1h)}};
         }},
        {bottomRight, "Quest/NewMark",
         [](bool on) {
             quests().m_AcceptQuestState = {{1, {.m_ClearQuest = on}}};
         }},
    };
    for (auto& each : cases)
        for (bool on : {true, false}) {
            each.change(on);
            advance();
            EXPECT_EQ(isVisible(each.window, each.mark), on)
                << "wrong visibility of " << each.mark << " in case " << &each - cases;
        }
}

TEST_F(Lobby, ShowsFourEventsButAppliesAll) {
    const auto event = [&](int type, float value, std::chrono::minutes left) {
        return CEventData{static_cast<EVENT_TYPE>(type), {}, now() + left + 30s, value};
    };
    // The types are those of EVENT_TYPE. The first event is over.
    events().MemEventList = {event(64, 1, -5min),     event(0, 1.5f, 125min), event(1, 2, 1min),
                             event(1004, 7.9f, 1min), event(5, 12, 1min),     event(81, 1, 9min)};
    events().MemEventList.push_back({EVENT_TYPE::FREE_PASS_ALL, now() + 1h, now() + 3h, 1});  // hasn't started
    tables().GetOtherEventData(0)->EventInfo.fill("<n>% gold");
    enterLobby();
    EXPECT_EQ(text(topLeft, "Events/0_Event/Time"), "02:05");
    EXPECT_TRUE(isVisible(topLeft, "Events/3_Event") && isVisible(bottomRight, "Grid_RightMenu/00_goldenarmor") &&
                isVisible(bottomRight, "Due/Coins"));
    EXPECT_TRUE(!events().MemDunFreeKey && events().MemAncientCoin && events().MemAncientEvent == 12 &&
                events().MemCachaEvent == 7);
    tap(topLeft, "Events/0_Event");
    EXPECT_EQ(popupText(), "150% gold");
    windows.ALLCloseWindow();

    events().MemEventList.clear();
    advance();
    tap(topLeft, "Events/0_Event");  // the icon stays, but has nothing to show
    EXPECT_FALSE(CPopupManager::GetInst().popup() || events().MemGoldenWeek);
}

TEST_F(Lobby, LeaderSaysOneLineAtATime) {
    enterLobby();
    const auto bubble = at(bottomLeft, "Character/SpeechBubble");
    tap(bottomLeft, "Character");
    advance(3.7f);
    tap(bottomLeft, "Character");
    EXPECT_TRUE(bubble->shown() && bubble->alpha() == 1);
    advance(0.35f);
    EXPECT_NEAR(bubble->alpha(), 0.5, 0.15);
    advance(0.35f);
    EXPECT_FALSE(bubble->shown());

    // Every soldier with a picture for the lobby must also have a figure and something to say.
    for (auto& graphic : tables().MemFriendGraphicData) {
        if (graphic.LobbyTexName.empty()) continue;
        const auto* row = tables().GetMercenaryData(graphic.Index);
        SCOPED_TRACE(fmt::format("soldier {}", graphic.Index));
        roster().FindSoldierPKData(roster().MemLeaderServerID)->MemMercenaryBase = row;
        bubble->show(false);
        step();
        tap(bottomLeft, "Character");
        EXPECT_EQ(at(bottomLeft, "Character")->children().size(), 2u);
        EXPECT_EQ(at(bottomLeft, "Character")->find<Animator>()->clip(), "act");
        EXPECT_TRUE(bubble->shown() && !text(bottomLeft, "Character/SpeechBubble/Label").empty());
    }
}

TEST_F(Lobby, BuildingsUnlockWithTheLevel) {
    player().Level = tables().UnlockLevel(Common::eContent::Weekly);
    enterLobby();
    EXPECT_TRUE(isVisible(buildings, "Building_WeekDun/State/On") &&
                isVisible(buildings, "Building_WeekDun/Button/mark_mush"));
    EXPECT_TRUE(isVisible(buildings, "Building_PVP/State/Off"));
    const auto textAfterTap = [&] {
        tap(buildings, "Building_PVP/Button");
        const auto message = popupText();
        windows.ALLCloseWindow();
        return message;
    };
    constexpr int arenaIsLocked = 3121;
    EXPECT_EQ(textAfterTap(), GetString(arenaIsLocked));
    player().Level = 50;
    EXPECT_NE(textAfterTap(), GetString(arenaIsLocked));
    EXPECT_FALSE(isVisible(buildings, "Building_PVP/State/Off"));
    player().Level = 1;
    advance();
    EXPECT_FALSE(isVisible(buildings, "Building_WeekDun/Button/mark_mush"));
}

TEST_F(Lobby, BadgeOfABuildingIsLitWhileThePlayerCanFightThere) {
    enterLobby();
    const auto isLit = [&](const std::string& building) {
        advance();
        return Ref<UIImagesIcon>(at(buildings, building + "/State/ContentsOnOff"))->sellectIconNum() == 1;
    };
    const auto holdKeys = [](int keys) {
        player().KeyValue = keys;
        player().KeyMaxTime = now() + (33 - keys) * 6min - 1min;
    };
    holdKeys(1);
    EXPECT_TRUE(isLit("Building_Dun"));  // one key is enough for the crusade
    CBurningCrusadeManager::GetInst().SetData({.dungeoncode = INT32_MAX, .boxcode = INT32_MAX});
    EXPECT_FALSE(isLit("Building_Dun"));
    holdKeys(2);
    EXPECT_TRUE(isLit("Building_Dun"));

    arena().MemArenaData.AtkCount = 1;
    player().SiegeKeyValue = 0;
    EXPECT_TRUE(isLit("Building_PVP"));
    CTimeManager::GetInst().SetServerTime(DateTime(2024, 5, 2, 0, 0, 1).ticks);  // the arena is closed now
    EXPECT_FALSE(isLit("Building_PVP"));
    player().SiegeKeyValue = 1;
    EXPECT_TRUE(isLit("Building_PVP")) << "the badge must light up, since a siege is possible";
}

namespace {
// Replaces the shop's window, and records its tabs.
struct Shop : INGUIWin, ShopTabs {
    std::vector<Common::ShopTapName> tabs;
    void Open(const Value& tab) override { ChangeTab(tab.get<Common::ShopTapName>()); }
    void ChangeTab(Common::ShopTapName tab) override { tabs.push_back(tab); }
};
}

TEST_F(Lobby, TopBarShowsCurrenciesAndLeadsToTheShop) {
    using enum Common::ShopTapName;
    constexpr auto tower = "CNGUITowerWin", shop = "CGUIShopNormalUI";
    for (auto* name : {tower, shop}) {
        registerWindow(name, []() -> std::unique_ptr<INGUIWin> { return std::make_unique<Shop>(); });
        windows.Create(name, "plain_window", 5, Common::eSide::Center, Common::eWinType::Window, false);
    }
    enterLobby();
    windows.OpenWindow(tower);
    advance();
    EXPECT_EQ(text(tower, "TopBar/Key/Text"), "18/33");
    EXPECT_EQ(text(tower, "TopBar/Cash/Text"), "1,250");
    EXPECT_TRUE(isVisible(tower, "TopBar/Btn_MailBox/New"));
    CPlayerManager::GetInst().PlayerGold(1234567);
    EXPECT_EQ(text(tower, "TopBar/Gold/Text"), "1,234,567");

    CExitManager::GetInst().SetCloseFlag(true);
    tap(tower, "TopBar/Gold/Plus");
    EXPECT_FALSE(windows.isOpen(shop));
    CExitManager::GetInst().SetCloseFlag(false);
    tap(tower, "TopBar/Gold/Plus");
    tap(shop, "TopBar/Key/Plus");
    EXPECT_EQ(windows.find<Shop>(shop)->tabs, (std::vector{eGold, eKey}));

    CPlayerManager::GetInst().PlayerGold(5);
    windows.CloseWindow();
    EXPECT_EQ(text(tower, "TopBar/Gold/Text"), "5");

    // Slots that only a few windows have
    const auto topBar = Layout::read("topBar",
                                     "TopBar\n BattleKey\n  Text label\n  Time_Text label\n  Key_Text label\n"
                                     " SiegeMoney\n  Text label\n  cash_icon picture\n ticket\n  Text label\n");
    auto& window = topBar.object->copy(World::root());
    player().WarfareTrophy = 4321;
    CTopBarManager::GetInst().SetTopBar(&window);
    const auto textOf = [&](const char* slot) { return window.child("TopBar")->child(slot)->find<Label>()->text(); };
    EXPECT_EQ(textOf("BattleKey") + " " + textOf("SiegeMoney") + " " + textOf("ticket"), "3/5 4,321 4");
    CPlayerManager::GetInst().SetKeyData({});
    EXPECT_EQ(textOf("BattleKey"), "5/5") << "the counter must change in the same frame as the data";
    EXPECT_EQ(window.find<Picture>()->cell(), 423);
}

TEST_F(Lobby, SliderWrapsAroundAndFinishesEachSlide) {
    const auto slider = CBannerSlider::placeIn(*windows.anchor(0));
    slider->Init(nullptr, 200, 100, 2, 4);
    const auto x = [&](const char* picture) { return slider->at(picture)->place().x; };
    slider->LeftMove(0, 2);
    slider->RightMove(0, 2);  // ignored
    advance(0.3f);
    EXPECT_TRUE(slider->IsStop() && slider->cell() == 2);  // despite its name, IsStop() is true during a slide
    EXPECT_NEAR(x("Main"), 107, 1);
    EXPECT_NEAR(x("Main") - x("Back"), 200, 0.01);
    advance(0.3f);
    EXPECT_TRUE(!slider->IsStop() && x("Main") == 0 && !slider->at("Back")->shown());
    slider->RightMove(2, 2);
    EXPECT_TRUE(slider->cell() == 0 && x("Back") == 200);
}

TEST(WebBanners, AreReadFromTheirList) {
    const std::pair<const char*, const char*> cases[] = {
        {"[1,null,2][2,NULL,1]", "1::2 2::1 "},
        {"\xEF\xBB\xBF[1, https://a.example/b ,0]\r\n[2,HTTP://c,1,more]\r\n", "1:https://a.example/b:0 2:HTTP://c:1 "},
        {"[1,null,2][1,null,1]", "1::1 "},
        {"[x,null,1][1,null][2,null,y][][3,null,2]", "3::2 "},
        {"[0,null,1][9,null,1][99999999999,null,1]", ""},  // there are only banners 1 to 8
        {"[1,file:///etc/passwd,0][2,javascript:go(),2]", "1::0 2::2 "},
        {"<html>Not found</html>", ""},
    };
    for (auto [list, expected] : cases) {
        std::string read;
        for (auto& [number, banner] : WebBanner::read(list))
            read += fmt::format("{}:{}:{} ", number, banner.WebLink, static_cast<int>(banner.ContentLink));
        EXPECT_EQ(read, expected) << "wrong banners in the list " << list;
    }
}

TEST(Fuzz, WebBanners) {
    fuzz({"[1,null,2][2,null,1]\r\n[3,https://example.com/news,0]", "\xEF\xBB\xBF[8,http://a,0]"}, [](auto& list) {
        for (auto& [number, banner] : WebBanner::read(list)) {
            ASSERT_TRUE(number >= 1 && number <= 8);
            ASSERT_TRUE(banner.WebLink.empty() || strncasecmp(banner.WebLink.c_str(), "http", 4) == 0);
        }
    });
}

// After a friend request, a list of search results returns to the top. A list of suggested players keeps its position.
TEST_F(Lobby, FriendRequestKeepsThePositionOfSuggestions) {
    enterLobby();
    std::vector<SRecommendFriend> strangers;
    for (int pk = 100; pk < 140; ++pk) strangers.push_back({.pk = pk, .nickname = std::to_string(pk)});
    const std::string window = "CGUIFriendWindow";
    windows.OpenWindow(window, 1);
    advance();
    const Ref<ScrollView> list = at(window, "Body/List/Scroll");
    const auto offsetAfterRequest = [&](const auto& playersFound) {
        receive(playersFound);
        list->offset(200);
        friends().requestedPK = 100;
        receive(C2G_FRIEND_REQUEST_ACK{});
        return list->offset();
    };
    EXPECT_EQ(offsetAfterRequest(C2G_FRIEND_SEARCH_RECOMMEND_ACK{.RecommendFriendList = strangers}), 200);
    EXPECT_EQ(offsetAfterRequest(C2G_FRIEND_SEARCH_ACK{.RecommendFriend = strangers}), 0);
}

TEST_F(Lobby, RepeatedFriendMessageUpdatesTheFriend) {
    for (const int leader : {1015, 1054}) {
        receive(C2G_FRIEND_ACCEPT_ACK{.AcceptFriend = {.frienduser_pk = 77, .otheruser_leadersoldier_code = leader}});
        EXPECT_EQ(friends().myFriend(77)->LeaderCode, leader);
    }
}

TEST_F(Lobby, FigureKeepsItsShadowAndRestartsItsClip) {
    const auto layout = Layout::read("figure",
                                     ". clips soldier\nDummyCloak\nDummy_1\n Dummy_ID\n Bip001\n  Dummy_SHADOW 1,1\n"
                                     " Bip01\n  Dummy_SHADOW 7,8,9\nDummy\n");
    auto& model = layout.object->copy(World::root());
    auto& figure = model.add<LobbyChr>();
    figure.Init(model.get<Animator>(), model);
    auto& shadow = World::create("Blob1");
    figure.SetShadowObj(shadow);
    figure.SetAnimationState(AniState::Damage);
    advance(0.3f);
    EXPECT_EQ(shadow.parent()->name(), "Dummy_1");
    EXPECT_EQ(shadow.place(), vec3(7, 8, 0));
    EXPECT_TRUE(figure.MemAnimator->clip() == "Damage" && figure.MemAnimator->progress() > 0.4f);
    figure.SetAnimationState(AniState::Damage);
    step();
    EXPECT_LT(figure.MemAnimator->progress(), 0.2f);

    // A figure without clips and without a place for its shadow
    auto& bareModel = World::create("bare");
    auto& bareFigure = bareModel.add<LobbyChr>();
    bareFigure.Init(nullptr, bareModel);
    bareFigure.SetShadowObj(shadow);
    bareFigure.SetAnimationState(AniState::Victory);
    step();
    EXPECT_EQ(shadow.parent()->name(), "Dummy_1");
}
