// The end of a battle: the victory board, the result and its buttons. Tests only what the walks don't cover.
#include "battle/dungeon_run.h"
#include "battle/hud/banners.h"
#include "data/tables.h"
#include "engine/world.h"
#include "features/dungeon/result_buttons.h"
#include "tests/game/battle.h"
#include "ui/navi_popup_manager.h"

using enum Common::eReturnLobby;

namespace {
constexpr auto result = "CBattleReward";
constexpr std::uint32_t story = 1101001, lastOfWorld = 1406010, hell = 1102011, tower = 7000001, weekly = 4000101,
                        festival = 5000111;

struct BattleResult : Battle {
    ~BattleResult() override { dungeonRun().DungeonGuildRaid = DUNGEON_TYPE::none; }

    void win(std::uint32_t stage, const Common::sBattleReward& gains, const CBattleManager::SoldierInfo* soldier = {}) {
        startStage(stage, false);
        if (soldier) battle().SetClearExpSoldier(0, *soldier);
        windows.OpenWindow(result, dungeonRun().MemRewardData = gains);
        ASSERT_TRUE(within(5, [] { return World::find(board + "Hint") && World::find(board + "Hint")->visible(); }));
    }
    void revealReward() {
        Touch::tap(*World::find(board + "GameObject/Back1"));
        ASSERT_TRUE(within(5, [&] { return isVisible(result, "Buttons"); }));
        advance(0.5f);
    }
    std::string shownButtons() {
        std::string numbers;
        for (auto& button : at(result, "Buttons/Grid")->children())
            if (button->shown()) numbers += button->name()[0];
        return numbers;
    }
    static std::string onBoard(const std::string& path) {
        return World::find(board + "Ani/Board/Body/" + path)->get<Label>()->text();
    }
    static inline const std::string board = "UI Root/Camera_6/Anchor-Center/battlevictory/";
};
}

TEST_F(BattleResult, VictoryBoardEndsWithTheCorrectValues) {
    const CBattleManager::SoldierInfo soldier{.maxLv = 30,
                                              .IconImg = tables().GetMercenaryData(1014)->MemTexture,
                                              .Name = "Leaf",
                                              .OldExp = tables().GetTotalLowMerCenaryLvData(4) - 59,
                                              .NewExp = tables().GetTotalLowMerCenaryLvData(4)};
    win(story,
        {.MemStartLevel = 9, .MemLastLevel = 9, .MemStartExp = 0.125f, .MemLastExp = 0.75f, .MemGainGold = 12345},
        &soldier);
    EXPECT_EQ(onBoard("User_Info/Progress Bar/Label"), "75%");
    EXPECT_EQ(onBoard("User_Info/Grid/2Gold_Text"), "12,345");
    EXPECT_EQ(onBoard("Soldier_Info/Grid/0_Soldier/Name_Text"), "Lv.5 Leaf");
}

TEST_F(BattleResult, ResultButtonsFitTheBattleAndItsReward) {
    const struct {
        std::uint32_t stage;
        int rewardType;  // as the server numbers it (features/dungeon/reward_kind.h)
        std::uint32_t rewardCode;
        const char *shownButtons, *button;
        Common::eReturnLobby target;
        DUNGEON_TYPE web = DUNGEON_TYPE::none;  // for battles that the web service stores
    } cases[] = {
        {story, 1, 1014, "12345", "1Btn_Inven", GoSoldierInven},
        {lastOfWorld, 1, 1014, "1234", "4Btn_Re", NowStage},
        {hell, 2, 10011, "1234", "2Btn_Map", HellStageSelect},
        {weekly, 14, 0, "1234", "4Btn_Re", NowStageWeek},
        {tower, 5, 0, "23", "2Btn_Map", DestinyTower},
        {tower, 6, 0, "23", "2Btn_Map", GoGuild, DUNGEON_TYPE::guild},
        {festival, 12, 0, "34", "4Btn_Re", EventDun},
        {festival, 2, 10011, "134", "1Btn_Inven", GoItemInven},
        {festival, 3, 50001, "034", "0Btn_SoldierUp", GoSoldierGrow},
        {festival, 3, 50031, "34", "3Btn_Lobby", GoLobby},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(fmt::format("stage {} with a reward of type {}", one.stage, one.rewardType));
        dungeonRun().DungeonGuildRaid = one.web;
        win(one.stage, {.MemRewardType = one.rewardType, .MemRewardCode = one.rewardCode});
        revealReward();
        EXPECT_TRUE(isVisible(result, one.rewardType == 1 ? "Type_0" : "Type_1"));
        EXPECT_EQ(shownButtons(), one.shownButtons);
        tap(result, std::string("Buttons/Grid/") + one.button);
        EXPECT_EQ(navi().SelectLobbyReturn, one.target);
        frames().ChackProcessInit();
    }
    ResultButtons::GotoItemUpDelegate();
    EXPECT_EQ(navi().SelectLobbyReturn, GoItemUpgrade);
}

TEST_F(BattleResult, DefeatAndGivingUpReturnToTheBattlesOwnScreen) {
    using enum Common::eMapType;
    using Board = CBMBattleLose;
    const struct {
        Common::eMapType type;
        Board::Choice choice;
        Common::eReturnLobby lost, givenUp;
    } cases[] = {
        {Normal, Board::DunMapClick, StageSelectLose, NowStage},
        {Boss, Board::ShopClick, GoShop, NowStage},
        {Hell, Board::RetryClick, HellNowStage, HellNowStage},
        // After a hell stage, this button leads to the shop instead of the formation.
        {Hell, Board::FormationClick, GoShop, HellNowStage},
        {Dailly, Board::DunMapClick, GoWeek, GoWeek},
        {Tower, Board::DestinyClick, DestinyTower, DestinyTower},
        {Normal, Board::ArenaClick, GoArena, NowStage},
        {Normal, Board::LobbyClick, GoLobbyLose, NowStage},
    };
    startStage(story, false);
    for (auto& one : cases) {
        SCOPED_TRACE(fmt::format("case {}", &one - cases));
        windows.OpenWindow("CGUIBattleStopWin");
        windows.INGUIWinMgrUpdate();
        battle().MemBattleType = one.type;
        const auto exit = at("CGUIBattleStopWin", "Btns/Exit_Btn");
        exit->click()(*exit);
        EXPECT_EQ(navi().SelectLobbyReturn, one.givenUp);
        Board::choose(one.choice);
        EXPECT_EQ(navi().SelectLobbyReturn, one.lost);
    }
}

TEST_F(BattleResult, RefusedWinOnlyEndsABattleThatWaitsForTheResponse) {
    const struct {
        std::function<void()> refuse;
        bool showsPopup;
    } answers[] = {
        {[] { receive(C2G_REWARD_DUNGEON_CLEAR_ACK{.Result = ERR_ENTER_WRONG_SOLDIER, .RewardGold = 1}); }, true},
        {[] { receive(C2G_ANCIENTTEMPLE_REWARD_ACK{.Result = ERR_ENTER_WRONG_SOLDIER}); }, false},
        {[] { receive(C2G_DESTINYTOWER_CLEAR_ACK{.Result = ERR_ENTER_WRONG_SOLDIER}); }, false}};
    const int gold = player().Gold;
    for (auto& answer : answers)
        for (const bool waits : {false, true}) {
            SCOPED_TRACE(
                fmt::format("response {}, the battle {} for it", &answer - answers, waits ? "waits" : "doesn't wait"));
            startStage(story, false);
            battleFrame().MemSendBattleRewardReq = waits;
            answer.refuse();
            advance(0.5f);
            ASSERT_EQ(CPopupManager::GetInst().popup() != nullptr, answer.showsPopup);
            if (answer.showsPopup) {
                EXPECT_FALSE(frames().ChangingScene());
                const auto ok = CPopupManager::GetInst().popup()->MemOkdelegate;
                waits ? void(ok(World::root())) : CPopupManager::GetInst().ClosePopup();
            }
            EXPECT_EQ(frames().ChangingScene(), waits);
            frames().ChackProcessInit();
        }
    EXPECT_EQ(player().Gold, gold);
}
