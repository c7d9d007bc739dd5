// The window in which the player arranges the team for a siege. Tests only what the walks don't cover.
#include "features/siege/siege_upgrade_popup.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
const SweepCase upgraded{"CNGUISiegeUpgradePopup", [] {
                             auto* popup = windows().find<CNGUISiegeUpgradePopup>("CNGUISiegeUpgradePopup");
                             popup->SetData({1, 3011, 9}, {1, 3011, 10});
                         }};

constexpr auto team = "CGUIMatchFormationAttack", weaponPopup = "CGUITownAttUnitSelectPopup";
constexpr auto start = "InvenBG/Soldier_Promotion/Button";

struct SiegeTeam : Lobby {
    SiegeTeam() {
        createConnection();
        enterLobby();
        windows.ALLCloseWindow();
        roster().GetFormation(Common::eFormationSlot::TownAtt) = {roster().MemLeaderServerID};
        for (auto* slots : {&town().GetAttUnitSlot, &town().GetDefUnitSlot}) *slots = {1};
        player().SiegeKeyValue = 1;
    }
    ~SiegeTeam() override {
        server().DestroyInst();
        town().DestroyInst();
    }
    static CTownUnitManager& town() { return CTownUnitManager::GetInst(); }

    void open() {
        windows.OpenWindow(team);
        advance();
    }
    // Whether a quest's hint shows the player this widget.
    bool hasHint(const std::string& window, const std::string& path) {
        const auto place = at(window, path);
        return std::ranges::any_of(place->children(), [](auto& child) {
            return child->name().starts_with("sfx-ui@clickplease") && child->visible();
        });
    }
};
}

TEST_F(SiegeTeam, MissingCrystalsLeadToTheShop) {
    player().SiegeKeyValue = 0;
    player().SiegeKeyMaxTime = now() + std::chrono::days(1);
    CPlayerManager::GetInst().PlayerFreeCash(30);
    CPlayerManager::GetInst().PlayerBuyCash(19);
    open();
    tap(team, start);
    tap("CPopup", "PopupBg/OkBtn");
    EXPECT_FALSE(pendingRequest<C2G_SIEGE_STARTBATTLE_REQ>());
    EXPECT_EQ(popupText(), GetString(907));  // too few crystals
}

TEST_F(SiegeTeam, KeyGainedDuringTheQuestionIsUsedInsteadOfCrystals) {
    player().SiegeKeyValue = 0;
    player().SiegeKeyMaxTime = now() + std::chrono::days(1);
    CPlayerManager::GetInst().PlayerFreeCash(50);
    open();
    tap(team, start);
    player().SiegeKeyMaxTime = now();
    advance();
    tap("CPopup", "PopupBg/OkBtn");
    const auto siege = pendingRequest<C2G_SIEGE_STARTBATTLE_REQ>();
    EXPECT_TRUE(siege && !siege->SpendCarat);
}

TEST_F(SiegeTeam, SiegesPauseInTheFirstHourOfAMonday) {
    CTimeManager::GetInst().SetServerTime(DateTime(2024, 5, 6, 0, 30).ticks);
    open();
    tap(team, start);
    EXPECT_FALSE(windows.isOpen(team) || pendingRequest<C2G_SIEGE_STARTBATTLE_REQ>());
    EXPECT_EQ(popupText(), GetString(2190));  // sieges start again at 1:00
}

TEST_F(SiegeTeam, QuestPointsAtItsSiegeWeaponAndThenAtTheStartButton) {
    navi().m_QuestNaviOn = true;
    navi().m_QuestNaviType = eQuestNaviType::Siege_Attack;
    navi().m_WarfareID = 1;
    open();
    EXPECT_TRUE(hasHint(team, "CharPoint/Unit0"));
    tap(team, "CharPoint/Unit0/Plane");
    const std::string select = "Body/FriendList/ScrollView/Grid/item index:1/Siege_Icon/SelectBtn";
    EXPECT_TRUE(hasHint(weaponPopup, select));
    advance(0.5f);
    tap(weaponPopup, select);
    EXPECT_EQ(town().GetAttUnitSlot[0], 2);
    EXPECT_TRUE(hasHint(team, start));
    tap(team, start);
    EXPECT_FALSE(navi().m_QuestNaviOn);
    EXPECT_EQ(pendingRequest<C2G_SIEGE_STARTBATTLE_REQ>().value().AtkWeapon_CodeList, std::vector<std::int8_t>{2});
}

TEST_F(SiegeTeam, ChangingTheTeamEndsTheHintsOfAQuest) {
    open();
    for (const auto* touched : {"CharPoint/Char8/Plane", "InvenBG/Formationselect/Btn_Tap0",
                                "InvenBG/Soldier_Promotion/SoldierInven/Scrollview/Grid/item index:0"}) {
        navi().m_QuestNaviOn = true;
        tap(team, touched);
        EXPECT_FALSE(navi().m_QuestNaviOn) << "the hints must end after a tap on " << touched;
    }
}

TEST_F(SiegeTeam, LessonEndsTheHintsOfAQuest) {
    windowLessons().TutorialSavePointDelete();
    navi().m_QuestNaviOn = true;
    navi().m_QuestNaviType = eQuestNaviType::Siege_Attack;
    open();
    EXPECT_EQ(runningLesson.MemTutorialState, Common::eTutorial::SiegeReady);
    EXPECT_FALSE(navi().m_QuestNaviOn || hasHint(team, "CharPoint/Unit0"));
}

TEST_F(SiegeTeam, WorkshopUpdatesItsPriceWhenGoldIsBought) {
    constexpr auto workshop = "CGUISiegeUpgradeWin", price = "Engine/Button/Price/Label";
    player().Gold = 2999;
    windows.OpenWindow(workshop, 0);
    advance(0.5f);
    EXPECT_EQ(text(workshop, price), "[FF0000]3,000");
    tap(workshop, "TopBar/Gold/Plus");
    advance(0.5f);
    ASSERT_FALSE(isVisible(workshop, price));
    player().Gold = 3000;
    windows.CloseWindow();
    EXPECT_EQ(text(workshop, price), "3,000");
}
