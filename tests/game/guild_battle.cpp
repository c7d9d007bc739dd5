// The guild battle: its zones and ranking, and how fights for a zone end. Tests only what the walks don't cover.
#include <gmock/gmock.h>

#include "app/news.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/loading.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"
#include "tests/game/sweep.h"

using Common::eFormationSlot;
using testing::ElementsAre;
using ZoneStatus = CGuildBattleManager::ZoneStatus;

namespace {
constexpr std::int64_t own = 7, theirs = 8;  // keys of the guilds

SGuildBattleSoldier defender(std::int64_t pk, int code, int place, int hp = 100) {
    return {.PK = pk, .Code = code, .Level = 20, .Place = static_cast<std::int8_t>(place), .Hp = hp};
}
// `holder` 0: nobody holds the zone, and for `protectedSeconds`, only `guild` can take it. `minutesAgo` below 0: the
// zone is under attack.
SGuildOccupyInfo zone(int point, std::int64_t guild = 0, std::int64_t holder = 0, int minutesAgo = 0,
                      int protectedSeconds = 0) {
    return {point, guild, holder, serverNow() - std::chrono::minutes(minutesAgo),
            serverNow() + std::chrono::seconds(protectedSeconds)};
}

// Sets up a guild battle that began `hoursAgo` and lasts ten hours. The player holds zone 3. `result` is the
// player's: 0 undecided, 1 lost, 2 won.
void setUpGuildBattle(int hoursAgo = 2, int result = 0) {
    const auto me = player().userpk;
    guildBattle().DestroyInst();
    auto& battle = guildBattle();
    battle.SetBattleTime({serverNow() - std::chrono::hours(hoursAgo), serverNow() + std::chrono::hours(10 - hoursAgo)});
    battle.SetFightKeys(2, 5);
    battle.SetGuildBattleInfo(
        {{own, "The Hedge Club", 5, 6, 12, 3, 1, 81204, 2, static_cast<std::uint8_t>(result), 9120},
         {theirs, "七転び八起き会", 18, 8, 9, 6, 0, 64012, 4, static_cast<std::uint8_t>(result ? 3 - result : 0),
          7744}},
        {{me, "Mirabel", 34, 1015}, {11, "Thistle", 33, 1024}, {12, "こたつ将軍", 29, 1056}, {13, "Wren", 27, 1063}});
    battle.SetOccupy(
        {zone(1, theirs, 21, 30), zone(2, own, 11, 12), zone(3, own, me, 9), zone(4, theirs, 22, -5),
         zone(5, theirs, 0, 0, 34), zone(6), zone(7, own), zone(8, theirs, 23, 41), zone(9, own, 12, 3), zone(10)},
        2144, 3020);
    battle.SetRankInfo({{"The Last Log", 1, 13, 700},
                        {"Second Breakfast", 12, 3, 100},
                        {"The Hedge Club", 5, 6, 500},
                        {"七転び八起き会", 18, 8, 500},
                        {"Night Watch", 9, 11, 0}});
}
void setUpDefence(int zone) {
    setUpGuildBattle();
    guildBattle().MemMapIdx = zone;
    const auto holder = guildBattle().GetSelectGuildBattleInfo().user_pk;
    if (holder)
        guildBattle().SetDefence({.user_pk = holder,
                                  .nickname = "石橋たたき",
                                  .Soldier = {defender(1, 1024, 1), defender(2, 1015, 3, 25), defender(3, 1054, 4, 70),
                                              defender(4, 1044, 6), defender(5, 1033, 8, 3)}});
    else
        guildBattle().SetDefence({});
}
const SweepCase swept[] = {{"CNGUIGuildBattleReadyUI", [] { setUpGuildBattle(); }},
                           {"CNGUIGuildBattleReadyUI", [] { setUpGuildBattle(11, 2); }},
                           {"CGUIGuildBattleReady_DirectionUI", [] { setUpGuildBattle(11, 1); }},
                           {"CNGUIGuildBattleEnterUI", [] { setUpGuildBattle(); }},
                           {"CGUIGuildBattleEnterUI_Popup", [] { setUpDefence(0); }},
                           {"CGUIGuildBattleEnterUI_Popup", [] { setUpDefence(5); }},
                           {"CGUIGuildBattleRankPopup", [] { setUpGuildBattle(); }},
                           {"CGUIGuildBattleFormationAttack", [] { setUpDefence(0); }},
                           {"CNGUIMonologueWin", [] { return Value(0); }},
                           {"CNGUIMonologueWin", [] { return Value(1); }}};

struct GuildBattles : Battle {
    GuildBattles() {
        createConnection();
        roster().SetFormation(eFormationSlot::GuildBattleAtt, {roster().MemLeaderServerID});
        setUpGuildBattle();
    }
    ~GuildBattles() override {
        leaveBattle();
        guildBattle().DestroyInst();
        server().DestroyInst();
    }

    void attack(std::vector<SGuildBattleSoldier> defenders) {
        guildBattle().MemMapIdx = 0;
        guildBattle().SetDefence({.user_pk = 21, .Soldier = std::move(defenders)});
        startBattle<CFrameLoad_GuildBattle>();
    }
    bool waitForFirstTurn() {
        return within(20, [] { return battle().MemNowTurn > 0; });
    }
    static void pressOk() { CPopupManager::GetInst().popup()->MemOkdelegate(*World::root().children()[0]); }
};
}

TEST_F(GuildBattles, StatusOfAZoneDependsOnItsHolderAndTheTime) {
    const std::pair<int, ZoneStatus> cases[] = {{1, ZoneStatus::theirs},
                                                {3, ZoneStatus::ours},
                                                {5, ZoneStatus::reserved},
                                                {6, ZoneStatus::open},
                                                {7, ZoneStatus::open}};
    const auto& battle = guildBattle();
    for (auto [point, status] : cases)
        EXPECT_EQ(battle.statusOf(battle.MemOccupyInfo[point - 1]), status) << "zone " << point;
    EXPECT_TRUE(battle.IsMyOccupyInfo());
    EXPECT_EQ(std::pair(battle.zonesHeld(0), battle.zonesHeld(1)), std::pair(3, 3));
    EXPECT_EQ(battle.score(0), 2144 + 4 * (12 + 9 + 3));
    EXPECT_EQ(battle.score(1), 3020 + 4 * (30 + 41)) << "zones under attack must neither gain nor lose points";

    guildBattle().SetOccupy({zone(11, own), zone(0, own), zone(6, own, 13)}, 0, 0);
    EXPECT_EQ(std::exchange(warnings, {}).size(), 2u);
    EXPECT_EQ(std::pair(battle.zonesHeld(0), battle.zonesHeld(1)), std::pair(4, 3))
        << "the other zones must keep their holders";
}

TEST_F(GuildBattles, GuildsWithTheSamePointsShareARank) {
    std::vector<int> ranks;
    for (auto& guild : guildBattle().MemRankInfo) ranks.push_back(guild.Rank);
    EXPECT_THAT(ranks, ElementsAre(1, 2, 2, 3, 4));
}

TEST_F(GuildBattles, DefendersKeepAndReportTheirRemainingHealth) {
    attack({defender(1, 1024, 4, 40), defender(702, 424242, 3), defender(3, 1015, 1)});
    EXPECT_EQ(std::exchange(warnings, {}).size(), 1u) << "an unknown defender must be reported once";
    ASSERT_TRUE(battle().find(1)) << "the defenders must be there before the attackers arrive";
    ASSERT_TRUE(waitForFirstTurn());
    const auto& hurt = battle().find(1)->MemChrStatus;
    EXPECT_LE(hurt.MemHp, hurt.MemMaxHp * 0.4f);
    battle().MemSecond = Define::GuildBattleEndTIME + 2;
    ASSERT_TRUE(runUntilDecided());
    const auto report = pendingRequest<C2G_GUILD_BATTLE_OCCUPY_REQ>();
    ASSERT_TRUE(report && report->OccupyType == 4 && report->OccupyPoint == 1);  // 4: the fight was lost
    EXPECT_EQ(report->Hp.size(), 2u);
    EXPECT_LE(report->Hp[0], 40) << "the defenders' health must be reported in the order in which the server sent them";
}

TEST_F(GuildBattles, ResultWaitsForTheNoticeOrAReconnect) {
    const C2G_GUILD_BATTLE_OCCUPY_NTF notice{.GuildOccupyInfo = {zone(1, own)}};
    for (const bool reconnect : {false, true}) {
        attack({});
        receive(notice);
        ASSERT_TRUE(within(20, [] { return battleFrame().MemSendBattleRewardReq; }));
        receive(notice);
        advance(1);
        EXPECT_FALSE(windows.isOpen("CGuildBattleVictory"))
            << "a notice that arrives before the response must not show the victory";
        receive(C2G_GUILD_BATTLE_OCCUPY_ACK{.OccupyPoint = 1});
        EXPECT_EQ(popupText(), "");
        if (reconnect)
            News::reconnected.announce();
        else
            receive(notice);
        ASSERT_TRUE(within(2, [&] { return windows.isOpen("CGuildBattleVictory"); }));
        navi().MemReturnTwon = Common::eReturnTown::None;
        windows.ALLCloseWindow();
        EXPECT_TRUE(frames().ChangingScene());
        EXPECT_EQ(navi().MemReturnTwon, Common::eReturnTown::GuildBattle);
        frames().ChackProcessInit();
        leaveBattle();
    }
}

TEST_F(GuildBattles, RefusedResultOrEndOfTheGuildBattleLeadsToTheTown) {
    attack({});
    ASSERT_TRUE(within(20, [] { return battleFrame().MemSendBattleRewardReq; }));
    receive(C2G_GUILD_BATTLE_OCCUPY_ACK{.Result = ERR_GUILD_BATTLE_NOT_OCCUPY_TIME});
    pressOk();
    EXPECT_TRUE(frames().ChangingScene());
    frames().ChackProcessInit();
    CPopupManager::GetInst().DestroyInst();

    attack({defender(1, 1024, 1)});
    ASSERT_TRUE(waitForFirstTurn());
    server().MemDisconnectCheck.clear();
    guildBattle().BattleEndTime = serverNow();
    advance(0.2f);
    EXPECT_EQ(popupText(), GetString(2624));
    windows.ClouseWindow("PopupAllClose");  // as after a reconnect
    advance(0.2f);
    EXPECT_EQ(popupText(), GetString(2624)) << "the message about the end must open again if it was closed";
    EXPECT_FALSE(pendingRequest<C2G_GUILD_BATTLE_OCCUPY_REQ>());
    pressOk();
    EXPECT_TRUE(frames().ChangingScene());
    frames().ChackProcessInit();
    CPopupManager::GetInst().DestroyInst();

    setUpGuildBattle();
    attack({});
    ASSERT_TRUE(within(20, [] { return battleFrame().MemSendBattleRewardReq; }));
    guildBattle().BattleEndTime = serverNow();
    EXPECT_TRUE(guildBattle().hasJustEnded());  // as if the town had noticed the end while the team was setting out
    advance(0.2f);
    receive(C2G_GUILD_BATTLE_OCCUPY_ACK{.Result = ERR_GUILD_BATTLE_NOT_OCCUPY_TIME});
    receive(C2G_GUILD_BATTLE_OCCUPY_NTF{});
    EXPECT_EQ(popupText(), GetString(2624))
        << "a result that arrives after the end must not replace the message about the end";
    EXPECT_FALSE(windows.isOpen("CGuildBattleVictory"));
    pressOk();
    EXPECT_TRUE(frames().ChangingScene());
    frames().ChackProcessInit();
}

TEST_F(GuildBattles, PauseWindowClosesWhenTimeRunsOut) {
    attack({defender(1, 1024, 1)});
    ASSERT_TRUE(waitForFirstTurn());
    windows.OpenWindow("CGUIBattleStopWin");
    advance(0.1f);
    battle().MemSecond = Define::GuildBattleEndTIME + 0.5f;
    ASSERT_TRUE(within(3, [] { return battleFrame().IsEndGame(); }));
    EXPECT_FALSE(windows.isOpen("CGUIBattleStopWin"));
    EXPECT_GT(Clock::speed(), 0);
}
