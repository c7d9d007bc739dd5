// The lobby's menus, the windows in which the player chooses where to fight, and the panel of bonuses.
#include <gmock/gmock.h>

#include "data/tables.h"
#include "features/arena/panther_manager.h"
#include "features/guild/guild_manager.h"
#include "features/lobby/main_buff.h"
#include "features/quest/event_manager.h"
#include "features/soldier/upgrade_open_type.h"
#include "features/special/burning_crusade_manager.h"
#include "net/server_manager.h"
#include "player/content_open_manager.h"
#include "tests/game/lobby.h"
#include "ui/images_icon.h"
#include "ui/other_converter.h"

using namespace std::chrono_literals;

namespace {
constexpr auto equipMenu = "CGUILobby_Menu_Equip_Popup_UI", eventMenu = "CGUILobby_Menu_Event_Popup_UI",
               columnMenu = "CUILobbyMenuPopupUI", dungeonMenu = "CUISelectContentsDunUI",
               duelMenu = "CUISelectContentsPVPUI";

// Returns the path of a menu's button. They are numbered from 1, in rows of five.
std::string entry(int number) { return fmt::format("Body/Grid/Grid_0{}/0{}_Icon", (number + 4) / 5, (number - 1) % 5); }

class Menus : public Lobby {
protected:
    void SetUp() override { enterLobby(); }
    void show(const std::string& window, Value data = {}) {
        windows.ALLCloseWindow();
        windows.OpenWindow(window, std::move(data));
        advance(0.3f);
    }
    bool playable(const std::string& slot) {
        return Ref<UIImagesIcon>(at(dungeonMenu, "Grid_Contents/" + slot + "/Title/ContentsOnOff"))->sellectIconNum();
    }
    static std::string takePopupText() {
        const auto text = popupText();
        CPopupManager::GetInst().ClosePopup();
        return text;
    }
};
}

TEST_F(Menus, MarketButtonDependsOnTheServer) {
    for (int flag : {0, 1}) {
        server().m_bazzoCheckFlag = flag;
        show(equipMenu);
        EXPECT_EQ(isVisible(equipMenu, entry(5)), flag == 1);
        EXPECT_EQ(at(equipMenu, entry(1))->place().x, flag ? -400 : -300);
    }
}

TEST_F(Menus, OpenMenuUpdatesItsMarks) {
    show(eventMenu);
    for (bool on : {true, false}) {
        hall().m_NowPhase = on ? PantherManager::Phase::eCanGetIt : PantherManager::Phase::NONE;
        advance();
        EXPECT_EQ(isVisible(eventMenu, entry(7) + "/New"), on);
    }
}

TEST_F(Menus, ColumnMenuShowsItsColumnAndClosesAfterAChoice) {
    show(columnMenu, 1);
    EXPECT_EQ(text(columnMenu, "Body/Name/Label"), GetString(91011));  // "Equipment"
    EXPECT_FALSE(isVisible(columnMenu, "Body/Grid/Grid_02"));
    EXPECT_FALSE(isVisible(columnMenu, entry(5)));

    show(columnMenu, 0);
    EXPECT_EQ(text(columnMenu, entry(2) + "/Label"), GetString(91003));  // "Evolve"
    EXPECT_TRUE(isVisible(columnMenu, entry(7)));
    ASSERT_TRUE(Touch::tap(*at(columnMenu, entry(2))));
    World::step(0);
    EXPECT_FALSE(windows.isOpen(columnMenu));
    ASSERT_TRUE(windows.waiting("CGUISoldierUpgrade"));
    EXPECT_EQ(windows.queue().back().Data.as<CSoldierUpgradeOpenType>()->type, Common::eSoldierUpgradeState::Evolution);
}

TEST_F(Menus, DungeonsNeedTheirLevelAndKeys) {
    const int tower = tables().UnlockLevel(Common::eContent::DestinyTower);
    for (int level : {tower - 1, tower})
        for (int keys : {1, 2}) {
            player().Level = level;
            show(dungeonMenu);
            player().KeyValue = keys;
            windows.find(dungeonMenu)->Update();  // before the keys are counted again
            EXPECT_EQ(isVisible(dungeonMenu, "Grid_Contents/3_Contents/Img_Lock"), level < tower);
            EXPECT_EQ(playable("1_Contents"), keys == 2);
            EXPECT_EQ(playable("3_Contents"), keys == 2 && level == tower);
        }
}

TEST_F(Menus, EventOpensDungeonsWithoutKeys) {
    player().Level = 27;
    CBurningCrusadeManager::GetInst().SetData({.dungeoncode = INT32_MAX, .boxcode = INT32_MAX});
    const struct {
        int event;
        bool story, tower;  // whether they can be entered without keys
    } cases[] = {{0, false, false}, {61, true, false}, {63, false, true}, {64, true, true}};
    for (auto& each : cases) {
        receive(C2G_PROCESS_EVENT_ACK{.Process_Event = {{.eventtype = static_cast<std::int16_t>(each.event),
                                                         .value = 1,
                                                         .starttime = DateTime(now().day()),
                                                         .end_hour = 23,
                                                         .end_min = 59}}});
        show(dungeonMenu);
        player().KeyValue = 0;
        windows.find(dungeonMenu)->Update();
        windows.find("CUILobbyBGUI")->Update();
        SCOPED_TRACE(fmt::format("event {}", each.event));
        EXPECT_EQ(playable("1_Contents"), each.story);
        EXPECT_EQ(playable("3_Contents"), each.tower);
        EXPECT_EQ(Ref<UIImagesIcon>(at("CUILobbyBGUI", "Building_Dun/State/ContentsOnOff"))->sellectIconNum(),
                  each.story || each.tower);
    }
}

TEST_F(Menus, CrusadeIsClosedInMondaysFirstHour) {
    player().Level = 27;
    show(dungeonMenu);
    CTimeManager::GetInst().SetServerTime(DateTime(2024, 5, 6, 0, 30).ticks);
    tap(dungeonMenu, "Grid_Contents/2_Contents");
    EXPECT_EQ(takePopupText(), GetString(4906));  // it opens at 1:00
}

TEST_F(Menus, DisabledSiegeIsLocked) {
    player().Level = 27;
    CContentOpenManager::GetInst().MemContentOpenList = 0;
    show(duelMenu);
    EXPECT_TRUE(isVisible(duelMenu, "Contents/2_Contents/Img_Lock"));
    EXPECT_FALSE(isVisible(duelMenu, "Contents/2_Contents/Title/Label_Lv"));
    tap(duelMenu, "Contents/2_Contents");
    EXPECT_EQ(takePopupText(), GetString(2094));  // closed for maintenance
}

namespace {
class MainBonuses : public Lobby {
protected:
    CMainBuff panel;
    std::vector<CEventData>& events = CEventManager::GetInst().MemEventList;

    void SetUp() override {
        enterLobby();
        events.clear();
        panel.Start(INGUIWinMgr::GetAnchorObject("sampler", 5)->child("BuffInfo"));
    }
    void TearDown() override {
        events.clear();
        CGuildManager::GetInst().DestroyInst();
    }
    Ref<Object> bonus(int number, const std::string& below = "") {
        return panel.at(fmt::format("Grid/{}Set{}", number, below));
    }
    void touch(Ref<Object> object) {
        panel.Chack();
        ASSERT_TRUE(object->visible());
        OnClick(object->click())(*object);
    }
    std::string info(int number) { return Ref<Label>(bonus(number, "/Info/Info_Label"))->text(); }
    // While a bubble is open, an entry in the list of open windows blocks the back key.
    auto listEntries() { return std::ranges::count(windows.MemOpenList, "MainBuff"); }
};
}

TEST_F(MainBonuses, EventShowsItsDiscountAndTimeLeft) {
    events = {{EVENT_TYPE::ENCHANT_SOLDIER_GOLD, now(), now() + 1h, 0.8f}};
    touch(bonus(3));
    EXPECT_THAT(info(3), testing::HasSubstr("20%"));
    const std::pair<std::chrono::seconds, const char*> cases[] = {{51h + 5min, "2日3時間"}, {48h + 5min, "2日5分"},
                                                                  {48h + 30s, "2日"},       {3h + 5min, "3時間5分"},
                                                                  {3h + 30s, "3時間"},      {45s, "0分45秒"}};
    for (auto [left, words] : cases) {
        events[0].EndTime = now() + left;
        panel.Chack();
        EXPECT_THAT(info(3), testing::EndsWith(std::string("\nあと") + words));
    }
}

TEST_F(MainBonuses, EndOfAnEventClosesTheOpenBubble) {
    events.assign(19, {EVENT_TYPE::DUNGEON_GOLD, now(), now() + 1h, 0.5f});
    touch(bonus(20));
    touch(bonus(3));
    EXPECT_FALSE(bonus(20, "/Info")->shown());
    EXPECT_TRUE(bonus(3, "/Info")->shown());
    EXPECT_EQ(listEntries(), 1);

    events.resize(4);
    panel.Chack();
    EXPECT_FALSE(bonus(7)->shown());
    EXPECT_FALSE(bonus(3, "/Info")->shown());
    EXPECT_EQ(listEntries(), 0);
}

TEST_F(MainBonuses, ShowMonthlyPassAndGuildSkills) {
    player().MonthPaymentDay = now() + 23h;
    panel.Chack();
    EXPECT_FALSE(bonus(1)->shown() || bonus(2)->shown());

    player().MonthPaymentDay = now() + 26h;
    CGuildManager::GetInst().GuildDataSetting(
        {.guild_pk = 1},
        {{.user_pk = player().userpk + 1, .skill_1 = 4}, {.user_pk = player().userpk, .skill_1 = 1, .skill_3 = 2}});
    touch(bonus(1));
    EXPECT_THAT(info(1), testing::StartsWith("あと1日"));
    touch(bonus(2));
    EXPECT_EQ(info(2), COtherConverter::GetPasSkillInfo(4011) + "\n" + COtherConverter::GetPasSkillInfo(4031) + "\n");
    EXPECT_EQ(listEntries(), 1);
    touch(panel.at("Block"));
    EXPECT_FALSE(bonus(1, "/Info")->shown() || bonus(2, "/Info")->shown());
    EXPECT_EQ(listEntries(), 0);
}
