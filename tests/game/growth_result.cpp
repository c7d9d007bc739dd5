// The server's responses about a soldier's growth, and how their results are shown.
#include "battle/engine/lobby_chr.h"
#include "engine/layout.h"
#include "features/event/roulette.h"
#include "features/soldier/soldier_upgrade.h"
#include "features/soldier/star_burst.h"
#include "features/soldier/upgrade_end_popup.h"
#include "features/soldier/upgrade_scene.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"
#include "ui/exit_manager.h"

namespace {
using Type = CNGUISoldierUpreadeEndPopup::ePopupType;
constexpr auto upgrade = "CGUISoldierUpgrade", result = "CNGUISoldierUpreadeEndPopup";
constexpr auto wheel = CGUIEventUI_Roulette::className;

template <Type type>
void prepareResultOfLeader() {
    auto& popup = *CNGUISoldierUpreadeEndPopup::find();
    auto soldier = *roster().FindSoldierPKData(roster().MemLeaderServerID);
    popup.SetPopupType(type);
    popup.SetBeforeData(soldier);
    ++soldier.MemLevel;
    ++soldier.MemTranscend;
    popup.SetResultData(soldier, 1);
}
const SweepCase known[] = {{result, prepareResultOfLeader<Type::Enchant>},
                           {result, prepareResultOfLeader<Type::Combine>},
                           {result, prepareResultOfLeader<Type::Awake>}};

int starsIn(Object& grid) {
    return std::ranges::count_if(grid.children(), [](auto& star) { return !star->isDestroyed(); });
}

struct GrowthResult : Lobby {
    void openWindow(Common::eSoldierUpgradeState tab) {
        windows.OpenWindow(upgrade, CSoldierUpgradeOpenType{roster().MemLeaderServerID, tab});
        advance();
    }
    static bool isStageVisible() { return INGUIWinMgr::anchor(1)->child("stair"); }
};
}

TEST_F(GrowthResult, ResponseForAClosedWindowShowsNoEffect) {
    enterLobby();
    openWindow({});
    windows.CloseWindow();
    const auto leader = roster().MemLeaderServerID;
    receive(C2G_SOLDIER_ENCHANT_ACK{.SoldierData = {.soldier_pk = leader, .enchant = 9}, .ChangeMoney = 5});
    openWindow({});
    EXPECT_EQ(roster().FindSoldierPKData(leader)->MemLevel, 9);
    EXPECT_FALSE(isStageVisible() || windows.isOpen(result) || CExitManager::GetInst().GetCloseFlag());
}

TEST_F(GrowthResult, ClosingAnAwakeningEarlyUnblocksTheScreen) {
    enterLobby();
    openWindow(Common::eSoldierUpgradeState::Evolution);
    auto& window = *CGUISoldierUpgrade::find();
    const auto leader = roster().MemLeaderServerID, twin = leader + 1000;
    roster().InputData_First({.soldier_pk = twin, .soldier_code = 1016});
    window.evolution.SelectMatPK = twin;
    window.SetBluckPanel(true);
    receive(C2G_SOLDIER_WAKEUP_ACK{.SoldierData = {leader, 1017, 27}, .SendDeleteSoldierDataList = {{twin}}});
    advance(3.5f);
    EXPECT_FALSE(roster().FindSoldierData(twin));
    EXPECT_EQ(CNGUISoldierUpreadeEndPopup::find()->GetResultRank(), 7);
    EXPECT_TRUE(isStageVisible() && INGUIWinMgr::anchor(0)->child("hui-enchant-text02"));
    EXPECT_TRUE(CExitManager::GetInst().GetCloseFlag());

    windows.ClouseWindow("PopupAllClose");
    advance();
    EXPECT_FALSE(isStageVisible() || INGUIWinMgr::anchor(0)->child("hui-enchant-text02"));
    EXPECT_FALSE(CExitManager::GetInst().GetCloseFlag() || window.IsBluckPanel());
}

TEST_F(GrowthResult, BlockingEffectsEndWithTheirScene) {
    const std::function<void()> blockingEffects[] = {
        [&] {
            openWindow({});
            receive(C2G_SOLDIER_ENCHANT_ACK{.SoldierData = {.soldier_pk = roster().MemLeaderServerID, .enchant = 9}});
        },
        [&] {
            windows.OpenWindow(wheel);
            advance();
            windows.find<CGUIEventUI_Roulette>(wheel)->SelectPosition(0);
        },
        [&] { windows.OpenWindow("CCapter_Easy"); },
    };
    const auto isBlocked = [] { return CExitManager::GetInst().GetCloseFlag() || server().m_PauseReconnect; };
    World::scenes({"intro", "path", "title", "lobby", "load"});
    enterLobby();
    for (auto& startEffect : blockingEffects) {
        startEffect();
        advance(0.5f);
        EXPECT_TRUE(isBlocked());
        server().GoLobby();
        advance(3);
        EXPECT_FALSE(isBlocked());
    }
}

TEST_F(GrowthResult, SoldiersCheerAndSiegeEnginesStandStill) {
    enterLobby();
    const std::pair<const Stair*, std::uint32_t> grown[] = {{&soldiersStair, 1016}, {&enginesStair, 3011}};
    for (const auto& [stair, code] : grown) {
        auto& scene = *UpgradeScene::create(UpgradeKind::enchant, code, 0, *stair);
        scene.begin(0, 1);
        scene.celebrate(1);
        EXPECT_EQ(scene.object().find<LobbyChr>()->MemAnimator->clip(), stair == &soldiersStair ? "Victory" : "Idle");
        scene.object().destroy();
    }
}

TEST_F(GrowthResult, EffectShowsTheStarsAndTextOfItsResult) {
    const struct {
        UpgradeKind type;
        int rank, suc, stars, text;  // suc 0: the upgrade has failed
    } cases[] = {{UpgradeKind::enchant, 5, 1, 0, 1037},       {UpgradeKind::combine, 5, 1, 5, 1039},
                 {UpgradeKind::awakening, 7, 1, 6, 1047},     {UpgradeKind::evolution, 4, 1, 4, 1041},
                 {UpgradeKind::transcendence, 3, 1, 6, 1043}, {UpgradeKind::transcendence, 3, 0, 6, 2597},
                 {UpgradeKind::siegeRankUp, 0, 1, 0, 1617}};
    for (auto& one : cases) {
        auto& sheet = *CGUISoldierEnchantEffect::play(one.type, one.rank, one.suc)->child("Animation_sheet");
        EXPECT_EQ(starsIn(*sheet.child("Grid")), one.stars)
            << "wrong number of stars for the text " << GetString(one.text);
        EXPECT_EQ(sheet.child("Point-Text_01/Ah")->get<Label>()->text(), GetString(one.text));
        EXPECT_EQ(sheet.child("Particle star_01")->shown(), one.suc == 1);
    }
}

TEST_F(GrowthResult, SecondEffectShowsTheEnchantLevel) {
    const auto layout = Layout::read("burst", R"(
Grid  grid across
  0hui-enchant-star02
  5hui-enchant-star02
hui-enchant-text02
  Animation_sheet
    Point-Text_01
      Ah   label 200x40
      Ah2  label 200x40
)");
    auto& burst = layout.object->copy(World::root());
    auto& effect = burst.add<CGUISoldierEnchantEffect2>();
    effect.SetEffect(UpgradeKind::transcendence, 3, 0);
    EXPECT_EQ(starsIn(*burst.child("Grid")), 1);
    effect.SetEffect(UpgradeKind::enchant, 3, 12);
    EXPECT_EQ(burst.find<Label>()->text(), "+12");
}
