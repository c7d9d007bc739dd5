// Raids: the list of bosses, and how a battle ends. Tests only what the walks don't cover.
#include <gmock/gmock.h>

#include "app/asset_bundle.h"
#include "battle/effects/trigger_manager.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/raid_control.h"
#include "battle/test_battles.h"
#include "features/arena/arena_data_manager.h"
#include "features/raid/frame_raid.h"
#include "features/raid/loading.h"
#include "features/raid/raid_alram_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"
#include "tests/game/sweep.h"

using Common::eFormationSlot;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
constexpr int bossCode = 1000001;

// `state`: 0 the boss lives, 1 it is beaten, 2 the reward was collected. `joined` and `rewarded` are players.
SRaidRoomInfo roomInfo(std::int64_t key, std::uint8_t state = 0, std::vector<std::int64_t> joined = {},
                       std::vector<std::int64_t> rewarded = {}) {
    const auto now = serverNow();
    const int hp = static_cast<int>(tables().GetMercenaryData(bossCode)->MemHp);
    return {.BC = bossCode,
            .LV = 1,
            .Hp = state ? 0 : hp / 3 * 2,
            .MH = hp,
            .ET = now + std::chrono::minutes(90),
            .UP = key,
            .UL = 29,
            .UN = "こたつ将軍",
            .UC = std::move(joined),
            .RS = state,
            .PL = std::move(rewarded),
            .NK = 3,
            .MJ = 5,
            .MU = 30};
}

void someRaids() {
    const auto me = player().userpk;
    raids().setRooms({roomInfo(1, 1, {me}), roomInfo(2), roomInfo(3, 1, {me}, {me}), roomInfo(4, 1),
                      roomInfo(5, 0, {me}), roomInfo(6)});
    raids().RaidRewardUserList = {{7, 57, "こたつ将軍", 1056, 4, 31240, 1},
                                  {me, 27, "Mirabel", 1015, 2, 18011, 2},
                                  {8, 22, "Hazel", 1024, 5, 9020, 3},
                                  {9, 12, "Pip", 1033, 1, 440, 4},
                                  {10, 9, "Tansy", 1063, 1, 12, 5}};
    raids().GetRaidBossID = bossCode;
    raids().GetRaidBossLevel = 1;
}
Value raidRoom(std::int64_t key) {
    someRaids();
    return key;
}
const SweepCase swept[] = {{"CGUIRaidBossListWin", someRaids},
                           {"CGUIRaidBossBattleWin", [] { return raidRoom(2); }},
                           {"CGUIRaidBossBattleWin", [] { return raidRoom(1); }},
                           {"CGUIRaidFormationAttack", [] { return raidRoom(2); }},
                           {"CGUIRaidRewardListPopup", [] { return Value(bossCode); }},
                           {"CGUIRaidAppearWin", someRaids},
                           {"CRaidVictory", [] { return Value(18011); }},
                           {"CRaidLose", [] { return Value(18011); }}};

struct RaidBattle : Battle {
    static constexpr std::int64_t room = 9;
    static constexpr int raidIsOver = 2205;  // message: the battle no longer counts

    RaidBattle() {
        createConnection();
        raids().DestroyInst();
        roster().SetFormation(eFormationSlot::RaidDun, arena().firstDefence());
    }
    ~RaidBattle() override {
        leaveBattle();
        CTESTIntroRaid::GetInst().DestroyInst();
        raids().DestroyInst();
        server().DestroyInst();
    }

    void begin(const SRaidRoomInfo& info = roomInfo(room)) {
        raids().UpdateRoomInfo(info);
        raids().RoomPK = info.UP;
        startBattle<CFrameLoad_Raid>();
    }
    bool battleBegins() {
        return within(20, [] { return battle().MemNowTurn > 0; });
    }
    static CFrameRaid& raid() { return dynamic_cast<CFrameRaid&>(battleFrame()); }
    static CBattleChr& boss() {
        return CBattleChr::of(**std::ranges::find(battle().MemCharData, Common::Enemy, &Fighter::team));
    }
    // Returns the damage in the result that waits for a response. -1: there is no such result.
    int reportedDamage() {
        return pendingRequest<C2G_RAID_BATTLEEND_REQ>().value_or(C2G_RAID_BATTLEEND_REQ{.Damage = -1}).Damage;
    }

    // Announces that somebody has found a boss. The returned function tells how far the banner with this news has
    // risen.
    auto announceBoss() {
        World::find("FadeInOut")->show();
        const auto& banner = *World::find("FadeInOut/Camera/Anchor-Bottom/RaidAlram/Banner");
        advance();
        const float hidden = banner.place().y;
        CRaidAlramManager::SetAlram("Robin has woken Banefire!");
        return [&banner, hidden] { return banner.place().y - hidden; };
    }
};
}

TEST_F(RaidBattle, LobbyHighlightsRaidsToFightOrToCollect) {
    const auto me = player().userpk;
    const struct {
        SRaidRoomInfo room;
        bool highlighted;
    } cases[] = {{roomInfo(1), true},
                 {roomInfo(1, 1), false},
                 {roomInfo(1, 1, {me}), true},
                 {roomInfo(1, 1, {me}, {me}), false},
                 {roomInfo(1, 2, {me}), false}};
    for (auto& one : cases) {
        raids().setRooms({one.room});
        EXPECT_EQ(raids().CheckRaidBossRoom(), one.highlighted) << "wrong highlight in case " << &one - cases;
    }
    auto expired = roomInfo(1);
    expired.ET = now();
    raids().setRooms({expired});
    EXPECT_FALSE(raids().CheckRaidBossRoom()) << "a raid whose time is up must not be highlighted in the lobby";

    raids().setRooms({roomInfo(1, 0, {me}), roomInfo(2)});
    windows.OpenWindow("CGUIRaidBossBattleWin", std::int64_t{1});
    advance();
    receive(C2G_RAID_BATTLEEND_NTF{1, now() + std::chrono::hours(24)});
    const auto timeToCollectRewards = GetString(2158);
    EXPECT_EQ(text("CGUIRaidBossBattleWin", "RaidBossInfo/Info/Label_Name_02"), timeToCollectRewards)
        << "the open window must show at once that the raid has ended";
    windows.ALLCloseWindow();
    advance();
    EXPECT_TRUE(raids().IsNewRaidBossRoom());
    EXPECT_EQ(raids().GetRaidBossRoomData(1)->status(), RaidBossData::Status::toCollect);
    raids().SetRaidRewardBossRoomData(1, now());
    EXPECT_FALSE(raids().IsNewRaidBossRoom()) << "a raid whose reward was collected must not be marked as new";
    windows.OpenWindow("CGUIRaidBossBattleWin", std::int64_t{1});
    advance();
    receive(C2G_USER_DATA_RAID_ACK{});
    advance();
    EXPECT_FALSE(windows.isOpen("CGUIRaidBossBattleWin"))
        << "the window must close when its raid is missing in the new data";
    receive(C2G_RAID_SEARCH_ACK{});
    EXPECT_TRUE(raids().RaidRoomPKData.empty() && windows.waiting("CGUIRaidBossListWin"));
}

TEST_F(RaidBattle, ButtonsOfARaidThatIsNoLongerListedDoNothing) {
    for (int state : {0, 1}) {
        raids().setRooms({roomInfo(1, static_cast<std::uint8_t>(state), {player().userpk})});
        windows.OpenWindow("CGUIRaidBossBattleWin", std::int64_t{1});
        advance();
        receive(C2G_USER_DATA_RAID_ACK{});
        const auto* button = state ? "Body_Ready/Btn_Reward" : "Body_Ready/Btn_Ready";
        ASSERT_TRUE(Touch::tap(*at("CGUIRaidBossBattleWin", button)));
        World::step(1 / 30.f);  // handles the tap before the window's update can close the window
        advance();
        EXPECT_FALSE(windows.isOpen("CGUIRaidBossBattleWin") || windows.isOpen("CGUIRaidFormationAttack"));
    }
}

TEST_F(RaidBattle, UnknownBossesAreLeftOut) {
    auto unknown = roomInfo(1);
    unknown.BC = 9000001;
    raids().setRooms({unknown, roomInfo(2)});
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("9000001")));
    EXPECT_THAT(raids().RaidRoomPKData, ElementsAre(2));
}

TEST_F(RaidBattle, RankingIsSortedUnlessTheServerHasNumberedIt) {
    const std::vector<SRaidUser> rows{{.PK = 1, .DM = 10}, {.PK = 2, .DM = 30}, {.PK = player().userpk, .DM = 20}};
    raids().RaidBossRoomInfo({.RoomInfo = roomInfo(1), .RoomUserList = rows});
    EXPECT_EQ(raids().GetMyRankData()->Rank, 2);
    auto numbered = rows;
    for (auto& one : numbered) one.RR = 7;
    raids().RaidBossRoomInfo({.RoomInfo = roomInfo(1), .RoomUserList = numbered});
    EXPECT_EQ(raids().GetMyRankData()->Rank, 7);
}

TEST_F(RaidBattle, PlayerWithoutAttacksIsNotOfferedKeys) {
    player().KeyValue = 0;
    auto room = roomInfo(1);
    room.NK = 4;
    raids().RaidBossRoomInfo({.RoomInfo = room, .RoomUserList = {{.PK = player().userpk, .AC = 5}}});
    advance(0.5f);
    tap("CGUIRaidBossBattleWin", "Body_Ready/Btn_Ready");
    advance(0.5f);
    EXPECT_EQ(text("CGUIRaidFormationAttack", "InvenBG/Soldier_Promotion/Keys/Label"), "-4");
    tap("CGUIRaidFormationAttack", "InvenBG/Soldier_Promotion/Button");
    EXPECT_EQ(popupText(), GetString(2163));  // no attacks left
}

TEST_F(RaidBattle, CollectedRewardsAreListedAndTheirRoomIsMarked) {
    raids().setRooms({roomInfo(1, 0, {player().userpk})});
    raids().SetRaidRewardBossRoomData(1, now() + std::chrono::hours(24));
    raids().RoomPK = 1;
    raids().RaidRewardGet({.RewardCode_Damage = 6004, .RewardCode_Join = 3050});
    EXPECT_EQ(raids().GetRaidBossRoomData(1)->status(), RaidBossData::Status::collected);
    EXPECT_FALSE(raids().IsNewRaidBossRoom());
    const auto reward = [](int code) { return std::string(tables().GetMailRewardData(code)->Text.localized()); };
    const auto forJoining = GetString(2184), forDamage = GetString(2185), areInTheMailbox = GetString(2186);
    EXPECT_EQ(popupText(), reward(3050) + forJoining + "\n" + reward(6004) + forDamage + areInTheMailbox);
}

TEST_F(RaidBattle, BossKeepsItsDamageAndFallsInSlowMotion) {
    begin();
    ASSERT_TRUE(battleBegins());
    const auto& status = boss().MemChrStatus;
    EXPECT_EQ(status.MemMaxHp, static_cast<float>(roomInfo(room).MH));
    EXPECT_LE(status.MemHp, static_cast<float>(roomInfo(room).Hp));
    EXPECT_EQ(battle().MemTimeScale, CBattleManager::ARENA_SPEED);
    EXPECT_FALSE(windows.isOpen("CGUIBattle_BottomLeft_Turn"));

    ASSERT_TRUE(within(60, [] { return battle().MemRaidGauge > 0 && battle().IsEndAtkAni(); }));
    boss().MemChrStatus.MemHp = 1;
    receive(C2G_USER_DATA_RAID_ACK{{roomInfo(room, 0)}});  // as after a reconnect, when the room's data is new
    ASSERT_TRUE(within(60, [&] { return boss().fallen(); }));
    EXPECT_FALSE(battleFrame().IsEndGame());
    EXPECT_LT(Clock::speed(), 1);
    battle().MemSecond = Define::RaidEndTIME + 5;  // time runs out while the boss falls
    ASSERT_TRUE(within(5, [] { return battleFrame().IsEndGame(); }));
    EXPECT_EQ(battleFrame().outcome, IFrameBattle::Outcome::won);
    EXPECT_EQ(Clock::speed(), 1);
    EXPECT_EQ(reportedDamage(), roomInfo(room).Hp);

    receive(C2G_RAID_BATTLEEND_NTF{room, now()});  // caused by the player's own victory
    receive(C2G_RAID_BATTLEEND_ACK{});
    ASSERT_TRUE(within(10, [&] { return windows.isOpen("CRaidVictory"); }));
    EXPECT_EQ(popupText(), "");
    windows.ALLCloseWindow();  // as a lost connection does
    EXPECT_TRUE(frames().ChangingScene());
    frames().ChackProcessInit();
}

TEST_F(RaidBattle, LostBattleReportsItsDamage) {
    begin();
    ASSERT_TRUE(battleBegins());
    battle().MemRaidCumulateHP = 12.2f;
    for (auto* soldier : battle().MemFormationID[Common::Ally])
        if (soldier) soldier->MemChrStatus.MemHp = 1;
    ASSERT_TRUE(runUntilDecided());
    EXPECT_EQ(battleFrame().outcome, IFrameBattle::Outcome::lost);
    EXPECT_EQ(reportedDamage(), static_cast<int>(std::ceil(battle().MemRaidCumulateHP)));
    receive(C2G_RAID_BATTLEEND_ACK{});
    ASSERT_TRUE(within(10, [&] { return windows.isOpen("CRaidLose"); }));
    advance(3);
    for (auto* part : {"Damage", "Total"})
        EXPECT_EQ(text("CRaidLose", fmt::format("Ani/Board/{}/Value", part)), grouped(raid().damage())) << part;
}

TEST_F(RaidBattle, VictoryOfAnotherPlayerEndsTheBattleAsADefeat) {
    const C2G_RAID_BATTLEEND_NTF beaten{room, now()}, another{room + 1, now()};
    enum When { whileLoading, inBattle };
    for (const auto when : {whileLoading, inBattle}) {
        raids().UpdateRoomInfo(roomInfo(room));
        raids().RoomPK = room;
        if (when == whileLoading) {
            frames().ChangeSceneClass<CFrameLoad_Raid>(Common::eSceneID::Frame_Load, false,
                                                       Common::eSceneEffectType::NotFade, 0, 0);
            ASSERT_TRUE(within(20, [] { return dynamic_cast<CFrameLoad_Raid*>(frames().GetNowScene()); }));
            receive(beaten);
        } else {
            begin();
            ASSERT_TRUE(battleBegins());
            receive(another);
            advance();
            EXPECT_FALSE(battleFrame().IsEndGame());
            receive(beaten);
        }
        ASSERT_TRUE(within(40, [&] { return windows.isOpen("CRaidLose"); }))
            << (when == inBattle ? "in the battle" : "while the battle was loading");
        EXPECT_EQ(popupText(), GetString(raidIsOver));
        EXPECT_EQ(reportedDamage(), -1);
        EXPECT_EQ(raid().damage(), 0);
        CPopupManager::GetInst().ClosePopup();
        leaveBattle();
    }
}

TEST_F(RaidBattle, RefusedResultIsADefeatThatCanBeLeft) {
    for (const auto error : {ERR_RAIDTIMEOVER_END, ERR_RAID_ALREADYEND}) {
        begin();
        ASSERT_TRUE(battleBegins());
        boss().MemChrStatus.MemHp = 0;
        ASSERT_TRUE(runUntilDecided());
        receive(C2G_RAID_BATTLEEND_ACK{.Result = static_cast<std::uint16_t>(error)});
        ASSERT_TRUE(within(10, [&] { return windows.isOpen("CRaidLose"); }));
        EXPECT_EQ(popupText(), error == ERR_RAID_ALREADYEND ? GetString(raidIsOver) : "");
        CPopupManager::GetInst().ClosePopup();
        leaveBattle();
    }
}

// Tests two things that players can't reach: a raid with a formation for tests, which needs no server, and the button
// that ends the player's turn.
TEST_F(RaidBattle, FormationForTestsFightsWithoutTheServer) {
    auto& test = CTESTIntroRaid::GetInst();
    test.MemTest = true;
    test.MemAtkFormation = {1015, 0, 0, 0, 1056};
    startBattle<CFrameLoad_Raid>(false);
    ASSERT_TRUE(within(30, [] { return battleFrame().MemLoadLv == Common::eBattleProc::ATTACK_Wait; }));
    EXPECT_EQ(battle().MemCharData.size(), 3u);
    auto& stop = *CGUIBattleControl::GetInst().MemAttackStopBtn;
    stop.show();
    EXPECT_TRUE(Touch::tap(*stop.child("Button")));
    step();
    EXPECT_FALSE(stop.shown());
    EXPECT_EQ(battleFrame().MemLoadLv, Common::eBattleProc::BEFORE_ATTACK_BUFF);

    battle().MemLostProc = true;
    ASSERT_TRUE(within(20, [&] { return windows.isOpen("CRaidLose"); }));
    EXPECT_EQ(reportedDamage(), -1);
}

TEST_F(RaidBattle, TimeLimitIsTenMinutesOrLessIfTheRoomCloses) {
    const std::pair<int, int> cases[] = {{330, 330}, {7200, 600}, {-30, -30}};
    for (auto [left, limit] : cases) {
        auto info = roomInfo(room);
        begin(info);
        leaveBattle();
        info.ET = now() + std::chrono::seconds(left);
        begin(info);
        EXPECT_NEAR(*battleFrame().mode().seconds, limit, 5) << "the room closes in " << left << " seconds";
        if (left > 0) continue;
        ASSERT_TRUE(runUntilDecided());
        EXPECT_EQ(popupText(), GetString(2206));  // time is up
    }
}

TEST_F(RaidBattle, CloseUpOfASoldierHidesTheScenery) {
    begin();
    ASSERT_TRUE(battleBegins());
    auto& scenery = *CGUIRaidControl::GetInst().MemMapObj;
    auto& soldier =
        CBattleChr::of(**std::ranges::find_if(battle().MemCharData, [](auto* fighter) { return fighter->alive(); }));
    ASSERT_TRUE(within(20, [] { return battle().IsEndAtkAni(); }));
    soldier.skillSlot = 0;
    director().BattleCameraEffect(soldier, true, true, true);
    EXPECT_FALSE(scenery.shown());
    director().BattleCameraEffect(soldier, false, true, true);
    EXPECT_TRUE(scenery.shown());
    soldier.skillSlot = -1;
}

TEST_F(RaidBattle, ChatLinesDontCoverTheBossesPanel) {
    constexpr float narrowest = 1280;
    const auto* board = CLoadAssetBundle::GetInstance().LoadUI("battle_beast")->child("Board");
    const auto* line = Assets::builtin<Object>("scenes/raid")->child("UI Root/Camera_3/Anchor-TopRight/DisplayWin");
    ASSERT_TRUE(board && line);
    EXPECT_LT(board->place().x + board->size().x / 2, narrowest + line->place().x - line->size().x / 2);
}

TEST_F(RaidBattle, BattleStartsOnlyIfNothingPreventsIt) {
    constexpr auto team = "CGUIRaidFormationAttack", start = "InvenBG/Soldier_Promotion/Button";
    const auto me = player().userpk;
    const std::vector<RaidRankData> noRanking, noAttacksLeft{{.UserPK = me, .AttCount = 5}}, full(30, {.UserPK = 7});
    const Formation fullTeam = arena().firstDefence();
    const struct {
        Formation formation;
        std::uint8_t state;
        std::vector<RaidRankData> ranking;
        int message;                              // 0: the battle starts
    } cases[] = {{{}, 0, noRanking, 840},         // no soldiers
                 {fullTeam, 1, noRanking, 2181},  // the boss is beaten
                 {fullTeam, 0, full, 2182},       // too many players
                 {fullTeam, 0, noAttacksLeft, 2163},
                 {fullTeam, 0, noRanking, 0}};
    for (auto& one : cases) {
        roster().SetFormation(eFormationSlot::RaidDun, one.formation);
        raids().setRooms({roomInfo(room, one.state)});
        raids().RaidRewardUserList = one.ranking;
        player().KeyValue = 10;
        windows.OpenWindow(team, room);
        advance();
        EXPECT_FALSE(pendingRequest<C2G_RAID_BATTLESTART_REQ>());
        tap(team, start);
        EXPECT_EQ(popupText(), one.message ? GetString(one.message) : "");
        EXPECT_EQ(pendingRequest<C2G_RAID_BATTLESTART_REQ>().has_value(), one.message == 0);
        CPopupManager::GetInst().ClosePopup();
        advance();
        windows.ClouseWindow(team);
        advance();
    }
}

TEST_F(RaidBattle, ExpiredRaidIsReportedOnceAndRemovedFromTheList) {
    constexpr int raidIsClosed = 2164, rewardsComeByMail = 2189, none = 0;
    const std::pair<int, int> cases[] = {{0, raidIsClosed}, {1, rewardsComeByMail}, {2, none}};
    for (auto [state, message] : cases) {
        auto expired = roomInfo(room, static_cast<std::uint8_t>(state));
        expired.ET = now() + std::chrono::seconds(2);
        raids().setRooms({expired, roomInfo(room + 1)});
        for (auto* window : {"CGUIRaidBossListWin", "CGUIRaidBossBattleWin"}) {
            windows.OpenWindow(window, room);
            advance();
        }
        EXPECT_EQ(popupText(), "");
        advance(3);
        EXPECT_EQ(popupText(), message ? GetString(message) : "") << "wrong message for a room with state " << state;
        if (message) CPopupManager::GetInst().popup()->MemOkdelegate(*World::root().children()[0]);
        windows.ALLCloseWindow();
        advance();
        windows.OpenWindow("CGUIRaidBossListWin");
        advance();
        EXPECT_THAT(raids().RaidRoomPKData, ElementsAre(room + 1));
        windows.ALLCloseWindow();
        advance();
    }
}

TEST_F(RaidBattle, AttackThatIsUnderWayAtTheTimeLimitStillCounts) {
    begin();
    ASSERT_TRUE(battleBegins());
    ASSERT_TRUE(within(30, [] { return battle().MemRaidCumulateHP > 0; }));  // the first of several hits
    battle().MemSecond = Define::RaidEndTIME + 5;
    ASSERT_TRUE(runUntilDecided());
    const int damage = reportedDamage();
    advance(2);
    EXPECT_EQ(damage, static_cast<int>(std::ceil(battle().MemRaidCumulateHP)));

    begin();
    ASSERT_TRUE(battleBegins());
    ASSERT_TRUE(within(30, [] { return battle().MemRaidCumulateHP > 0; }));
    boss().MemChrStatus.MemHp = 1;
    battle().MemSecond = Define::RaidEndTIME + 5;
    ASSERT_TRUE(runUntilDecided());
    EXPECT_EQ(battleFrame().outcome, IFrameBattle::Outcome::won)
        << "a hit that beats the boss must count even if the time has just run out";
}

TEST_F(RaidBattle, NewsOfAnotherBossDoesntScrollTheRanking) {
    raids().UpdateRoomInfo(roomInfo(1));
    raids().RaidBossRoomInfo({.RoomInfo = roomInfo(1), .RoomUserList = std::vector<SRaidUser>(30)});
    advance();
    auto& ranking = *at("CGUIRaidBossBattleWin", "Body_Ready/Scroll")->get<ScrollView>();
    ranking.offset(300);
    receive(C2G_RAID_FIND_NTF{roomInfo(2)});
    EXPECT_EQ(ranking.offset(), 300);
    raids().RaidBossRoomInfo({.RoomInfo = roomInfo(1), .RoomUserList = std::vector<SRaidUser>(30)});
    advance();
    EXPECT_EQ(ranking.offset(), 0) << "opening the raid again must return the ranking to its top";
}

TEST_F(RaidBattle, BannerAboutANewBossDoesntCoverTheSkillsInABattle) {
    begin();
    ASSERT_TRUE(battleBegins());
    const auto risen = announceBoss();
    advance(1);
    EXPECT_EQ(risen(), 0);
}

TEST_F(RaidBattle, BannerAboutANewBossDisappearsEvenAfterALongFrame) {
    const auto risen = announceBoss();
    advance(2.5f);
    EXPECT_GT(risen(), 0);
    World::step(1);
    advance();
    EXPECT_EQ(risen(), 0);
}
