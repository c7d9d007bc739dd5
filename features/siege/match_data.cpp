#include "features/siege/match_data.h"

#include "app/time_manager.h"
#include "data/pauses.h"
#include "data/siege_rules.h"
#include "data/tables.h"
#include "engine/log.h"
#include "ui/open_window.h"

namespace {
constexpr auto lobbyWindow = "CGUISiegeUI_Ready";

std::vector<RankedPlayer> rankedSiege(const std::vector<SiegeData>& told) {
    std::vector<RankedPlayer> players;
    for (auto& one : told) {
        const auto* tier = tables().GetSiegeTierData(one.Score, one.Rank);
        players.push_back({.key = one.UserPK,
                           .name = one.Name.value_or(""),
                           .level = one.Level,
                           .leader = one.LeaderSoldier_Code,
                           .score = one.Score,
                           .rank = one.Rank,
                           .tier = tier ? tier->IconNum : -1});
    }
    return players;
}

// Leaves out engines of an unknown kind or rank, and those on a place that is taken or doesn't exist.
MatchEngines enginesOf(SiegeRules::Side side, const std::vector<SSiegeWeapon>& told) {
    MatchEngines engines;
    const auto& kinds = SiegeRules::kinds(side);
    for (auto& one : told) {
        if (one.Code == 0) continue;
        const bool known = one.Code > 0 && one.Code <= std::ssize(kinds);
        const auto code = known ? kinds[one.Code - 1] + one.Advance : 0;
        if (one.Advance < 1 || !tables().GetMercenaryData(code) || one.Place < 0 || one.Place >= std::ssize(engines) ||
            engines[one.Place].UnitCode) {
            Log::warning("a town has the unknown engine {} of rank {} on place {}", int{one.Code}, int{one.Advance},
                         int{one.Place});
            continue;
        }
        engines[one.Place] = {static_cast<std::int32_t>(code), one.Enchant, one.Place};
    }
    return engines;
}
}

// Clocks

bool CMatchData::MatchInitTimeState() const { return Pauses::weekly(serverNow()); }

int CMatchData::EffectChack() const {
    if (MatchInitTimeState()) return 3;
    if (GetMatchState < 2) return 0;
    return serverNow() < GetEndMatchTime ? 1 : 2;
}

void CMatchData::OpenOrUpdate() const {
    const bool goesOn = serverNow() < GetEndMatchTime;
    if (!windows().isOpen(lobbyWindow)) windows().OpenWindow(lobbyWindow, GetMatchState < 2 ? 0 : goesOn ? 1 : 2);
}

bool CMatchData::SerchUserDataChack() const { return serverNow() < SerchTime; }

void CMatchData::MatchDataSelect(DateTime attack, int attacks) {
    ReAttTime = attack + std::chrono::minutes(10);
    MatchAttCount = attacks;
}

void CMatchData::SaveTownDefFormationServer() { windows().OpenWindow("CGUIMatchMain"); }

// Rankings and records

void CMatchData::MyDataUpdate(const C2G_SIEGE_MYDATA_ACK& ack) {
    MemRank = ack.MyRank.RK;
    MemScore = ack.MyRank.SC;
    MemWinCount = ack.Siege_AtkWinCount;
    MemLoseCount = ack.Siege_AtkLoseCount;
    rankings.lists[season].set(rankedSiege(ack.TopRankList), ack.MaxCount);
}

void CMatchData::MatchTopRankingView(const C2G_SIEGE_RANKING_ACK& ack) {
    const auto tab = rankings.storePage(rankedSiege(ack.TopRankList), ack.MaxCount);
    if (auto* window = dynamic_cast<RankingView*>(openWindow<INGUIWin>(lobbyWindow)); window && tab)
        window->ChangeTap(*tab);
}

void CMatchData::BattleRecordData(const std::vector<SSiegeBattleRecord>& told) {
    MemRecordData.clear();
    for (auto one = told.rbegin(); one != told.rend(); ++one)
        MemRecordData.push_back(
            {.MatchData = {.DuelUserData = {.PlayerPK = one->anotheruser_pk,
                                            .PlayerName = one->username.value_or(""),
                                            .PlayerLevel = one->AnotherUser_Level,
                                            .PlayerRank = static_cast<int>(one->user_s_rank),
                                            .FormationTap = one->BoardType,
                                            .FormationLevel = one->BoardLevel,
                                            .LeaderCode = one->AnotherUser_LeaderSoldier_Code,
                                            .LeaderLevel = one->AnotherUser_LeaderSoldier_Level,
                                            .DuelUserSoldier =
                                                MatchSoldierSetting(one->SoldierList, one->SoldierItemList)},
                           .Score = one->user_s_score,
                           .ATK_DuelUserUnit = enginesOf(SiegeRules::Side::Siege, one->Atk_Weapon),
                           .DEF_DuelUserUnit = enginesOf(SiegeRules::Side::Garrison, one->Def_Weapon)},
             .battletype = one->battletype,
             .battlereward = one->battlereward,
             .battletime = one->battletime,
             .AddScore = one->AddScore});
    constexpr auto list = "CGUISiegeUI_Ready_BattleRecord";
    // The town's scene has a popup of its own for the records.
    windows().OpenWindow(windows().find(list) ? list : "CGUIMatchRecordPopup");
}

// The opponent

void CMatchData::SelectMatchConverter(const SiegeDefence& town, const std::vector<Defence_SoldierData>& soldiers,
                                      const std::vector<Defence_SoldierItemData>& items, std::int64_t rank) {
    MemLocalMatchData = {.DuelUserData = {.PlayerPK = town.User_PK,
                                          .PlayerName = town.User_Name.value_or(""),
                                          .PlayerLevel = town.User_Level,
                                          .PlayerRank = static_cast<int>(rank),
                                          .FormationTap = town.User_BoardType,
                                          .FormationLevel = town.User_BoardLevel,
                                          .LeaderCode = town.User_Leadersoldier_Code,
                                          .DuelUserSoldier = MatchSoldierSetting(soldiers, items)},
                         .Score = town.Score,
                         .WinPoint = town.ExpectScore,
                         .LossPoin = town.ExpectScoreL,
                         .ATK_DuelUserUnit = enginesOf(SiegeRules::Side::Siege, town.Atk_Unit),
                         .DEF_DuelUserUnit = enginesOf(SiegeRules::Side::Garrison, town.Def_Unit),
                         .defends = defends()};
}
