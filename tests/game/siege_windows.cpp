#include <gmock/gmock.h>

#include "app/news.h"
#include "features/siege/match_data.h"
#include "features/siege/requests.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/player.h"
#include "tests/game/sweep.h"

using Common::eFormationSlot::TownAtt, Common::eFormationSlot::TownDef1Wave;

namespace {
constexpr auto lobby = "CGUISiegeUI_Ready", records = "CGUISiegeUI_Ready_BattleRecord",
               theirTown = "CGUISiegeUI_Ready_CharInfo", townSieges = "CGUIMatchMain";

std::vector<Defence_SoldierData> team(int soldiers) {
    std::vector<Defence_SoldierData> all;
    for (std::int8_t place = 0; place < soldiers; ++place)
        all.push_back({7, 70 + place, 1014 + 10 * place, 30, 4, place});
    return all;
}

// Sets an opponent with this many soldiers. If there are several, the first one has a book with skill 4011.
void setOpponent(int soldiers, std::vector<SSiegeWeapon> weapons) {
    std::vector<Defence_SoldierItemData> items;
    if (soldiers > 1)
        items = {{.SPK = 70, .Item_Code = {10014, 40011}, .Item_Equiped_Type = {1, 4}, .Item_Enchant = {3, 0}}};
    sieges().SelectMatchConverter({.User_PK = 7,
                                   .User_Name = "こたつ将軍",
                                   .User_Level = 33,
                                   .User_BoardLevel = 12,
                                   .Def_Unit = weapons,
                                   .Atk_Unit = weapons,
                                   .ExpectScore = 16,
                                   .ExpectScoreL = 24,
                                   .Score = 1240},
                                  team(soldiers), items, 31);
}
const std::vector<SSiegeWeapon> fourWeapons{{1, 9, 1, 0}, {2, 0, 2, 1}, {3, 4, 1, 2}, {4, 10, 4, 3}};

// Three records against the same player. The list shows the last one first.
void threeRecords() {
    std::vector<SSiegeBattleRecord> all;
    for (int i = 0; i < 3; ++i)
        all.push_back({.anotheruser_pk = 7,
                       .username = "Marzipan",
                       .AnotherUser_Level = 30 + i,
                       .battletype = static_cast<std::int8_t>(i / 2),
                       .battlereward = static_cast<std::int8_t>(i % 2),
                       .battletime = serverNow() - std::chrono::hours(30 - 9 * i),
                       .SoldierList = team(3 + i),
                       .Def_Weapon = fourWeapons,
                       .Atk_Weapon = fourWeapons,
                       .AnotherUser_LeaderSoldier_Code = 1014,
                       .AddScore = 16 - 16 * i,
                       .BoardLevel = 1 + i,
                       .user_s_score = 1200});
    sieges().BattleRecordData(all);
}

std::vector<SiegeData> besiegers(int count) {
    std::vector<SiegeData> all;
    for (int rank = 1; rank <= count; ++rank)
        all.push_back({.UserPK = rank,
                       .Name = "Hazel",
                       .Rank = rank,
                       .LeaderSoldier_Code = 1017,
                       .Score = 3100 - 300 * rank,
                       .Level = 40});
    return all;
}
void receiveRanking(int count = 60) {
    sieges().MyDataUpdate({.Siege_AtkWinCount = 3,
                           .Siege_AtkLoseCount = 9,
                           .MyRank = {1210, 44},
                           .TopRankList = besiegers(6),
                           .MaxCount = count});
}

void setDefence() {
    auto& town = CTownUnitManager::GetInst();
    town.SetDefUnitList(std::vector<SSiegeDefWeapon>{{1, 7, 1}, {2, 0, 1}, {3, 0, 2}});
    town.GetDefUnitSlot = {1, 0, 3, 2};
    Formation five{};
    for (int place = 0; auto& [key, soldier] : roster().MemSoldierData)
        if (place < 5) five[place++] = key;
    roster().SetFormation(TownAtt, five);
}

const SweepCase known[] = {{lobby,
                            [] {
                                receiveRanking();
                                Prefs::set(player().Nick + "_WeekType",
                                           0);  // the kind of week has been announced before
                            }},
                           {records, threeRecords},
                           {theirTown, [] { setOpponent(5, fourWeapons); }},
                           {"CGUIMatchRecordPopup", threeRecords},
                           {townSieges,
                            [] {
                                setDefence();
                                sieges().SerchTime = sieges().ReAttTime = {};
                            }},
                           {townSieges,
                            [] {
                                setDefence();
                                setOpponent(4, fourWeapons);
                                sieges().SerchTime = serverNow() + std::chrono::minutes(4);
                                sieges().MatchDataSelect(serverNow(), 2);
                            }},
                           {"CGUIMatchDuelInfo", [] { setOpponent(5, fourWeapons); }},
                           {"CGUIUnitInfoPopup",
                            [] {
                                setDefence();
                                return Value(std::uint32_t{4032});
                            }},
                           {"CGUIDuelUnitInfoPopup",
                            [] {
                                return Value(CServerMatchUnitData{3032, 7, 1});
                            }},
                           {"CGUIDuelSoldierInfoPopup",
                            [] {
                                setOpponent(5, fourWeapons);
                                return Value(sieges().GetDefensePlayerData().DuelUserData.DuelUserSoldier[0]);
                            }},
                           {"CGUIMatchRankPopup", [] { receiveRanking(); }},
                           {"CGUIMatchRecordInfoPopup", [] { return threeRecords(), Value(1); }},
                           {"CGUIMatchAttUserInfoPopup", [] { return threeRecords(), Value(1); }},
                           {"CGUIMatchDefUserInfoPopup", [] { return threeRecords(), Value(0); }}};

struct SiegeWindows : Lobby {
    SiegeWindows() { enterLobby(); }
    ~SiegeWindows() override { sieges().DestroyInst(); }
};
}

TEST_F(SiegeWindows, NextOpponentReplacesThePreviousOneCompletely) {
    setOpponent(5, fourWeapons);
    const auto& opponent = sieges().GetDefensePlayerData();
    EXPECT_NE(opponent.DuelUserData.DuelUserSoldier[0].ItemPasSkillCode[0], 0);
    setOpponent(1, {{1, 0, 1, 2}});
    const auto& soldier = opponent.DuelUserData.DuelUserSoldier[0];
    EXPECT_EQ(std::pair(soldier.ItemPasSkillCode[0], soldier.ItemState[0]), std::pair(0u, 0.f));
    EXPECT_EQ(opponent.DuelUserData.DuelUserSoldier[1].SoldierCode, 0);
    EXPECT_EQ(std::pair(opponent.DEF_DuelUserUnit[0].UnitCode, opponent.DEF_DuelUserUnit[2].UnitCode),
              std::pair(0, 4011));
}

TEST_F(SiegeWindows, InvalidSiegeWeaponsAreLeftOut) {
    setOpponent(1,
                {{1, 0, 1, 0}, {7, 0, 1, 1}, {2, 0, 9, 1}, {3, 0, 1, 4}, {3, 0, 1, -1}, {4, 0, 1, 0}, {-1, 0, 1, 2}});
    EXPECT_EQ(std::exchange(warnings, {}).size(), 12u)
        << "each of the six invalid weapons must be reported for both sides";
    for (int place = 0; auto& unit : sieges().GetDefensePlayerData().ATK_DuelUserUnit)
        EXPECT_EQ(unit.UnitCode, place++ ? 0 : 3011);
}

TEST_F(SiegeWindows, SiegesPauseInTheFirstHourOfAMonday) {
    const struct {
        DateTime now;
        bool isPause;
    } cases[] = {{{2024, 5, 5, 23, 59}, false},
                 {{2024, 5, 6}, true},
                 {{2024, 5, 6, 0, 59}, true},
                 {{2024, 5, 6, 1}, false},
                 {{2024, 5, 13, 0, 30}, true}};
    constexpr int noSiege = 0, weeklyPause = 3;  // results of EffectChack()
    for (auto& one : cases) {
        CTimeManager::GetInst().SetServerTime(one.now.ticks);
        EXPECT_EQ(std::pair(sieges().MatchInitTimeState(), sieges().EffectChack()),
                  std::pair(one.isPause, one.isPause ? weeklyPause : noSiege))
            << "wrong state in case " << &one - cases;
    }
}

TEST_F(SiegeWindows, RankingStaysIfTheRequestForAnotherTabCannotBeSent) {
    receiveRanking(101);
    windows.OpenWindow(lobby);
    advance(4);  // until the announcement of the week has ended
    EXPECT_EQ(text(lobby, "Rank/Page"), "1 / 3");
    tap(lobby, "Rank/Tabs/Tab_3");  // the request isn't sent: there is no connection
    EXPECT_EQ(text(lobby, "Rank/Page"), "1 / 3");
    tap(lobby, "Rank/Btn_Right");
    sieges().MatchTopRankingView({.TopRankList = besiegers(2), .MaxCount = 101});
    EXPECT_EQ(text(lobby, "Rank/Page"), "2 / 3");
    EXPECT_TRUE(sieges().rankings.lists[CMatchData::lastWeek].players.empty());
}

TEST_F(SiegeWindows, NewKindOfWeekIsAnnouncedOnce) {
    const auto announcementOf = [&](int kind) {
        sieges().MemCheckWeek = static_cast<std::int8_t>(kind);
        windows.OpenWindow(lobby);
        advance(0.5f);
        std::string shown;  // the number of the kind of week
        for (auto* number : {"0", "1"})
            if (isVisible(lobby, std::string("Week_") + number)) shown += number;
        advance(3);
        EXPECT_FALSE(isVisible(lobby, "Week_0") || isVisible(lobby, "Week_1"))
            << "the announcement of the week must disappear by itself";
        windows.ClouseWindow(lobby);
        advance();
        return shown;
    };
    receiveRanking();
    EXPECT_EQ(announcementOf(0), "0");
    EXPECT_EQ(announcementOf(0), "");
    EXPECT_EQ(announcementOf(1), "1");
    EXPECT_EQ(announcementOf(1), "");
}

TEST_F(SiegeWindows, OpenLobbyRequestsTheDataOfANewSeason) {
    createConnection();
    receiveRanking();
    windows.OpenWindow(lobby);
    advance(0.5f);
    EXPECT_FALSE(pendingRequest<C2G_SIEGE_MYDATA_REQ>());
    sieges().MemEndSiegeTime += std::chrono::weeks(1);
    advance();
    EXPECT_TRUE(pendingRequest<C2G_SIEGE_MYDATA_REQ>());
    server().DestroyInst();
}

TEST_F(SiegeWindows, LobbyRequestsNothingWhileASiegeBegins) {
    createConnection();
    receiveRanking();
    windows.OpenWindow(lobby);
    advance(0.5f);
    const auto requestsData = [&] {
        advance();
        return pendingRequest<C2G_SIEGE_MYDATA_REQ>().has_value();
    };
    MatchStart(0);
    sieges().MemEndSiegeTime += std::chrono::weeks(1);
    EXPECT_FALSE(requestsData()) << "the server would count the siege as lost";
    receive(C2G_SIEGE_STARTBATTLE_ACK{.MatchUser_Defence = {.User_PK = 7}, .MatchUser_Soldier = team(1)});
    EXPECT_FALSE(requestsData()) << "the server would count the siege as lost";
    server().DestroyInst();
}

TEST_F(SiegeWindows, NewDayRestoresAllSieges) {
    windows.CreateWindows(Common::eSceneID::Frame_Town_0);
    setDefence();
    sieges().MatchDataSelect({}, 2);
    windows.OpenWindow(townSieges);
    advance(0.5f);
    const std::string count = "RightBG/Name/Number_Text";
    EXPECT_EQ(text(townSieges, count), "4/6");
    News::dayBegan.announce({.NextSiegeTime = sieges().MemEndSiegeTime});
    advance();
    EXPECT_EQ(text(townSieges, count), "6/6");
}

TEST_F(SiegeWindows, EachRecordOpensTheOpponentOfItsSiege) {
    sieges().ChackRecord = true;
    threeRecords();
    advance(0.5f);
    EXPECT_FALSE(sieges().ChackRecord);
    const std::string row = "Body/Scroll/Grid/item index:";
    for (int index = 0; std::string scores : {"[FF3333]-16点", "[FF3333]0点", "[B5FF62]+16点"}) {
        EXPECT_EQ(text(records, row + std::to_string(index) + "/Score_Text"), scores);
        tap(records, row + std::to_string(index));
        advance(0.5f);
        EXPECT_EQ(text(theirTown, "Body/Level"), fmt::format("Lv.{}", 32 - index++));
        windows.ClouseWindow(theirTown);
        advance(0.5f);
    }
}

TEST_F(SiegeWindows, SearchNeedsADefendedTownAndEnoughGold) {
    windows.CreateWindows(Common::eSceneID::Frame_Town_0);
    constexpr int townIsUndefended = 943, opponentIsChosenLater = 96443;
    const auto messageOfSearch = [&] {
        CPopupManager::GetInst().ClosePopup();
        windows.ALLCloseWindow();
        windows.OpenWindow(townSieges);
        advance(0.5f);
        tap(townSieges, "RightBG/UserSerch/Sprite");
        return popupText();
    };
    roster().SetFormation(TownAtt, {});
    EXPECT_EQ(messageOfSearch(), GetString(townIsUndefended));
    setDefence();
    player().Gold = 99;
    EXPECT_THAT(messageOfSearch(),
                testing::Not(testing::AnyOf("", GetString(townIsUndefended), GetString(opponentIsChosenLater))));
    player().Gold = 100;
    EXPECT_EQ(messageOfSearch(), GetString(opponentIsChosenLater));
}

TEST_F(SiegeWindows, AttackTeamAlsoDefendsTheTown) {
    constexpr auto siegeTeam = "CGUIMatchFormationAttack";
    windows.CreateWindows(Common::eSceneID::Frame_Town_0);
    roster().SetFormation(TownDef1Wave, {});
    setDefence();
    openTownSieges();
    advance(0.5f);
    ASSERT_TRUE(windows.isOpen(townSieges));
    EXPECT_EQ(roster().GetFormation(TownDef1Wave), roster().GetFormation(TownAtt));

    tap(townSieges, "LeftBG/Btn/Btn_Formation");
    advance(0.5f);
    roster().GetFormation(TownAtt)[0] = 0;
    windows.ClouseWindow(siegeTeam);
    advance(0.5f);
    EXPECT_EQ(roster().GetFormation(TownDef1Wave), roster().GetFormation(TownAtt));
    navi().m_QuestNaviType = eQuestNaviType::Siege_Attack;
    tap(townSieges, "TopBar/Btn_Close");
    EXPECT_EQ(navi().m_QuestNaviType, eQuestNaviType::NONE) << "closing the window must end the hints of the quest";
}
