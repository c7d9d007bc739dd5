#include <gmock/gmock.h>

#include "battle/dungeon_run.h"
#include "battle/result/answer.h"
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/frame_arena.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"
#include "tests/game/sweep.h"
#include "ui/navi_popup_manager.h"

using Common::eFormationSlot;
using Common::eItemStat;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
constexpr int leaf = 1014, sword = 10003, skillBook = 40022;  // codes of a soldier and two items

void setOpponent() {
    arena().MemArenaData = {.Name = "Mirabel", .Rank = 48, .S_Rank = 51, .Lv = 27, .S_Score = 260};
    arena().MemArenaEnemyData = {.Name = "こたつ将軍", .Rank = 41, .S_Rank = 12, .Lv = 29};
    arena().GetMatchList() = {.PlayerName = "こたつ将軍", .LeaderCode = 1054};
    battle().MemAreaNextRank = 41;
    battle().MemAreaNextScore = 278;
    battle().MemSecond = 125.7f;
}
const SweepCase known[] = {{"CGUIBattleReady_BattleStartFX", setOpponent},
                           {"CGUIArenaUI_Win", setOpponent},
                           {"CGUIArenaUI_Lose", setOpponent},
                           {"CArenaReward",
                            [] {
                                setOpponent();
                                return Value(3);
                            }},
                           {"CGUIBattleReadyWin_Arena", [] {
                                setOpponent();
                                return Value(1);
                            }}};

struct ArenaBattle : Battle {
    ArenaBattle() { arena().DestroyInst(); }
    ~ArenaBattle() override { arena().DestroyInst(); }

    // Starts an arena battle against soldiers on these places. `health` is their share of hit points, from 0 to 1.
    void attack(const std::vector<std::int8_t>& places, float health = 1) {
        roster().SetFormation(eFormationSlot::ArenaAtt, arena().firstDefence());
        arena().rememberAttackRequest();
        roster().SetFormation(eFormationSlot::ArenaAtt, {});  // as after a reconnect
        C2G_ARENA_BATTLESTART_ACK ack{.MatchUserData = {7, 10, 0}};
        for (const auto place : places) ack.MatchUserSoldierList.push_back({7, 700 + place, leaf, 20, 3, place});
        ack.MatchUserSoldierList.push_back({8, 800, leaf, 20, 3, 7});  // a soldier of another player
        arena().ArenaBattleStart(ack);
        for (auto& one : arena().GetMatchList().DuelUserSoldier) {
            one.share = health;
            one.ItemState[static_cast<int>(eItemStat::eAttack)] = 500;
            one.ItemPasSkillCode = {4011};
        }
        ASSERT_TRUE(within(
            20, [] { return IFrameBattle::current() && battle().MemNowWave == 1 && !frames().ChangingScene(); }));
    }
};
}

TEST_F(ArenaBattle, UnknownSoldiersAndItemsAreLeftOutOfADefence) {
    const auto growth =
        tables().GetItemOption(tables().GetItemData(sword)->StatValue1, eItemStat::eAttack)->EnchatPlusValue;
    const std::vector<Defence_SoldierData> soldiers{
        {7, 1, leaf, 20, 3, 4}, {7, 2, 424242, 1, 0, 5}, {7, 3, leaf, 1, 0, 9}};
    // The items are a sword, nothing, a skill book, an unknown item, and a sword on an equipment part that doesn't
    // exist. There is no stat 28.
    const std::vector<Defence_SoldierItemData> items{{.SPK = 1,
                                                      .Item_Code = {sword, 0, skillBook, 434343, sword},
                                                      .Item_Equiped_Type = {1, 2, 5, 3, 6},
                                                      .Item_Mainoption = {0, 2, 0, 0, 0},
                                                      .Item_Mainvalue = {100, 50, 9, 9, 9},
                                                      .Item_Suboption1 = {1, 1},
                                                      .Item_Suboption1value = {5, 2},
                                                      .Item_Suboption2 = {0, 28},
                                                      .Item_Suboption2value = {7, 9},
                                                      .Item_Enchant = {3}}};
    const auto places = MatchSoldierSetting(soldiers, items);
    EXPECT_THAT(std::exchange(warnings, {}),
                ElementsAre(HasSubstr("434343"), HasSubstr("part 6"), HasSubstr("424242"), HasSubstr("place 9")));
    ASSERT_GT(growth, 0);
    EXPECT_EQ(places[4].ItemState, (std::array<float, 28>{107.f + 3 * growth, 7}));
    EXPECT_THAT(places[4].ItemPasSkillCode, ElementsAre(0, tables().GetItemData(skillBook)->StatValue3));
    EXPECT_EQ(std::pair(places[4].Level, places[4].Level2), std::pair(3, 20));
    EXPECT_EQ(std::ranges::count(places, 0, &CServerMatchSoldierData::SoldierPK), 8);
}

TEST_F(ArenaBattle, RankingsAreSortedAndPagedAndRecordsComeNewestFirst) {
    const std::vector<ArenaData> rows{{.UserPK = 1, .Rank = 1, .S_Rank = 2}, {.UserPK = 2, .Rank = 2, .S_Rank = 1}};
    // Numbers of the rankings: 0 this season, 1 last week, 2 today, 3 the player's tier, 4 friends
    const struct {
        int ranking, players, pages;
        std::int64_t first;  // the player at the top
    } cases[] = {{0, 0, 1, 2}, {0, 50, 1, 2}, {3, 51, 2, 2}, {1, 101, 3, 2}, {4, 101, 1, 2}, {2, 101, 1, 1}};
    for (auto& [number, count, pages, first] : cases) {
        auto& rankings = arena().rankings;
        rankings.MemTapNum = number;
        arena().TopRankSaveData({.TopRankList = rows, .MaxCount = count});
        const auto& ranking = *std::ranges::find(rankings.lists, number, &Ranking::number);
        EXPECT_EQ(ranking.pages, pages) << "ranking " << number << " with " << count << " players";
        EXPECT_EQ(ranking.players.at(0).key, first) << "ranking " << number;
    }
    arena().BattleRecordSaveData({.RecordList = {{.username = "Old"}, {.username = "New"}}});
    EXPECT_EQ(arena().GetRecordData().at(0).UserData.PlayerName, "New");
}

TEST_F(ArenaBattle, OnlyFullLinesGiveBoardBonuses) {
    const auto bonusesOfTheCentre = [&](const std::vector<std::int8_t>& places) {
        leaveBattle();
        EXPECT_EQ(dungeonRun().FormationSlot, eFormationSlot::Dungeon);
        attack(places);
        EXPECT_EQ(dungeonRun().FormationSlot, eFormationSlot::ArenaAtt);
        EXPECT_EQ(battle().MemCharData.size(), 5 + places.size());
        const auto& bonuses = battle().find(704)->outfit;
        return std::array{bonuses.CounterPer, bonuses.AtkFormtPer, bonuses.DefFormtPer, bonuses.FleePer,
                          bonuses.HpFormtPer, bonuses.Cri,         bonuses.AccPer,      bonuses.ResistPer};
    };
    const auto alone = bonusesOfTheCentre({4});
    EXPECT_EQ(bonusesOfTheCentre({0, 2, 4}), alone);
    EXPECT_NE(bonusesOfTheCentre({2, 4, 6}), alone);
    EXPECT_EQ(arena().MemArenaData.AtkCount, 0) << "the number of attacks must not fall below 0";
}

TEST_F(ArenaBattle, DefeatByTimeoutIsFinal) {
    attack({4});
    battle().MemSecond = Define::BattleEndTIME + 2;
    ASSERT_TRUE(runUntilDecided());
    battle().MemNextWave = 2;  // as if the opponents were defeated now
    advance(1);
    EXPECT_EQ(battleFrame().outcome, IFrameBattle::Outcome::lost);
}

TEST_F(ArenaBattle, LeavingTheBattleReturnsToTheArena) {
    const auto title = [] {
        return INGUIWinMgr::anchor(6, Common::eSide::TopLeft)->child("battle_topleft/TopBar/dungeonname")->get<Label>();
    };
    arena().MemArenaEnemyData.Name = "Hazel";
    attack({4});
    EXPECT_EQ(title()->text(), "VS Hazel");
    for (const bool givenUp : {true, false}) {
        navi().SelectLobbyReturn = Common::eReturnLobby::None;
        if (givenUp) {
            windows.OpenWindow("CGUIBattleStopWin");
            windows.INGUIWinMgrUpdate();
            const auto exit = windows.find("CGUIBattleStopWin")->at("Btns/Exit_Btn");
            exit->click()(*exit);
            frames().ChackProcessInit();
        } else {
            EXPECT_TRUE(battleFrame().resumed(true));  // a pause alone doesn't end the battle
            EXPECT_FALSE(frames().ChangingScene());
            battleFrame().resumed(false);  // but the loss of the connection does
        }
        EXPECT_EQ(navi().SelectLobbyReturn, Common::eReturnLobby::GoArena);
    }
}

TEST_F(ArenaBattle, OpponentsHaveTheirOwnStatsItemsAndWounds) {
    attack({4}, 0.25f);
    const auto& rival = *battle().find(704);
    EXPECT_EQ(rival.baseAttack, CSoldierDataManager::GetSoldierAttack(*rival.record, 3, 20, false));
    EXPECT_EQ(rival.outfit.Atk, 500);
    EXPECT_EQ(rival.passives.back().row->SkillCode, 4011u);
    EXPECT_FLOAT_EQ(rival.MemChrStatus.MemHp, rival.MemChrStatus.MemMaxHp / 4);
    leaveBattle();
    attack({4}, 0);
    ASSERT_TRUE(within(20, [] { return battleFrame().IsEndGame(); }));
    EXPECT_EQ(battleFrame().outcome, IFrameBattle::Outcome::won)
        << "a defender who starts without health must count as defeated";
}

TEST_F(ArenaBattle, BattleEndsOnlyWithTheResponseToItsOwnResult) {
    const auto scene = Common::eSceneID::Frame_Arena;
    const C2G_ARENA_BATTLEEND_ACK refusal{.Result = ERR_ARENA_NOTENOUGH_ATKCOUNT};
    for (const bool refused : {true, false}) {
        attack({});
        EXPECT_FALSE(IFrameBattle::awaitingResponse(scene));
        onInvalidResult(scene)();
        EXPECT_FALSE(frames().ChangingScene()) << "the response to an earlier battle must not end this one";
        ASSERT_TRUE(within(20, [&] { return IFrameBattle::awaitingResponse(scene); }));
        battleFrame().resumed(false);
        onInvalidResult(Common::eSceneID::Frame_Battle)();
        EXPECT_FALSE(frames().ChangingScene());

        if (refused) {
            onRefusedResult(scene)(refusal);
            CPopupManager::GetInst().popup()->MemOkdelegate(*World::root().children()[0]);
        } else {
            dynamic_cast<CFrameArena&>(battleFrame()).StartBattleReward(5, 100);
            EXPECT_FALSE(IFrameBattle::awaitingResponse(scene));
            ASSERT_TRUE(within(2, [&] { return windows.isOpen("CGUIArenaUI_Win"); }));
            windows.ALLCloseWindow();  // as a lost connection does
        }
        EXPECT_TRUE(frames().ChangingScene());
        frames().ChackProcessInit();
        leaveBattle();
    }
}

TEST_F(ArenaBattle, AttackOnAnEmptyDefenceIsWon) {
    attack({});
    ASSERT_TRUE(within(20, [] { return battleFrame().IsEndGame(); }));
    EXPECT_EQ(battleFrame().outcome, IFrameBattle::Outcome::won);
}
