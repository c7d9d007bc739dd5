#include <gmock/gmock.h>

#include "app/news.h"
#include "features/arena/arena_popup_data.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/player.h"
#include "tests/game/sweep.h"

using testing::AnyOf, testing::ElementsAre;

namespace {
constexpr auto lobby = "CGUIArenaUI_Ready", opponents = "CGUIArenaUI_Ready_BattleUser",
               records = "CGUIArenaUI_Ready_BattleRecord", recordPopup = "CGUIArenaRecordPopup",
               userInfo = "CGUIArenaUserInfoPopup";

std::vector<ArenaData> players(int count) {
    std::vector<ArenaData> all;
    for (int rank = count; rank > 0; --rank)
        all.push_back({.UserPK = 100 + rank,
                       .Name = "Marzipan",
                       .Rank = rank,
                       .S_Rank = rank,
                       .LeaderSoldier_Code = 1017,
                       .Lv = 40 - rank,
                       .S_Score = 900 - rank});
    return all;
}

CArenaMatchData rival(int soldiers) {
    CArenaMatchData one{.PlayerName = "こたつ将軍", .PlayerLevel = 28, .PlayerRank = 12, .FormationLevel = 3};
    for (int place = 0; place < soldiers; ++place)
        one.DuelUserSoldier[place] = {
            .SoldierPK = place + 1, .SoldierCode = 2091, .Level = place, .Level2 = 20 + place, .Place = place};
    return one;
}

// Four records, from the top: an attack won, an attack lost, a defence won, a defence lost.
void fourRecords() {
    C2G_ARENA_BATTLERECORD_ACK ack;
    for (int kind = 3; kind >= 0; --kind) {
        auto& record = ack.RecordList.emplace_back();
        record.username = "Hazel";
        record.AnotherUser_LeaderSoldier_Code = 2091;
        record.battletype = kind / 2;
        record.battlereward = kind % 2;
        record.rankgap = kind * 7;
        record.addscore = 18;
        record.battletime = serverNow() - std::chrono::minutes(kind * 700);
    }
    arena().BattleRecordSaveData(ack);
}

void dailyRanking() {
    arena().rankings.MemTapNum = 2;
    arena().TopRankSaveData({.TopRankList = players(5)});
}

const SweepCase known[] = {{lobby, [] { arena().SelectMatchUserData({.TopRankList = players(6), .MaxCount = 60}); }},
                           {"CGUIArenaUI_Ready_DailyRank", dailyRanking},
                           {opponents, [] { return Value(players(9)); }},
                           {records, fourRecords},
                           {recordPopup, fourRecords},
                           {"CGUIArenaUI_Ready_CharInfo", [] { return Value(rival(5)); }},
                           {userInfo,
                            [] {
                                return Value(CArenaPopupData{rival(3), [] {}, "OK"});
                            }},
                           {"CGUIArenaRuleInfoPopup", [] { return Value(30); }}};

struct ArenaWindows : Lobby {
    ArenaWindows() { enterLobby(); }
    ~ArenaWindows() override { arena().DestroyInst(); }

    std::vector<int> ranksOffered() {
        std::vector<int> ranks;
        for (int slot = 0; slot < 3; ++slot)
            if (const auto card = fmt::format("Body/Grid/User{}", slot); isVisible(opponents, card))
                ranks.push_back(std::stoi(text(opponents, card + "/Rank/Value")));
        return ranks;
    }
};
}

TEST_F(ArenaWindows, FirstVisitShowsThePageCount) {
    arena().SelectMatchUserData({.TopRankList = players(50), .MaxCount = 101});
    advance();
    EXPECT_EQ(text(lobby, "Rank/Page"), "1 / 3");
    EXPECT_EQ(text(lobby, "Mine/Score/Value"), "-- 点") << "before the first battle, no score must be shown";
}

TEST_F(ArenaWindows, RankingCanBeResetWhileItScrolls) {
    arena().SelectMatchUserData({.TopRankList = players(50), .MaxCount = 50});
    advance(0.5f);
    Ref<ScrollView>(at(lobby, "Rank/Body/Scroll"))->springTo(3000);
    arena().SelectMatchUserData({});
    World::step(1 / 30.f);  // scrolls for a frame before the lobby opens again
    advance();
    EXPECT_TRUE(isVisible(lobby, "Rank/Body/Empty"));
}

TEST_F(ArenaWindows, PageChangesOnlyWhenItsDataHasArrived) {
    arena().SelectMatchUserData({.TopRankList = players(50), .MaxCount = 101});
    advance(0.5f);
    for (int refused = 0; refused < 2; ++refused) {
        tap(lobby, "Rank/Btn_Right");
        EXPECT_EQ(arena().rankings.MemPageNum, 2);
        EXPECT_EQ(text(lobby, "Rank/Page"), "1 / 3");
    }
    arena().TopRankSaveData({.TopRankList = players(50), .MaxCount = 101});
    EXPECT_EQ(text(lobby, "Rank/Page"), "2 / 3");
}

TEST_F(ArenaWindows, EmptyPageLeadsBackToTheLastPageWithPlayers) {
    arena().SelectMatchUserData({.TopRankList = players(50), .MaxCount = 200});
    arena().rankings.MemPageNum = 4;
    arena().TopRankSaveData({.MaxCount = 60});
    advance(0.5f);
    tap(lobby, "Rank/Btn_Left");
    EXPECT_EQ(arena().rankings.MemPageNum, 2);
}

TEST_F(ArenaWindows, EachThirdOfTheListGivesOneOpponentWithoutRepeats) {
    windows.OpenWindow(opponents, players(9));
    advance(0.5f);
    auto all = ranksOffered();
    EXPECT_THAT(all, ElementsAre(AnyOf(1, 2), AnyOf(4, 5), AnyOf(7, 8)));
    for (int again = 0; again < 2; ++again) {
        tap(opponents, "Body/Btn_Refresh");
        std::ranges::copy(ranksOffered(), std::back_inserter(all));
    }
    EXPECT_THAT(all, testing::UnorderedElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9));
}

TEST_F(ArenaWindows, FewerThanThreeOpponentsAreAllShown) {
    windows.OpenWindow(opponents, players(5));
    advance(0.5f);
    tap(opponents, "Body/Btn_Refresh");
    EXPECT_THAT(ranksOffered(), ElementsAre(4, 5));
    windows.OpenWindow(opponents, players(0));
    advance();
    EXPECT_THAT(ranksOffered(), ElementsAre());
}

TEST_F(ArenaWindows, AttackNeedsATeamAnOpenArenaAndEnoughCrystals) {
    auto& team = roster().GetFormation(Common::eFormationSlot::ArenaAtt);
    const auto popupText = [this] {
        advance(0.5f);
        const auto* popup = CPopupManager::GetInst().popup();
        return popup ? popup->MemBody : "";
    };
    const auto attack = [&] {
        CPopupManager::GetInst().ClosePopup();
        windows.OpenWindow(opponents, players(3));
        advance(0.5f);
        tap(opponents, "Body/Grid/User1/Button");
        return popupText();
    };
    team = {};
    EXPECT_EQ(attack(), GetString(840));  // the formation is empty

    team = CArenaDataManager::firstDefence();
    arena().MemArenaData.AtkCount = 0;
    player().FreeCash = player().BuyCash = 0;
    const auto offer = attack();
    EXPECT_THAT(offer, testing::HasSubstr(GetString(3462)));  // the price in crystals
    tap("CPopup", "PopupBg/OkBtn");
    EXPECT_THAT(popupText(), testing::Not(AnyOf(offer, "")))
        << "without crystals, another message must say why the attack is refused";
    EXPECT_TRUE(windows.isOpen(opponents));

    createConnection();
    EXPECT_EQ(attack(), offer);
    News::dayBegan.announce({});
    tap("CPopup", "PopupBg/OkBtn");
    const auto battle = pendingRequest<C2G_ARENA_BATTLESTART_REQ>();
    EXPECT_TRUE(battle && !battle->SpendCarat)
        << "an attack must be free if a new day began while the question was open";
    server().DestroyInst();

    CTimeManager::GetInst().SetServerTime(DateTime(2024, 5, 1, 0, 30).ticks);
    EXPECT_EQ(attack(), GetString(983));  // the arena is closed
    EXPECT_FALSE(windows.isOpen(opponents));
}

TEST_F(ArenaWindows, RecordsShowRankChangesOnlyForSuccessfulAttacks) {
    fourRecords();
    advance();
    // x: the mark is visible in this row; .: it is hidden. A lost defence is a successful attack by the other player.
    const std::string marks[] = {"Result/Win", "Result/Win/Number", "Result/Lose", "Result/Lose/Number", "Score_Text"};
    for (int row = 0; std::string expected : {"xx..x", "..x..", "x...x", "..xx."}) {
        std::string shown;
        for (auto& mark : marks)
            shown += isVisible(records, fmt::format("Body/Scroll/Grid/item index:{}/{}", row, mark)) ? 'x' : '.';
        EXPECT_EQ(shown, expected) << "wrong marks are visible in row " << row;
        ++row;
    }
}

TEST_F(ArenaWindows, NewDayAndNewSeasonRefreshTheOpenLobby) {
    createConnection();
    arena().SelectMatchUserData({});
    advance(0.5f);
    EXPECT_EQ(text(lobby, "Mine/Attacks/Value"), "0回");
    for (const bool newSeason : {false, true}) {
        News::dayBegan.announce({.NextArenaTime = arena().MemEndArenaTime + std::chrono::weeks(newSeason)});
        advance();
        EXPECT_EQ(text(lobby, "Mine/Attacks/Value"), "5回");
        EXPECT_EQ(pendingRequest<C2G_ARENA_ENTER_REQ>().has_value(), newSeason);
    }
    server().DestroyInst();
}

TEST_F(ArenaWindows, NewRecordIsMarkedUntilTheRecordsAreOpened) {
    arena().SelectMatchUserData({});
    arena().ChackRecord = true;
    advance(0.5f);
    EXPECT_TRUE(isVisible(lobby, "Btn_Record/New"));
    fourRecords();
    advance(0.5f);
    EXPECT_FALSE(arena().ChackRecord);
}

TEST_F(ArenaWindows, RecordPopupOpensThePlayersInfo) {
    fourRecords();
    windows.OpenWindow(recordPopup);
    advance(0.5f);
    tap(recordPopup, "Body/Scroll/Grid/item index:0");
    advance(0.5f);
    tap(userInfo, "Body/Btn_BattleList");
    EXPECT_FALSE(windows.isOpen(userInfo));

    windows.OpenWindow(userInfo, CArenaPopupData{rival(9)});
    advance();
    EXPECT_EQ(text(userInfo, "Body/Soldiers/Char_Icon4/Amount"), "Lv.24")
        << "the fifth place must show the fifth soldier, and a sixth one must be left out";
}
