#include "app/time_manager.h"
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"
#include "features/item/item_inven_mgr.h"
#include "features/soldier/upgrade_open_type.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/game/in_scene.h"
#include "tests/game/player.h"
#include "ui/navi_popup_manager.h"

using namespace Common;
using enum eSceneID;

namespace {
// Describes the data with which a window opens.
std::string describe(const Value& data) {
    if (auto* tab = data.as<std::int32_t>()) return fmt::format("({})", *tab);
    if (auto* stage = data.as<std::uint32_t>()) return fmt::format("(stage {})", *stage);
    if (auto* growth = data.as<CSoldierUpgradeOpenType>()) return fmt::format("(tab {})", int(growth->type));
    return data.empty() ? "" : fmt::format("(tab {})", data.number().value());
}

class Navigation : public InScene {
protected:
    ~Navigation() override {
        navi().DestroyInst();
        server().DestroyInst();
    }

    // Enters a scene as a player of level 27 who has cleared two chapters, with a window and a popup open.
    void enterScene(eSceneID scene) {
        goTo(scene);
        navi().DestroyInst();
        server().DestroyInst();
        logIn();
        createConnection();
        dungeons().LastDungeon = 1102010;
        dungeons().MemNextStageNum = 1103001;
        arena().MemArenaData.AtkCount = 5;
        CTimeManager::GetInst().SetServerTime(DateTime(2024, 5, 1, 12).ticks);
        for (auto slot : {eFormationSlot::ArenaAtt, eFormationSlot::TownDef1Wave}) roster().SetFormation(slot, {1});
        open("Stacked");
        open("Floating");
    }

    // Jumps to a target and returns everything that has happened:
    //   "stays", "popup stays"  the open windows, or only the popup, are still open
    //   a window's class        it opens, with the data behind it; "chosen": the map points at this stage
    //   "inventory 1"           the inventory opens: 0 soldiers, 1 items, 2 skill books
    //   "asks ..."              a request for this screen has been sent
    //   "back 4"                the lobby will open this screen (eReturnLobby)
    //   "town 2"                the town will open this place (eReturnTown)
    //   "quest 5"               the screens on the way will show hints (eQuestNaviType)
    //   "stage 1104002"         the popup of this stage will show a hint
    //   "tab 1"                 the soldiers' upgrade window will open this tab
    //   "weapon 1 0"            the hint will be on this siege weapon (eWarfareWeaponType and its index)
    //   "no battle"             the target is a battle that isn't possible now
    //   "reloads"               the lobby is entered again
    //   "says 895"              a popup shows this text
    //   "refused"               NaviState() has returned false
    std::string jump(int target, std::uint32_t stage = 0) {
        const bool inLobby = frames().GetNowSceneID() == Frame_Lobby;
        const bool accepted = navi().NaviState(eNaviPosType(target), stage);
        std::vector<std::string> all;
        const auto add = [&](bool when, const auto&... words) {
            if (when) all.push_back((fmt::to_string(words) + ...));
        };
        add(windows.isOpen("Stacked"), "stays");
        add(windows.isOpen("Floating") && !windows.isOpen("Stacked"), "popup stays");
        for (auto& [name, data, index] : windows.queue())
            if (name == "CGUIInventoryWin")
                add(true, "inventory ", int(CGUIItemInvenMgr::GetInst().OpenState));
            else
                add(name != "CPopup" && !name.starts_with("CGUIInven"), name, describe(data), index ? " chosen" : "");
        add(server().MemDisconnectCheck.contains(packetOf<C2G_ARENA_ENTER_REQ>), "asks arena");
        add(server().MemDisconnectCheck.contains(packetOf<C2G_SIEGE_MYDATA_REQ>), "asks siege");
        const auto back = navi().SelectLobbyReturn;
        add(back != (inLobby ? eReturnLobby::None : eReturnLobby::QuestNavi), "back ", int(back));
        add(navi().SoldierState != eSoldierUpgradeState::None, "tab ", int(navi().SoldierState));
        add(navi().m_DunID, "stage ", navi().m_DunID);
        add(navi().MemReturnTwon != eReturnTown::None, "town ", int(navi().MemReturnTwon));
        add(navi().m_QuestNaviOn, "quest ", int(navi().m_QuestNaviType));
        add(navi().m_WarfareID >= 0, "weapon ", int(navi().m_WeaponType), " ", navi().m_WarfareID);
        add(navi().m_MatchNaviFail, "no battle");
        if (const auto* popup = CPopupManager::GetInst().popup())
            for (int text : {893, 895, 897, 899, 1378, 1608, 1685, 4906})
                add(popup->MemBody.starts_with(GetString(text)), "says ", text);
        add(inLobby && frames().ChangingScene(), "reloads");
        add(!accepted, "refused");

        if (!inLobby) {
            EXPECT_TRUE(frames().ChangingScene());
            EXPECT_EQ(int(navi().SaveType), target);
            EXPECT_EQ(navi().SaveDungeonNum, stage);
        }
        return fmt::format("{}", fmt::join(all, ", "));
    }

    // Checks that all requested windows exist, and that no popup blocks the player.
    void expectUsableScreen() {
        windows.INGUIWinMgrUpdate();
        CPopupManager::GetInst().ClosePopup();
        windows.INGUIWinMgrUpdate();
        EXPECT_FALSE(windows.isOpen("CPopup") || windows.waiting());
    }
};

TEST_F(Navigation, EveryTargetWorksFromLobbyTownAndBattle) {
    // Each row has the targets (eNaviPosType) from `first` to `last`, and what a jump does from each of three scenes,
    // as jump() returns it. {} stands for the position of the target within its row, from 0.
    constexpr auto same = "=";  // as in the previous column
    // clang-format off
    const struct {
        int first, last;
        const char* from[3];
    } ways[] = {
        //        the lobby                                        the town                               a battle
        {0, 0,   {"stays",                                         same,                                  same}},
        {1, 2,   {"CGUIShopNormalUI(1)",                           same,                                  same}},
        {3, 3,   {"CGUIShopNormalUI(2)",                           same,                                  same}},
        {4, 4,   {"CGUIShopNormalUI(3)",                           same,                                  same}},
        {5, 5,   {"CGUIShopNormalUI(1)",                           same,                                  same}},
        {6, 6,   {"back 4, reloads",                               "back 4",                              same}},
        {7, 7,   {"inventory 0",                                   "back 17",                             ""}},
        {8, 8,   {"inventory 1",                                   "back 14",                             ""}},
        {9, 9,   {"CGUISoldierUpgrade(tab 0)",                     "back 13",                             ""}},
        {10, 10, {"asks siege",                                    "",                                    ""}},
        {11, 11, {"CGUINormalDungoen(stage 1103001) chosen",       "back 3, stage 1104002, quest 0",      ""}},
        {12, 12, {"CGUINormalDungoen(stage 1102011) chosen",       same,                                  same}},
        {13, 13, {"CWeekdun_Ready_UI_RE",                          "back 12",                             ""}},
        {14, 14, {"CNGUITowerWin",                                 "back 9",                              ""}},
        {15, 15, {"town 2",                                        "",                                    ""}},
        {16, 16, {"CGUINormalDungoen(stage 1104002) chosen",       "back 3, stage 1104002, quest 0",      ""}},
        {17, 17, {"town 3",                                        "",                                    ""}},
        {18, 18, {"town 4",                                        "",                                    ""}},
        {19, 19, {"asks arena",                                    "back 11",                             ""}},
        {20, 20, {"town 5",                                        "",                                    ""}},
        {21, 21, {"popup stays, town 6",                           "",                                    "popup stays"}},
        {22, 22, {"popup stays, CGUISoldierUpgrade(tab 1)",        "popup stays, back 13, tab 1",         "popup stays"}},
        {23, 23, {"popup stays, CGUISoldierUpgrade, tab 2",        "popup stays, back 13, tab 2",         "popup stays"}},
        {24, 45, {"stays, refused",                                same,                                  same}},
        {46, 46, {"asks siege, quest -1, no battle",               same,                                  same}},
        {47, 47, {"asks arena, quest 5",                           "back 11, quest 5",                    "quest 5, refused"}},
        {48, 48, {"inventory 2, quest 6",                          "back 14, quest 6",                    "quest 6, refused"}},
        {49, 54, {"town 1, no battle",                             "CGUIMatchMain, no battle",            "no battle, refused"}},
        {55, 60, {"town 1, quest 8, weapon 1 {}",                  "CGUIMatchMain, quest 8, weapon 1 {}", "quest 8, weapon 1 {}, refused"}},
        {61, 61, {"NGUIItemUpgrade(tab 0)",                        "back 20",                             ""}},
        {62, 62, {"CGUINormalDungoen(stage 1102010) chosen",       "back 3, stage 1102010, quest 0",      ""}},
        {63, 63, {"CWeekdun_Ready_UI_RE, quest 9",                 "back 12, quest 9",                    "quest 9"}},
        {64, 64, {"CWeekdun_Ready_UI_RE, quest 10",                "back 12, quest 10",                   "quest 10"}},
        {65, 68, {"stays",                                         same,                                  same}},
        {69, 69, {"NGUIItemUpgrade(tab 3), quest -1",              same,                                  "quest -1"}},
        {70, 71, {"CGUISiegeUpgradeWin({}), quest -1",             same,                                  same}},
        {72, 72, {"CGUIFriendWindow",                              same,                                  same}},
        {73, 73, {"CGUIShopNormalUI(6)",                           same,                                  same}},
        {74, 74, {"CGUIBurning_Crusade_UI",                        same,                                  same}},
        {75, 75, {"CUIShopSummonUI",                               same,                                  same}},
        {76, 77, {"stays, refused",                                same,                                  same}},
    };
    // clang-format on
    int target = 0;
    for (auto& way : ways) {
        ASSERT_EQ(target, way.first);
        for (; target <= way.last; ++target) {
            const char* expected = nullptr;
            for (int column = 0; auto scene : {Frame_Lobby, Frame_Town_0, Frame_Battle}) {
                SCOPED_TRACE(fmt::format("target {} from {}", target, sceneNames[static_cast<int>(scene)]));
                if (const auto* text = way.from[column++]; text != std::string_view(same)) expected = text;
                enterScene(scene);
                EXPECT_EQ(jump(target, 1104002), fmt::format(fmt::runtime(expected), target - way.first));
                expectUsableScreen();
            }
        }
    }
}

TEST_F(Navigation, DependsOnThePlayersProgress) {
    const auto beginner = [] {
        CPlayerManager::GetInst().MemPlayerData.Level = 1;
        dungeons().MemNextStageNum = 1101001;
        ownItems().DestroyInst();
    };
    const auto hardIsWon = [] { dungeons().LastDungeon = 1306010; };
    const auto storyOver = [] {
        dungeons().LastDungeon = 1406010;
        dungeons().LastDungeon2 = 2101005;
    };
    const auto weeklyPause = [] { CTimeManager::GetInst().SetServerTime(DateTime(2024, 5, 6, 0, 30).ticks); };
    const auto noFormation = [] { roster().SetFormation(eFormationSlot::ArenaAtt, {}); };
    const struct {
        void (*player)();
        int target;
        std::uint32_t stage;
        const char* does;
    } cases[] = {
        {beginner, 10, 0, "says 895"},
        {beginner, 12, 0, "stays, says 1378"},
        {beginner, 13, 0, "stays, says 899, refused"},
        {beginner, 14, 0, "stays, says 893, refused"},
        {beginner, 15, 0, "says 897, refused"},
        {beginner, 19, 0, "says 897"},
        {beginner, 20, 0, "stays, says 897, refused"},
        {beginner, 21, 0, "popup stays, says 897, refused"},
        {beginner, 46, 0, "no battle, says 895, refused"},
        {beginner, 48, 0, "stays, says 1608, refused"},
        {beginner, 63, 0, "stays, quest 9, says 899, refused"},
        {beginner, 70, 0, "quest -1, says 895, refused"},
        {beginner, 74, 0, "says 1685"},
        {weeklyPause, 74, 0, "says 4906"},
        {weeklyPause, 47, 0, "asks arena, no battle"},
        {noFormation, 47, 0, "quest 5"},
        {beginner, 11, 0, "CGUINormalDungoen"},
        {beginner, 11, 1101004, "CGUINormalDungoen(stage 1101004) chosen"},
        {hardIsWon, 11, 2101010, "CGUINormalDungoen(stage 2101001) chosen"},
        {storyOver, 11, 2101009, "CGUINormalDungoen(stage 2101005) chosen"},
        {storyOver, 62, 0, "CGUINormalDungoen(stage 2101005) chosen"},
    };
    for (auto& [player, target, stage, does] : cases) {
        enterScene(Frame_Lobby);
        player();
        EXPECT_EQ(jump(target, stage), does) << "wrong effect of a jump to target " << target;
    }
}

TEST_F(Navigation, LobbyFinishesAJumpOnce) {
    enterScene(Frame_Battle);
    navi().NaviState(eNaviPosType::eDungeon_Chapter1_Window, 1101003);
    navi().QuestNaviClear();
    goTo(Frame_Lobby);
    navi().NaviStateLobby();
    ASSERT_EQ(windows.queue().size(), 1u);
    EXPECT_EQ(describe(windows.queue().front().Data), "(stage 1101003)");
    expectUsableScreen();
    navi().NaviStateLobby();
    EXPECT_FALSE(windows.waiting());
}

TEST_F(Navigation, ShortagePopupsLeadToTheRightWindow) {
    const std::pair<const char*, int> leads[] = {{"CGUIShopNormalUI", 3},
                                                 {"CGUIShopNormalUI", 1},
                                                 {"CGUIShopNormalUI", 2},
                                                 {"CGUIInventoryWin", 0},
                                                 {"CGUIShopNormalUI", 2}};
    for (int shortage = 0; auto [window, tab] : leads) {
        enterScene(Frame_Lobby);
        navi().PopupOpen(eNaviPopUpType(shortage++));
        windows.INGUIWinMgrUpdate();
        auto& ok = *windows.find("CPopup")->at("PopupBg/OkBtn");
        ok.click()(ok);
        EXPECT_TRUE(windows.MemOpenList.empty());
        ASSERT_TRUE(windows.waiting());
        EXPECT_EQ(windows.queue().front().ClassName, window);
        EXPECT_EQ(windows.queue().front().Data.get(0), tab);
    }
    enterScene(Frame_Lobby);
    navi().PopupOpen(eNaviPopUpType(5));
    EXPECT_FALSE(windows.waiting());
}

// The popup's targets are in its code, its texts in a table. Both must refer to the same screens.
TEST_F(Navigation, EachCardLeadsWhereItsRowSays) {
    for (auto& row : tables().MemNaviWinData)
        for (int i = 0; i < 3; ++i) {
            SCOPED_TRACE(fmt::format("situation {}, card {}", int(row.WindowType), i));
            enterScene(Frame_Battle);
            navi().NaviPopupOpen(row.WindowType);
            windows.INGUIWinMgrUpdate();
            auto& card = *windows.find("CGUINaviPopupWin")->at(fmt::format("Body/Grid/{}_Help", i));
            EXPECT_EQ(card.shown(), !row.BottonTitle.localized()[i].empty());
            if (card.shown()) card.click()(card);
            EXPECT_EQ(navi().SaveType, row.PosType[i]);
        }
}

TEST_F(Navigation, HintsAreReusedAndDisappearWithTheirButton) {
    std::vector<Object*> buttons;
    for (int i = 0; i < 7; ++i) buttons.push_back(&World::create("Button"));
    const auto hintsOfButtons = [&] {  // x: a visible hint, o: a hidden one
        std::string all;
        for (auto* button : buttons) {
            const auto* hint = button->child("sfx-ui@clickplease02");
            all += !hint ? '.' : hint->shown() ? 'x' : 'o';
        }
        return all;
    };
    navi().SetQuestNaviOn(buttons);
    EXPECT_EQ(hintsOfButtons(), "xxxxx..");
    navi().QuestNaviOff();
    navi().SetQuestNaviOn(*buttons[5], *buttons[6]);
    EXPECT_EQ(hintsOfButtons(), "..oooxx");
    std::exchange(buttons[5], &World::create("Button"))->destroy();
    navi().SetQuestNaviOn(*buttons[0], 40);
    EXPECT_EQ(hintsOfButtons(), "x.ooo.x");
    EXPECT_EQ(buttons[0]->children().back()->place(), vec3(0, 40, -2010));
}
}
