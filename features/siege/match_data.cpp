#include "features/siege/match_data.h"

#include "app/time_manager.h"
#include "data/pauses.h"
#include "data/siege_rules.h"
#include "data/tables.h"
#include "engine/log.h"
#include "ui/open_window.h"

namespace {
constexpr auto lobbyWindow = "CGUISiegeUI_Ready";

std::vector<RankedPlayer> rankedPlayers(const std::vector<SiegeData>& entries) {
    std::vector<RankedPlayer> players;
    for (auto& entry : entries) {
        const auto* tier = tables().GetSiegeTierData(entry.Score, entry.Rank);
        players.push_back({.key = entry.UserPK,
                           .name = entry.Name.value_or(""),
                           .level = entry.Level,
                           .leader = entry.LeaderSoldier_Code,
                           .score = entry.Score,
                           .rank = entry.Rank,
                           .tier = tier ? tier->IconNum : -1});
    }
    return players;
}

// Leaves out engines of an unknown kind or rank, and those on a place that is taken or doesn't exist.
MatchEngines enginesOf(SiegeRules::Side side, const std::vector<SSiegeWeapon>& weapons) {
    MatchEngines engines;
    const auto& kinds = SiegeRules::kinds(side);
    for (auto& weapon : weapons) {
        if (weapon.Code == 0) continue;
        const bool isKnown = weapon.Code > 0 && weapon.Code <= std::ssize(kinds);
        const auto code = isKnown ? kinds[weapon.Code - 1] + weapon.Advance : 0;
        if (weapon.Advance < 1 || !tables().GetMercenaryData(code) || weapon.Place < 0 ||
            weapon.Place >= std::ssize(engines) || engines[weapon.Place].UnitCode) {
            Log::warning("a town has an engine that is unknown or in a wrong place: code {}, rank {}, place {}",
                         int{weapon.Code}, int{weapon.Advance}, int{weapon.Place});
            continue;
        }
        engines[weapon.Place] = {static_cast<std::int32_t>(code), weapon.Enchant, weapon.Place};
    }
    return engines;
}
}

// Clocks

bool CMatchData::MatchInitTimeState() const { return Pauses::isWeeklyPause(serverNow()); }

bool CMatchData::SerchUserDataChack() const { return serverNow() < SerchTime; }

void CMatchData::SaveTownDefFormationServer() { windows().OpenWindow("CGUIMatchMain"); }

// Rankings and records

void CMatchData::MyDataUpdate(const C2G_SIEGE_MYDATA_ACK& ack) {
    MemRank = ack.MyRank.RK;
    MemScore = ack.MyRank.SC;
    MemWinCount = ack.Siege_AtkWinCount;
    MemLoseCount = ack.Siege_AtkLoseCount;
    rankings.lists[season].set(rankedPlayers(ack.TopRankList), ack.MaxCount);
}

void CMatchData::MatchTopRankingView(const C2G_SIEGE_RANKING_ACK& ack) {
    const auto tab = rankings.storePage(rankedPlayers(ack.TopRankList), ack.MaxCount);
    if (auto* window = dynamic_cast<RankingView*>(findOpenWindow<INGUIWin>(lobbyWindow)); window && tab)
        window->ChangeTap(*tab);
}

void CMatchData::BattleRecordData(const std::vector<SSiegeBattleRecord>& records) {
    MemRecordData.clear();
    for (auto record = records.rbegin(); record != records.rend(); ++record)
        MemRecordData.push_back(
            {.MatchData = {.DuelUserData = {.PlayerPK = record->anotheruser_pk,
                                            .PlayerName = record->username.value_or(""),
                                            .PlayerLevel = record->AnotherUser_Level,
                                            .PlayerRank = static_cast<int>(record->user_s_rank),
                                            .FormationTap = record->BoardType,
                                            .FormationLevel = record->BoardLevel,
                                            .LeaderCode = record->AnotherUser_LeaderSoldier_Code,
                                            .LeaderLevel = record->AnotherUser_LeaderSoldier_Level,
                                            .DuelUserSoldier =
                                                MatchSoldierSetting(record->SoldierList, record->SoldierItemList)},
                           .Score = record->user_s_score,
                           .ATK_DuelUserUnit = enginesOf(SiegeRules::Side::Siege, record->Atk_Weapon),
                           .DEF_DuelUserUnit = enginesOf(SiegeRules::Side::Garrison, record->Def_Weapon)},
             .battletype = record->battletype,
             .battlereward = record->battlereward,
             .battletime = record->battletime,
             .AddScore = record->AddScore});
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

// Not called by the game

void CMatchData::MatchDataSelect(DateTime attack, int attacks) {
    ReAttTime = attack + std::chrono::minutes(10);
    MatchAttCount = attacks;
}

int CMatchData::EffectChack() const {
    if (MatchInitTimeState()) return 3;
    if (GetMatchState < 2) return 0;
    return serverNow() < GetEndMatchTime ? 1 : 2;
}

void CMatchData::OpenOrUpdate() const {
    const bool isRunning = serverNow() < GetEndMatchTime;
    if (!windows().isOpen(lobbyWindow)) windows().OpenWindow(lobbyWindow, GetMatchState < 2 ? 0 : isRunning ? 1 : 2);
}
