// The formation window before a battle, and the panels that several formation windows contain. Tests only what the
// walks don't cover.
#include "app/asset_bundle.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "features/dungeon/auto_battle.h"
#include "features/formation/auto_fomation_mgr.h"
#include "features/formation/battle_ready_bar.h"
#include "features/formation/battle_ready_char_popup.h"
#include "features/formation/board_upgrade.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "ui/exit_manager.h"

using enum Common::eFormationSlot;

namespace {
constexpr auto ready = "CGUIBattleReadyWin", start = "InvenBG/Soldier_Promotion/Button";

struct BattleReady : Lobby {
    BattleReady() {
        createConnection();
        enterLobby();
        windows.ALLCloseWindow();
        formation() = {-1, 0, 0, 0, roster().MemLeaderServerID};
    }
    ~BattleReady() override {
        server().DestroyInst();
        battle().SetMecro(false);
    }

    static Formation& formation() { return roster().GetFormation(Dungeon); }

    void open(std::uint32_t stage = 1101001) {
        dungeonRun().SelectDungeon = stage;
        windows.OpenWindow(ready);
        advance();
    }
    void enableRepeat() {
        battle().SetMecro(true);
        windows.find<AutoBattleStarter>(ready)->MemAutoBattle = true;
    }
};
}

TEST_F(BattleReady, MissingRequirementsAreShownAndNothingIsSent) {
    // A soldier that has been sold, no keys, no room for soldiers, no room for items.
    const std::function<void()> obstacles[] = {[] {
                                                   formation() = {-1, 987654};
                                               },
                                               [] {
                                                   player().KeyValue = 0;
                                                   player().KeyMaxTime = now() + std::chrono::days(1);
                                               },
                                               [] { roster().MemMaxSoldierCount = 1; },
                                               [] { ownItems().ItemInvenCount = 1; }};
    std::set<std::string> messages;
    for (auto& causeObstacle : obstacles) {
        causeObstacle();
        open();
        tap(ready, start);
        EXPECT_FALSE(pendingRequest<C2G_DUNGEON_ENTER_REQ>());
        ASSERT_NE(windows.MemOpenList.back(), ready);
        messages.insert(windows.MemOpenList.back() + popupText());
        windows.ALLCloseWindow();
        advance();
    }
    EXPECT_EQ(messages.size(), std::size(obstacles));
}

TEST_F(BattleReady, SoldiersMarchOffWithAFriendBeforeTheBattle) {
    CAutoFomationMgr::GetInst().MemSampleFriendUse = false;
    open();
    tap(ready, "CharPoint/Char0/Plane");
    advance(0.5f);
    tap(ready, "Popup/Popup_Friend/Body/FriendList/ScrollView/Grid/item index:0/Soldier_Icon/Btn");
    tap(ready, start);
    EXPECT_EQ(pendingRequest<C2G_DUNGEON_ENTER_REQ>().value().FriendPK, -1);

    const Ref<Object> leader = at(ready, "CharPoint/Char4/CharPos")->children().back().get();
    const float from = leader->worldPlace().x;
    receive(C2G_DUNGEON_ENTER_ACK{});
    advance(1.2f);
    EXPECT_GT(leader->worldPlace().x, from);
    EXPECT_FALSE(frames().ChangingScene());
    advance(0.2f);
    EXPECT_TRUE(frames().ChangingScene() && !CExitManager::GetInst().GetCloseFlag());
}

TEST_F(BattleReady, SelectingASoldierMakesASoundAndDeselectingDoesnt) {
    int clicks = 0;
    Touch::sound([&](Object&) { ++clicks; });
    open();
    const std::pair<const char*, int> taps[] = {{"CharPoint/Char4/Plane", 1},   // selects the soldier
                                                {"CharPoint/Char4/Plane", 0},   // deselects it
                                                {"CharPoint/Char5/Plane", 0}};  // an empty place
    for (auto& [path, expectedClicks] : taps) {
        tap(ready, path);
        EXPECT_EQ(std::exchange(clicks, 0), expectedClicks) << "sounds after a tap on " << path;
    }
    Touch::sound({});
}

TEST_F(BattleReady, RepeatedBattlesStartByThemselvesUntilRefused) {
    enableRepeat();
    open();
    EXPECT_FALSE(Touch::tap(*at(ready, start)));
    advance(1);
    const auto entry = pendingRequest<C2G_DUNGEON_ENTER_REQ>();
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->EnterSoldierPK, std::vector{roster().MemLeaderServerID});
    receive(C2G_DUNGEON_ENTER_ACK{.Result = ERR_DUNGEON_ENTER_KEY_LACK});
    EXPECT_FALSE(battle().MemMecro);
    EXPECT_TRUE(server().MemDunEnterSendable);
}

TEST_F(BattleReady, ClosingTheWindowStopsTheCountdown) {
    enableRepeat();
    open();
    windows.CloseWindow();
    open();
    advance(2);
    EXPECT_FALSE(pendingRequest<C2G_DUNGEON_ENTER_REQ>());
}

TEST_F(BattleReady, TowerFloorsHaveNoFriendAndNoRepeat) {
    open(7000001);
    EXPECT_FALSE(isVisible(ready, "InvenBG/Soldier_Promotion/RE_Check"));
    tap(ready, "CharPoint/Char0/Plane");
    EXPECT_FALSE(isVisible(ready, "Popup/Popup_Friend"));
    tap(ready, start);
    EXPECT_EQ(pendingRequest<C2G_DESINTY_TOWER_ENTER_REQ>().value().DungeonID, 7000001);

    receive(C2G_DESINTY_TOWER_ENTER_ACK{.Info = {.TotalMonsterDropGold = 40}});
    advance(1.1f);
    EXPECT_TRUE(CExitManager::GetInst().GetCloseFlag() && !frames().ChangingScene());
    EXPECT_EQ(dungeonRun().MemRewardData.MemGainGold, 40);
    windows.ALLCloseWindow();  // as a reconnect does; the battle begins anyway, since its keys are spent
    EXPECT_TRUE(!CExitManager::GetInst().GetCloseFlag() && frames().ChangingScene());
}

TEST_F(BattleReady, ResponseForAClosedWindowStillStartsTheBattle) {
    receive(C2G_ANCIENTTEMPLE_ENTER_ACK{
        .EnterInfo = {.Drop_ItemCode = 50061, .Drop_ItemCount = 2, .DropGoldInfo = {{1, 3, 12}, {2, 3, 20}}}});
    const auto& reward = dungeonRun().MemRewardData;
    EXPECT_EQ(std::tie(reward.MemRewardType, reward.MemRewardGold, reward.MemGainGold), std::tuple(3, 2, 32));
    EXPECT_TRUE(frames().ChangingScene());
}

TEST_F(BattleReady, HellStagesKeepTheFriendsPlaceButNotTheFriend) {
    constexpr auto hell = "CGUIBattleReadyWin_Hell";
    const auto leader = roster().MemLeaderServerID;
    std::int64_t other = 0;
    for (auto& [pk, soldier] : roster().MemSoldierData)
        if (pk != leader) other = pk;
    formation() = {-1, leader, other};
    dungeonRun().SelectFriend.emplace();
    dungeonRun().SelectDungeon = 1102011;
    windows.OpenWindow(hell);
    advance();
    EXPECT_FALSE(isVisible(hell, "InvenBG/Soldier_Promotion/Data/Grid/Info_Buff_Text0"))
        << "a formation of two soldiers must give no bonus";

    tap(hell, start);
    const auto entry = pendingRequest<C2G_DUNGEON_ENTER_REQ>();
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->EnterSoldierPK, (std::vector{leader, other}));
    EXPECT_TRUE(entry->FriendPK == 0 && !dungeonRun().SelectFriend);
    receive(C2G_DUNGEON_ENTER_ACK{});
    advance(1.4f);
    EXPECT_TRUE(frames().ChangingScene());
}

TEST_F(BattleReady, BoardUpgradesNeedLevelAndGold) {
    constexpr auto popup = "CGUIFromationUpPopup";
    const struct {
        int board, level, gold;  // the board's level, and the player's level and gold
        bool sent;
    } cases[] = {{27, 27, 99999, false}, {26, 27, 25999, false}, {26, 27, 26000, true}};
    for (auto& one : cases) {
        roster().MemSoldierFormationLevel[1] = one.board;
        player().Level = one.level;
        player().Gold = one.gold;
        windows.OpenWindow(popup, Common::eFormationTab::Defence);
        advance(0.5f);
        tap(popup, "Body/Button");
        EXPECT_EQ(pendingRequest<C2G_BOARD_LEVELUP_REQ>().has_value(), one.sent) << "board level " << one.board;
        windows.ALLCloseWindow();
    }
    EXPECT_EQ(pendingRequest<C2G_BOARD_LEVELUP_REQ>().value().BoardType, 1);
}

TEST_F(BattleReady, FullyUpgradedBoardsCantBeUpgraded) {
    constexpr auto popup = "CGUIFromationUpPopup";
    roster().MemSoldierFormationLevel[1] = 40;
    player().Level = 40;
    player().Gold = 0;
    windows.OpenWindow(popup, Common::eFormationTab::Defence);
    advance(0.5f);
    tap(popup, "Body/Button");
    ASSERT_TRUE(CPopupManager::GetInst().popup());
    EXPECT_EQ(CPopupManager::GetInst().popup()->MemBody, GetString(844));
}

TEST_F(BattleReady, UpgradedBoardsShowInEveryOpenWindow) {
    roster().SetFormationTap(Dungeon, Common::eFormationTab::Attack);
    open();
    tap(ready, "InvenBG/Soldier_Promotion/Data/Btn_Upgrade/Background");
    receive(C2G_BOARD_LEVELUP_ACK{.BoardType = 0, .BoardLevel = 9});
    EXPECT_EQ(text(ready, "InvenBG/Soldier_Promotion/Data/Name"), "Lv.9 " + GetString(203));
    EXPECT_EQ(text("CGUIFromationUpPopup", "Body/Info_Normal_Text/Value"), "9%");
}

TEST_F(BattleReady, PanelsReportTapsToTheirHost) {
    std::vector<std::string> reports;
    const auto report = [&](std::string_view what) { reports.emplace_back(what); };
    auto& sample = CLoadAssetBundle::GetInstance().LoadUI("formation_panels")->copy(*windows.anchor(0));

    CGUIFormationUpgradePpopup board;
    board.Init(sample.child("Board"), report);
    board.OpenPopup(Dungeon, Common::eFormationTab::Attack);
    advance(0.5f);
    Screen::draw();
    EXPECT_EQ(Ref<Label>(board.at("Body/Info_Normal_Text/Next_Value"))->text(), "5.5%");
    Touch::tap(*board.MemUpgradeBtn);
    advance();
    board.ClosePopup();

    const auto leader = roster().FindSoldierPKData(roster().MemLeaderServerID);
    leader->MemTranscend = 5;
    CGUIBattleReadyCharPopup soldier;
    soldier.Init(sample.child("Soldier"), report);
    soldier.SetData(leader);
    soldier.Open();
    advance(0.5f);
    Screen::draw();
    EXPECT_EQ(Ref<Label>(soldier.at("Body/Soldier_Info/Info_Lv_Text/ValueMax"))->text(), "40");
    auto attack = Ref<Label>(soldier.at("Body/Soldier_Info/Info_Attack_Text/Value"))->text();
    std::erase(attack, ',');
    EXPECT_GT(std::stof(attack),
              roster().GetSoldierAttack(*leader->MemMercenaryBase, leader->MemLevel, leader->MemLevel2, false) + 1);
    EXPECT_FALSE(soldier.at("Body/Skill/Passive_Icon1")->shown());
    Touch::tap(*soldier.at("Body/Equip/Icon2"));
    advance();
    EXPECT_EQ(reports, (std::vector<std::string>{"FormationUpgrade", "ItemTex2"}));

    CGUIBattleReadyBar row;
    row.put(sample.child("Row"));
    roster().SetFormation(TownDef1Wave, {});
    roster().SetFormation(TownDef2Wave, {leader->MemServerId});
    row.TownSetData(*leader, TownDef1Wave);
    EXPECT_TRUE(row.check->shown());
    row.SetData(leader->MemServerId, TownDef1Wave);
    EXPECT_FALSE(row.check->shown());
}
