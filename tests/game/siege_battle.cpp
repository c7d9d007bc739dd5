// The battle of a siege. In some weeks the player attacks a town, in the others they defend their own.
#include "app/scene_loading_manager.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/hud/warfare_control.h"
#include "data/tables.h"
#include "engine/screen.h"
#include "player/item_inventory_data_mgr.h"
#include "tests/game/siege.h"
#include "tests/game/sweep.h"
#include "ui/navi_popup_manager.h"

using Common::Ally;
using Common::Enemy;
using Common::eSceneID;

namespace {
constexpr int guard = 1054;

void setSiegeResult() {
    battle().MemSecond = 125.7f;
    sieges().MemScore = 1190;
}
const SweepCase known[] = {
    {"CGUIBattleReady_BattleStartFX_Siege",
     [] { sieges().GetDefensePlayerData() = {.DuelUserData = {.PlayerName = "こたつ将軍", .LeaderCode = guard}}; }},
    {"CGUISiegeUI_Win",
     [] {
         setSiegeResult();
         return Value(SiegeResult{.honor = 30, .score = 18, .stars = 2, .materials = {{14201, 3}, {14202, 1}}});
     }},
    {"CGUISiegeUI_Lose",
     [] {
         setSiegeResult();
         return Value(SiegeResult{.score = -12});
     }},
    {"CGUIMatch_ResultClassPopupUI", [] {
         return Value(std::array<const CSiegeRank_Degred*, 2>{tables().GetSiegeTierData(1210, 0),
                                                              tables().GetSiegeTierData(1190, 0)});
     }}};

struct SiegeBattle : Battle {
    SiegeBattle() {
        createConnection();
        sieges().DestroyInst();
    }
    ~SiegeBattle() override {
        leaveBattle();
        server().DestroyInst();
        sieges().DestroyInst();
        CTownUnitManager::GetInst().DestroyInst();
    }

    // Starts a siege of the player's team against guards on these places.
    void besiege(const SiegeArms& arms, const std::vector<int>& places = {1, 4}, int level = 20) {
        leaveBattle();
        arms.apply();
        auto& other = sieges().GetDefensePlayerData().DuelUserData;
        other = {.PlayerPK = 7, .PlayerName = "Hazel", .LeaderCode = guard};
        for (const int place : places) other.DuelUserSoldier[place] = {700 + place, guard, 0, level};
        roster().SetFormation(Common::eFormationSlot::TownAtt, roster().GetFormation(Common::eFormationSlot::Dungeon));
        startBattle<CFrameLoad_Warfare>();
    }
    static CFrameWarfare& siege() { return dynamic_cast<CFrameWarfare&>(battleFrame()); }
    static const Fighter* weapon(Common::eTeamType side, int place) { return battle().MemFormationWeapon[side][place]; }
    static bool inSight(const Fighter& one) {
        const auto place =
            director().MemCamChr->toScreen(CBattleChr::of(const_cast<Fighter&>(one)).object().worldPlace());
        return place.x > 0 && place.x < Screen::size().x && place.y > 0 && place.y < Screen::size().y;
    }
};
}

TEST_F(SiegeBattle, AllSiegeWeaponsFireBeforeTheSoldiersAct) {
    for (const bool defends : {false, true})
        for (const int first : {1, 3}) {
            SCOPED_TRACE(
                fmt::format("the player {}, with the weapons from number {}", defends ? "defends" : "attacks", first));
            const SiegeRules::Slots fourWeapons{first, first + 1, first + 2, first + 3};
            besiege({.defends = defends, .own = fourWeapons, .theirs = fourWeapons});
            const auto besiegers = defends ? Enemy : Ally;
            EXPECT_TRUE(!inSight(*weapon(besiegers, 0)) && inSight(*weapon(other(besiegers), 0)));

            std::set<std::int64_t> fired;
            ASSERT_TRUE(within(40, [&] {
                for (auto* one : battle().MemCharData)
                    if (CBattleChr::of(*one).acting()) fired.insert(one->MemPkID);
                return std::ranges::any_of(battle().MemCharData,
                                           [&](auto* one) { return one->isSoldier() && fired.contains(one->MemPkID); });
            }));
            for (const auto side : {Ally, Enemy})
                for (int place = 0; place < 4; ++place)
                    if (const auto* one = weapon(side, place)) {
                        EXPECT_TRUE(inSight(*one) && fired.contains(one->MemPkID))
                            << "weapon " << place << " of team " << side << " has not fired, or is out of sight";
                    }
        }
}

TEST_F(SiegeBattle, SiegeWeaponsAreAsStrongAsInTheWorkshopAndSpareTheirOwnSide) {
    for (const bool defends : {false, true}) {
        besiege({.defends = defends, .own = {1, 2, 5, 6}, .theirs = {1, 2, 5, 6}, .rank = 2, .enchant = 40});
        for (const auto side : {Ally, Enemy})
            for (int place = 0; place < 4; ++place) {
                const auto& one = *weapon(side, place);
                const auto inWorkshop = tables().GetTownUnitState(one.MemChrStatus.MemDataID, 40);
                EXPECT_EQ(one.MemChrStatus.MemMaxHp, inWorkshop.UnitHP);
                EXPECT_EQ(one.baseAttack, inWorkshop.UnitAtt);
                EXPECT_EQ(one.MemChrStatus.MemDef, inWorkshop.UnitDef);
            }
        ASSERT_TRUE(within(20, [] { return CBattleChr::of(*battle().MemFormationWeapon[Ally][0]).acting(); }));
        for (const auto side : {Ally, Enemy})
            for (int place = 0; place < 4; ++place)
                for (auto& target : weapon(side, place)->MemAtkInfo.Target) EXPECT_NE(target.ID->team(), side);
    }
}

TEST_F(SiegeBattle, FallOfTheGateWinsTheSiege) {
    for (const bool hasWeapon : {true, false}) {
        besiege({.own = {hasWeapon ? 5 : 0}, .rank = 4}, {1}, 1);
        ASSERT_TRUE(within(10, [] { return battle().MemNowWave == 1; }));
        CCharMngr::GetInst().CreateDoor(1);  // the game's own sieges have no gate
        battle().MemNowWave = 3;             // the wave in which the besiegers attack the gate
        const auto& gate = *weapon(Enemy, 0);
        ASSERT_TRUE(within(60, [&] { return gate.health() < 1; }));
        EXPECT_EQ(gate.MemAtkInfo.AttackPk > 1'000'000, hasWeapon);  // whether a weapon hit the gate last
        ASSERT_TRUE(runUntilDecided());
        EXPECT_TRUE(battleFrame().outcome == IFrameBattle::Outcome::won && !gate.alive());
    }
}

TEST_F(SiegeBattle, CloseUpsHideTheSceneryAndSoldiersFightAutomatically) {
    besiege({});
    const auto& scenery = CGUIWarfareControl::GetInst();
    auto& archer = CBattleChr::of(*battle().MemCharData[0]);
    archer.skillSlot = 0;
    for (const bool closeUp : {true, false}) {
        director().BattleCameraEffect(archer, closeUp, true, true);
        EXPECT_TRUE(scenery.MemWarWall->shown() != closeUp && scenery.MemWarSky->shown() != closeUp);
    }
    Prefs::set("AutoSkill", 0);
    auto& buttons = *INGUIWinMgr::anchor(6, Common::eSide::TopRight)->child("battle_topright/Grid");
    EXPECT_TRUE(buttons.child("1Auto/img/Lock")->shown());
    EXPECT_FALSE(buttons.child("2ToFast")->shown());
    EXPECT_EQ(battle().MemTimeScale, CBattleManager::ARENA_SPEED);
    buttons.child("1Auto")->click()(*buttons.child("1Auto"));
    EXPECT_EQ(Prefs::get("AutoSkill", 0), 0);
    EXPECT_TRUE(CBattleManager::automatic());
    EXPECT_TRUE(runUntilDecided());
}

TEST_F(SiegeBattle, CloseUpsShowTheSkyAndLandOfTheSiege) {
    for (const bool defends : {false, true}) {  // by day, and by night
        besiege({.defends = defends});
        const auto& scenery = CGUIWarfareControl::GetInst();
        const auto pictureOf = [](Object& parent, const char* part) {
            return parent.child(part)->get<Picture>()->name();
        };
        auto& closeUp = *World::find("UI Root/Background");
        EXPECT_EQ(pictureOf(closeUp, "Sky"), pictureOf(*scenery.MemWarSky, "Sky"));
        EXPECT_EQ(pictureOf(closeUp, "Ground"), pictureOf(*scenery.MemWarWall, "Ground"));
    }
}

TEST_F(SiegeBattle, ResponseOpensTheResultWhichLeadsOutOfTheBattle) {
    const SMaterialItemData cogs{900, 50031, 5};
    ownItems().AddNewStoneItem(cogs);
    for (const bool defends : {false, true})
        for (const bool won : {true, false}) {
            besiege({.defends = defends}, won ? std::vector<int>{} : std::vector{1, 4});
            if (!won) battle().MemSecond = Define::BattleEndTIME + 2;
            ASSERT_TRUE(runUntilDecided());
            EXPECT_EQ(battleFrame().outcome == IFrameBattle::Outcome::won, won);
            ASSERT_TRUE(within(1, [] { return IFrameBattle::awaitingResponse(eSceneID::Frame_Warfare); }));
            const auto report = pendingRequest<C2G_SIEGE_ENDBATTLE_REQ>();
            ASSERT_TRUE(report);
            EXPECT_TRUE(report->OtherUserPK == 7 && report->BattleReward == !won && !report->RunAway);
            siege().StartBattleReward({.ChangeMaterialItem = {{cogs.item_pk, cogs.item_code, cogs.itemcount + 2}}});
            const auto* window = won ? "CGUISiegeUI_Win" : "CGUISiegeUI_Lose";
            ASSERT_TRUE(within(20, [&] {
                CSceneLoadingManager::GetInst().Update();
                return windows.isOpen(window);
            }));
            EXPECT_EQ(text(window, "Ani/Board/Gains/Grid/0/Count"), "x2")
                << "the result must show what was gained, not all that the player has";
            windows.ALLCloseWindow();  // as a lost connection does
            EXPECT_TRUE(frames().ChangingScene());
            frames().ChackProcessInit();
        }
}

// The intro presents both players. It shows an opponent's score of less than 1000 as 1000.
TEST_F(SiegeBattle, IntroDoesNotChangeTheScoreOfTheOpponent) {
    player().Tutorial = 4;  // the lowest value with which a siege has an intro
    sieges().GetDefensePlayerData().Score = 950;
    besiege({});
    EXPECT_EQ(sieges().GetDefensePlayerData().Score, 950);
}

TEST_F(SiegeBattle, GivingUpIsADefeatAndLeadsToTheLobby) {
    besiege({});
    battleFrame().resumed(true);
    EXPECT_FALSE(frames().ChangingScene());
    EXPECT_EQ(battleFrame().giveUp(true).target, Common::eReturnLobby::GoLobby);
    EXPECT_EQ(pendingRequest<C2G_SIEGE_ENDBATTLE_REQ>()->BattleReward, 1);
    battleFrame().resumed(false);
    EXPECT_TRUE(frames().ChangingScene());
    EXPECT_EQ(navi().SelectLobbyReturn, Common::eReturnLobby::GoLobby);
    frames().ChackProcessInit();
}
