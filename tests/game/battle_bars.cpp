// The HUD around a battle: its corners, bars and banners.
#include "battle/dungeon_run.h"
#include "battle/engine/char_mngr.h"
#include "battle/hud/banners.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/countdown.h"
#include "battle/rules/life.h"
#include "data/formation_data.h"
#include "data/tables.h"
#include "engine/camera.h"
#include "features/dungeon/dungeon_talks.h"
#include "features/quest/quest_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"

namespace {
using Common::eMapType;
using Common::eSide;

class BattleBars : public Battle {
protected:
    static constexpr std::uint32_t stage = 1101001;
    static constexpr auto turnBar = "CGUIBattle_BottomLeft_Turn";

    BattleBars() {
        CFormationData::GetInst().SetFormation();
        const auto* leaf = tables().GetMercenaryData(1014);
        roster().ChangeSoldier(9000, std::make_shared<CSoldierDataBase>(CSoldierDataBase{
                                         .MemMercenaryBase = leaf, .MemServerId = 9000, .MemLevel2 = 20}));
        roster().SetFormation(Common::eFormationSlot::Dungeon, {9000});
    }
    ~BattleBars() override {
        battle().SetMecro(false);
        dungeonRun().DungeonGuildRaid = DUNGEON_TYPE::none;
    }

    static CGUIBattleControl& hud() { return CGUIBattleControl::GetInst(); }
    static Object& corner(const std::string& path) {
        return *INGUIWinMgr::anchor(6, eSide::TopRight)->child("battle_topright/" + path);
    }
    static std::string title() {
        return INGUIWinMgr::anchor(6, eSide::TopLeft)->child("battle_topleft/TopBar/dungeonname")->get<Label>()->text();
    }
    static Object* banner(const std::string& path) { return INGUIWinMgr::anchor(5)->child(path); }
    static std::string gold() { return corner("gold").get<Label>()->text(); }

    void awaitCommand() {
        startStage(stage, false);
        ASSERT_TRUE(within(30, [] { return battle().MemNowAtk != 0; }));
        advance(2);
    }
    void startAs(eMapType type) {
        hud().Release();
        battle().MemBattleType = type;
        hud().Start();
    }
};

TEST_F(BattleBars, EachKindOfBattleHasItsSpeedTitleAndButtons) {
    startStage(stage, false);
    const struct {
        eMapType type;
        int stored;
        float speed;
        bool speedButton, goldCounter;
    } cases[] = {{eMapType::Normal, 0, 1.4f, true, true},
                 {eMapType::Normal, 1, 2.2f, true, true},
                 {eMapType::Guild, 0, 2.2f, false, false},
                 {eMapType::Arena, 1, 1.4f, true, false}};
    for (auto& one : cases) {
        SCOPED_TRACE(fmt::format("case {}", &one - cases));
        Prefs::set("Speed", one.stored);
        startAs(one.type);
        EXPECT_EQ(Clock::speed(), one.speed);
        EXPECT_EQ(corner("Grid/2ToFast").shown(), one.speedButton);
        EXPECT_EQ(corner("gold").shown(), one.goldCounter);
    }
    EXPECT_TRUE(Touch::tap(corner("Grid/2ToFast")));
    advance();
    EXPECT_EQ(Clock::speed(), 2.2f) << "a tap on the speed button must speed up the arena, which started slowly";

    dungeonRun().DungeonGuildRaid = DUNGEON_TYPE::easy;
    battle().SetMecro(true);
    startAs(eMapType::Normal);
    EXPECT_EQ(title(), CStringManager::GetInst().GetHollinString(13));  // the title of raids
    EXPECT_TRUE(CBattleManager::automatic()) << "a repeated battle must play automatically";
    EXPECT_TRUE(Touch::tap(corner("Grid/3re")));
    advance();
    EXPECT_FALSE(battle().MemMecro);
}

TEST_F(BattleBars, BattleIsLostASecondAfterItsTimeLimit) {
    startStage(stage, false);
    const struct {
        eMapType type;
        float second;
        bool intro, lost;
    } cases[] = {{eMapType::Normal, 600.99f, false, false},
                 {eMapType::Normal, 601, false, true},
                 {eMapType::Normal, 700, true, false},
                 {eMapType::Guild, 181, false, true}};
    for (auto& one : cases) {
        battle().MemBattleType = one.type;
        battle().MemSecond = one.second;
        battle().MemIntroBattle = one.intro;
        EXPECT_EQ(countDown(), 0);
        EXPECT_EQ(std::exchange(battle().MemLostProc, false), one.lost) << "after " << one.second << " seconds";
    }
}

TEST_F(BattleBars, PauseStopsClockAndCoinsAndCoinsDontCarryOver) {
    startStage(stage, false);
    hud().SetMoney({}, 300);
    hud().SetMoney({}, 150);
    battle().halt(CBattleManager::pause, true);
    battle().halt(CBattleManager::cutIn, true);
    battle().halt(CBattleManager::cutIn, false);
    const float fought = battle().MemSecond;
    advance(2);
    EXPECT_EQ(gold(), "0");
    EXPECT_EQ(battle().MemSecond, fought);
    battle().halt(CBattleManager::pause, false);
    advance(1);
    EXPECT_EQ(gold(), "450");

    hud().SetMoney({}, 7);
    startAs(eMapType::Normal);
    advance(1);
    EXPECT_EQ(gold(), "0");
}

TEST_F(BattleBars, EnemiesDropTheServersGoldOnlyOnce) {
    for (int place = 0; place < 9; ++place) dungeonRun().MemRewardData.MemDropInfo.push_back({1, place, 250});
    awaitCommand();
    auto& enemy = **std::ranges::find(battle().MemCharData, Common::Enemy, &Fighter::team);
    for (int deaths = 0; deaths < 2; ++deaths) {
        EXPECT_TRUE(enemy.alive());
        enemy.MemChrStatus.MemHp = 0;
        advance(5);
        EXPECT_EQ(gold(), "250");
        enemy.MemRevivalValue = 10000;
        Rules::revive(battle());
    }
}

TEST_F(BattleBars, PartsHiddenAtTheEndStayHiddenAfterACloseUp) {
    awaitCommand();
    hud().hideAll(true);  // for a close-up
    EXPECT_FALSE(isVisible(turnBar, "Bar"));
    hud().hide();  // at the end of the battle; hides the corners, but not the turn bar
    hud().hideAll(false);
    EXPECT_TRUE(isVisible(turnBar, "Bar"));
    EXPECT_FALSE(corner("Grid/0Pause").visible());
}

TEST_F(BattleBars, EveryBattleBeginsWithTheSoldiersPortraits) {
    roster().SetFormation(Common::eFormationSlot::Dungeon, {9000, roster().MemLeaderServerID});
    for (int round = 0; round < 2; ++round) {
        startStage(stage, false);
        advance(0.5f);
        for (const auto& [portrait, height] : {std::pair("Dummy/group/1", 60.f), {"Dummy/group/2", -60.f}}) {
            EXPECT_TRUE(isVisible("CBattle_StartDunUI", portrait)) << "battle " << round + 1;
            EXPECT_EQ(at("CBattle_StartDunUI", portrait)->place().y, height);
        }
        EXPECT_TRUE(within(5, [] { return battle().MemNowWave == 1; }));
    }
}

TEST_F(BattleBars, PortraitsShowCooldownsAndStatusAndFindTheirFighter) {
    awaitCommand();
    auto& actor = *battle().MemReadyAct[0];
    actor.MemCoolDownTime[0].MemSkill = 1.5f;
    actor.MemCoolDownTime[1].MemSkill = 0.9f;
    const auto buffs = actor.MemBuffList;
    for (const std::uint32_t id : {3, 146}) actor.MemBuffList.emplace_back().MemID = id;  // stunned, then shocked
    battle().pace.TurnStart();
    battle().pace.Update();
    actor.MemBuffList = buffs;
    EXPECT_EQ(text(turnBar, "Bar/1_Slot/skill0/Count"), "1");
    EXPECT_EQ(text(turnBar, "Bar/1_Slot/skill1/Count"), "");
    EXPECT_TRUE(isVisible(turnBar, "Bar/1_Slot/Face/buff"));
    EXPECT_EQ(Ref<Picture>(at(turnBar, "Bar/1_Slot/Face/buff"))->name(), "shock");

    const auto face = at(turnBar, "Bar/2_Slot/Face");
    const vec2 finger = Camera::of(*face)->toScreen(face->worldPlace());
    auto& head = CBattleChr::of(*battle().MemReadyAct[1]).dummy("Dummy_ID");
    Touch::down(0, finger);
    advance();
    EXPECT_TRUE(head.child("cfx-actionbar@arrow"));
    Touch::up(0, finger);
    advance();
    EXPECT_FALSE(head.child("cfx-actionbar@arrow"));
}

TEST_F(BattleBars, FightersWithoutAPlaceInTheTurnBarActToo) {
    startStage(stage, true);
    for (int place = 0; place < 18; ++place) {
        const auto team = place < 9 ? Common::Ally : Common::Enemy;
        if (battle().MemFormationID[team][place % 9]) continue;
        const auto code = battle().MemCharData[0]->MemChrStatus.MemDataID;
        CCharMngr::GetInst().Create({.code = code, .key = 5000 + place, .team = team, .place = place % 9, .level = 1});
    }
    for (auto* one : battle().MemCharData) one->MemChrStatus.MemHp = one->MemChrStatus.MemMaxHp = 1e8f;
    ASSERT_TRUE(within(30, [&] { return isVisible(turnBar, "Bar/11_Slot"); }));
    EXPECT_EQ(battle().MemReadyAct.size(), 18u);
    EXPECT_TRUE(within(120, [] { return battle().MemNowTurn == 2; }));
    EXPECT_GE(battle().MemNowAct, 18);
}

TEST_F(BattleBars, EveryBannerEnds) {
    awaitCommand();
    auto& start = battle().banners->MemBattleStart;
    for (auto* one : {&start.battleStart, &start.offensiveTurn, &start.enemyTurn, &start.deffensiveTurn,
                      &start.siegeStart, &start.runGate}) {
        EXPECT_FALSE(one->IsPlay());
        one->Play();
        advance();
        EXPECT_TRUE(one->IsPlay());
        EXPECT_TRUE(within(2, [&] { return !one->IsPlay(); }));
    }

    battle().MemNowTurn = 99;
    start.PlayPlayerTurn();
    EXPECT_EQ(banner("cfx-turn_01/dummy/count")->get<Label>()->text(), "99");

    for (const int type : {1, 0}) {  // with type 1, the name of the skill remains visible
        battle().banners->MemBattleSkill.Play(type, "Volley");
        advance(0.5f);
        EXPECT_FALSE(battle().banners->MemBattleSkill.MemIsPlay);
        EXPECT_EQ(banner("BMSkill")->shown(), type == 1);
    }
}

TEST_F(BattleBars, BossesAreAnnouncedOnlyWhileTheyStand) {
    awaitCommand();
    auto &fallen = *battle().MemCharData[0], &next = *battle().MemCharData[1];
    fallen.MemBoss = next.MemBoss = true;
    fallen.MemChrStatus.MemHp = 0;
    battle().banners->MemBossAppear.Play();
    EXPECT_EQ(banner("sfx-ui@boss/boss_01/front/label")->get<Label>()->text(), next.record->MemName.localized());
}

TEST_F(BattleBars, QuestDialoguesBelongToTheirWave) {
    const auto talks = [](const QuestData& quest) { return quest.m_DungoenID && quest.WaveStart[1]; };
    const auto quest = std::find_if(tables().MemDungeonQuestData.begin(), tables().MemDungeonQuestData.end(), talks);
    ASSERT_NE(quest, tables().MemDungeonQuestData.end());
    dungeonRun().SelectDungeon = quest->m_DungoenID;
    quests().ClearAllQuest();
    EXPECT_TRUE(DungeonTalks::questLines(1, false).empty());

    quests().m_AcceptQuestState[quest->m_ID];
    const auto lines = DungeonTalks::questLines(1, false);
    ASSERT_FALSE(lines.empty());
    EXPECT_EQ(static_cast<int>(lines.front().m_ID), quest->WaveStart[1]);
    EXPECT_EQ(lines.back().m_NextID, 0u);
    EXPECT_TRUE(DungeonTalks::questLines(4, false).empty());
    quests().ClearAllQuest();
}
}
