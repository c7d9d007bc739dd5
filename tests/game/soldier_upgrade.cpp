// The window in which soldiers are upgraded: which soldiers it lists, and which it refuses as material.
#include "features/soldier/soldier_upgrade.h"

#include "features/item/inventory_mngr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "ui/navi_popup_manager.h"

namespace {
using Tab = Common::eSoldierUpgradeState;
constexpr auto upgrade = "CGUISoldierUpgrade", lockPopup = "CGUICharGrowth_UI_Lock_Popup";

struct SoldierUpgrade : Lobby {
    SoldierUpgrade() {
        enterLobby();
        windows.ALLCloseWindow();
        leaderPk = roster().MemLeaderServerID;
        const auto leader = roster().FindSoldierPKData(leaderPk);
        roster().MemSoldierData.clear();
        roster().ChangeSoldier(leaderPk, leader);
        roster().SetFormation(Common::eFormationSlot::Dungeon, {-1});
    }
    ~SoldierUpgrade() override { locks().clear(); }

    std::int64_t leaderPk;  // the leader, who wears good equipment

    static std::set<std::int64_t>& locks() { return inventory().MemLockList; }
    static CGUISoldierUpgrade& window() { return *CGUISoldierUpgrade::find(); }
    static std::int64_t addSoldier(std::int64_t pk, int code, int enchant = 0, std::int8_t transcend = 0) {
        roster().Delete(pk);
        roster().InputData_First(
            {.soldier_pk = pk, .soldier_code = code, .level = 1, .transcend = transcend, .enchant = enchant});
        return pk;
    }
    void open(Tab tab, std::int64_t pk = 0) {
        windows.ALLCloseWindow();
        windows.OpenWindow(upgrade, CSoldierUpgradeOpenType{pk, tab});
        advance();
    }
    void press(const std::string& path) {
        auto& button = *window().at(path);
        button.click()(button);
        advance();
    }
    void pick(std::int64_t pk) {
        window().panel().ScrollBarBtn(*roster().FindSoldierPKData(pk));
        advance();
    }
    void pressOk() {
        const auto ok = CPopupManager::GetInst().popup()->MemOkdelegate;
        ok(*window().MemWin);
        advance();
    }
};
}

TEST_F(SoldierUpgrade, EachTabListsItsSoldiersInOrder) {
    addSoldier(leaderPk, 1015);
    addSoldier(1001, 9024);
    addSoldier(1002, 1054, 30);
    addSoldier(1003, 9015);
    addSoldier(1004, 1083, 30);
    addSoldier(1005, 1054);
    addSoldier(1006, 2074, 9);
    const struct {
        Tab tab;
        std::int64_t chosen;
        std::vector<std::int64_t> listed;
    } cases[] = {
        {Tab::Reinforcement, 0, {leaderPk, 1003, 1002, 1006, 1005, 1001, 1004}},
        {Tab::Reinforcement, 1005, {1003, 1004, 1002, 1006, leaderPk, 1001}},
        {Tab::Evolution, 0, {1002, 1004}},
        {Tab::Transcendence, 0, {1002, 1004}},
        {Tab::Combine, 0, {1006, 1005, 1002}},
    };
    for (auto& [tab, chosen, listed] : cases) {
        open(tab, chosen);
        EXPECT_EQ(window().listed(), listed)
            << "wrong list in tab " << static_cast<int>(tab) << " for soldier " << chosen;
    }

    press("GrowthBG/CharList/type/type_5");
    EXPECT_LT(window().listed().size(), 3u);
    press("Tap/Tap2");
    EXPECT_EQ(window().listed().size(), 3u);
}

TEST_F(SoldierUpgrade, TabOfAJumpIsUsedOnceUnlessTheWindowIsOpenedWithAnother) {
    navi().SoldierState = Tab::Combine;
    windows.OpenWindow(upgrade);
    advance();
    EXPECT_EQ(window().MemTabState, Tab::Combine);
    navi().SoldierState = Tab::Evolution;
    open(Tab::Transcendence);
    EXPECT_EQ(window().MemTabState, Tab::Transcendence);
    EXPECT_EQ(navi().SoldierState, Tab::None);
}

TEST_F(SoldierUpgrade, GaugeTextFollowsTheGauge) {
    open(Tab::Reinforcement, addSoldier(1001, 1054));
    pick(addSoldier(1002, 9013));
    int percent = 0, exp = 0, needed = 0;
    for (int frame = 0; frame < 200; ++frame) {
        auto text = window().at("Reinforcement/Info/Exp/EXP_BG01/Text_Percent")->get<Label>()->text();
        std::erase(text, ',');
        ASSERT_EQ(std::sscanf(text.c_str(), "%d%% (%d/%d)", &percent, &exp, &needed), 3)
            << "unexpected text of the gauge: " << text;
        EXPECT_NEAR(percent, 100. * exp / needed, 1) << "wrong percentage: " << text;
        advance();
    }
    const auto goal = Growth::progressOf(5400, 4);
    EXPECT_EQ(std::pair(exp, needed), std::pair(int(goal.exp), int(goal.needed)));
}

TEST_F(SoldierUpgrade, LeaderAndLockedSoldiersCannotBeMaterial) {
    const auto target = addSoldier(1001, 1054, 30), twin = addSoldier(leaderPk, 1054);
    ASSERT_TRUE(roster().CheckSoldierEquipItem(twin));
    for (auto tab : {Tab::Reinforcement, Tab::Combine, Tab::Transcendence})
        for (bool leads : {true, false}) {
            roster().ChangeLeader(leads ? twin : 0);
            locks() = leads ? std::set<std::int64_t>{} : std::set{twin};
            open(tab, tab == Tab::Combine ? twin : target);
            if (tab != Tab::Combine) pick(twin);
            const auto leaderIsRefused = GetString(tab == Tab::Combine ? 921 : 927);
            EXPECT_EQ(popupText(), leads ? leaderIsRefused : "");
            EXPECT_EQ(windows.isOpen(lockPopup), !leads);
            EXPECT_EQ(std::ranges::count(window().panel().actors(), twin), 0);
            EXPECT_TRUE(window().reinforcement.materials().empty());
        }
}

TEST_F(SoldierUpgrade, LeaderAndLockedSoldiersMayEvolve) {
    addSoldier(leaderPk, 1054, 30);
    locks() = {leaderPk};
    open(Tab::Evolution);
    pick(leaderPk);
    EXPECT_EQ(window().evolution.SelectPK, leaderPk);
}

TEST_F(SoldierUpgrade, PlayerIsAskedBeforeASoldierInAFormationIsUsedUp) {
    using enum Common::eFormationSlot;
    const auto target = addSoldier(1001, 1054, 29), twin = addSoldier(1002, 1054);
    for (auto slot : {Dungeon, TownDef1Wave, RaidDun, GuildBattleAtt, GuildBattleDef}) {
        const auto before = roster().GetFormation(slot);
        roster().SetFormation(slot, {twin});
        for (auto tab : {Tab::Reinforcement, Tab::Combine, Tab::Transcendence}) {
            open(tab, target);
            pick(twin);
            const auto asksAboutFormation = GetString(tab == Tab::Combine ? 2107 : 2106);
            EXPECT_EQ(popupText(), asksAboutFormation) << "for eFormationSlot " << static_cast<int>(slot);
        }
        roster().SetFormation(slot, before);
    }
}

TEST_F(SoldierUpgrade, MaterialThatWasLockedMeanwhileIsNotSent) {
    const auto target = addSoldier(1001, 1054, 29), twin = addSoldier(leaderPk, 1054);
    roster().ChangeLeader(0);
    player().Gold = player().AurelLight = 1'000'000;
    for (auto [tab, button] : {std::pair{Tab::Reinforcement, "Reinforcement/Button"},
                               {Tab::Combine, "Combine/Button"},
                               {Tab::Transcendence, "Transcendence/Button"}}) {
        locks().clear();
        open(tab, target);
        if (!popupText().empty()) pressOk();
        pick(twin);
        pressOk();
        locks().insert(twin);
        press(button);
        EXPECT_TRUE(windows.isOpen(lockPopup)) << button << " must be refused";
        EXPECT_FALSE(window().IsBluckPanel());
    }
}

TEST_F(SoldierUpgrade, NewPriceIsShownBeforeThePlayerPays) {
    constexpr auto price = "Reinforcement/Cost/Label";
    player().Gold = 1'000'000;
    const DateTime today(now().day());
    receive(
        C2G_PROCESS_EVENT_ACK{.Process_Event = {{.eventtype = 11, .value = 0.5f, .starttime = today, .end_hour = 23}}});
    const auto material = addSoldier(1002, 9013);
    open(Tab::Reinforcement, addSoldier(1001, 1054, 3));
    pick(material);
    const auto halfPrice = text(upgrade, price);
    receive(C2G_PROCESS_EVENT_ACK{});
    press("Reinforcement/Button");
    EXPECT_NE(text(upgrade, price), halfPrice);
    EXPECT_FALSE(window().IsBluckPanel());
    press("Reinforcement/Button");
    EXPECT_TRUE(window().IsBluckPanel());
}

TEST_F(SoldierUpgrade, EvolutionNeedsAChosenSoldier) {
    const auto soldier = addSoldier(1001, 1054, 30);
    player().Gold = 0;
    open(Tab::Evolution, soldier);
    press("Evolution/Slot/Icon0");
    press("Evolution/Button");
    EXPECT_EQ(popupText(), GetString(932));  // choose a soldier
}

TEST_F(SoldierUpgrade, PriceIsNotRedOnceThePlayerHasEnoughGold) {
    player().Gold = 0;
    open(Tab::Evolution, addSoldier(1001, 1054, 30));
    windows.OpenWindow("CGUIShopNormalUI");
    advance();
    player().Gold = 1'000'000;
    windows.CloseWindow();
    advance();
    EXPECT_FALSE(text(upgrade, "Evolution/Cost/Label").starts_with("[FF0000]"));
}

// The first lessons have a made-up player, whose soldiers the server doesn't know.
TEST_F(SoldierUpgrade, SoldierOfAMadeUpPlayerIsTrainedForFreeAndWithoutTheServer) {
    addSoldier(1, 1054);
    addSoldier(4, 1083);
    player().Gold = 0;
    runningLesson.MemTutorialState = Common::eTutorial::Battle_SoldierUpGrade;
    for (bool madeUp : {false, true}) {
        runningLesson.MemBattleTutorialEnd = madeUp;
        open(Tab::Reinforcement, 1);
        pick(4);
        press("Reinforcement/Button");
        EXPECT_EQ(roster().MemSoldierData.contains(4), !madeUp);
    }
    windowLessons().Init();
}

TEST_F(SoldierUpgrade, PlayerIsToldHowAFullyTrainedSoldierCanGrow) {
    constexpr int canEvolveOrTranscend = 933, isComplete = 1696;
    const struct {
        int code, enchant;
        std::int8_t transcend;
        int message;
    } cases[] = {{1016, 30, 0, canEvolveOrTranscend}, {1015, 40, 5, canEvolveOrTranscend}, {1016, 40, 5, isComplete}};
    for (auto& one : cases) {
        open(Tab::Reinforcement);
        pick(addSoldier(1001, one.code, one.enchant, one.transcend));
        EXPECT_EQ(popupText(), GetString(one.message))
            << "wrong message for soldier " << one.code << " +" << one.enchant;
    }
}

TEST_F(SoldierUpgrade, AwakeningNeedsATwin) {
    player().Gold = 1'000'000;
    open(Tab::Evolution, addSoldier(1001, 1016, 30));
    press("Evolution/Button");
    EXPECT_EQ(popupText(), GetString(931));  // the same soldier is needed as material
}
