#include "features/arena/arena_data_manager.h"

#include <set>

#include "app/time_manager.h"
#include "data/pauses.h"
#include "data/player_tables.h"
#include "data/tables.h"
#include "features/arena/frame_arena.h"
#include "features/arena/requests.h"
#include "features/dungeon/auto_battle.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/open_window.h"

using Common::eFormationSlot::ArenaAtt;

namespace {
constexpr auto teamWindow = "CGUIArenaFormationAttack";

// Converts the server's entries, sorted by season rank with tiers, or by the day's rank without them.
std::vector<RankedPlayer> rankedPlayers(const std::vector<ArenaData>& entries, bool isDaily = false) {
    std::vector<RankedPlayer> players;
    for (auto& entry : entries) {
        const int rank = isDaily ? entry.Rank : entry.S_Rank;
        const auto* tier = isDaily ? nullptr : tables().GetArenaData(rank);
        players.push_back({.key = entry.UserPK,
                           .name = entry.Name.value_or(""),
                           .level = entry.Lv,
                           .leader = entry.LeaderSoldier_Code,
                           .score = entry.S_Score,
                           .rank = rank,
                           .tier = tier ? tier->RankIcon : -1});
    }
    std::ranges::stable_sort(players, {}, &RankedPlayer::rank);
    return players;
}
}

bool CArenaDataManager::ChackAreanInitTime() const {
    return CPlayerManager::GetInst().unlocked(Common::eContent::Arena) && Pauses::isDailyPause(serverNow());
}

bool CArenaDataManager::ChackWarfareInitTime() const {
    return ChackAreanInitTime() && Pauses::isWeeklyPause(serverNow());
}

bool CArenaDataManager::ChackBattle() const {
    return !ChackAreanInitTime() && CPlayerManager::GetInst().unlocked(Common::eContent::Arena) &&
           MemArenaData.AtkCount > 0;
}

// The defence

Formation CArenaDataManager::firstDefence() {
    Formation team{};
    std::set<std::string> names;
    for (auto& [key, soldier] : roster().MemSoldierData)
        if (names.size() < Limits::team && names.emplace(soldier->MemMercenaryBase->MemEName).second)
            team[names.size() - 1] = key;
    return team;
}

void CArenaDataManager::SaveDefFormationServer() {
    auto& formation = roster().GetFormation(ArenaAtt);
    for (int place = 0; const auto key : firstDefence())
        if (key) formation[place++] = key;
    SendArenaFind();
}

void CArenaDataManager::MyDefFormationServerLoad(const ArenaDefence& defence,
                                                 const std::vector<Defence_SoldierData>& soldiers) {
    roster().SetFormation(ArenaAtt, {});
    for (auto& soldier : soldiers) roster().FormationChange(soldier.PK, soldier.Place, ArenaAtt);
    if (!soldiers.empty() && defence.User_BoardType >= 0 && defence.User_BoardType < 3)
        roster().SetFormationTap(ArenaAtt, static_cast<Common::eFormationTab>(defence.User_BoardType));
}

// Rankings and records

void CArenaDataManager::SelectMatchUserData(const C2G_ARENA_ENTER_ACK& ack) {
    MemArenaData = ack.MyData;
    rankings.lists[season].set(rankedPlayers(ack.TopRankList), ack.MaxCount);
    windows().OpenWindow("CGUIArenaUI_Ready");
}

void CArenaDataManager::TopRankSaveData(const C2G_ARENA_RANKING_ACK& ack) {
    const bool isDaily = rankings.MemTapNum == rankings.lists[daily].number;
    const auto tab = rankings.storePage(rankedPlayers(ack.TopRankList, isDaily), ack.MaxCount);
    if (tab == daily)
        windows().OpenWindow("CGUIArenaUI_Ready_DailyRank");
    else if (auto* lobby = dynamic_cast<RankingView*>(findOpenWindow<INGUIWin>("CGUIArenaUI_Ready")); lobby && tab)
        lobby->ChangeTap(*tab);
}

void CArenaDataManager::BattleRecordSaveData(const C2G_ARENA_BATTLERECORD_ACK& ack) {
    MatchUserDataClear();
    MemBattleRecordData.clear();
    for (auto record = ack.RecordList.rbegin(); record != ack.RecordList.rend(); ++record)
        MemBattleRecordData.push_back(
            {.UserData = {.PlayerPK = record->anotheruser_pk,
                          .PlayerName = record->username.value_or(""),
                          .PlayerLevel = record->anotheruser_level,
                          .PlayerRank = record->userrank,
                          .user_s_rank = record->user_s_rank,
                          .FormationTap = record->BoardType,
                          .FormationLevel = record->BoardLevel,
                          .LeaderCode = record->AnotherUser_LeaderSoldier_Code,
                          .LeaderLevel = record->AnotherUser_LeaderSoldier_Level,
                          .DuelUserSoldier = MatchSoldierSetting(record->SoldierList, record->SoldierItemList)},
             .Type = record->battletype,
             .Reward = record->battlereward,
             .BattleTime = record->battletime,
             .RankGap = record->rankgap,
             .AddScore = record->addscore});
    windows().OpenWindow("CGUIArenaUI_Ready_BattleRecord");
}

// An attack

void CArenaDataManager::rememberAttackRequest() {
    attackRequest = {roster().GetFormation(ArenaAtt), roster().GetFormationTap(ArenaAtt), MemArenaData.AtkCount};
}

void CArenaDataManager::setOpponent(const ArenaData& opponent, const ArenaDefence& defence,
                                    std::vector<Defence_SoldierData> soldiers,
                                    const std::vector<Defence_SoldierItemData>& items) {
    // Name and level are only loaded with the arena's lobby, which a cheat doesn't open before it attacks.
    MemArenaData.Name = player().Nick;
    MemArenaData.Lv = player().Level;
    std::erase_if(soldiers, [&](auto& one) { return one.User_PK != defence.User_PK; });
    MemMatchSaveData = {.PlayerPK = defence.User_PK,
                        .PlayerName = opponent.Name.value_or(""),
                        .PlayerLevel = opponent.Lv,
                        .PlayerRank = opponent.Rank,
                        .user_s_rank = opponent.S_Rank,
                        .FormationTap = defence.User_BoardType,
                        .FormationLevel = defence.User_BoardLevel,
                        .LeaderCode = opponent.LeaderSoldier_Code,
                        .LeaderLevel = opponent.LeaderSoldier_Level,
                        .DuelUserSoldier = MatchSoldierSetting(soldiers, items)};
}

// The server has already counted the attack, so the battle starts even if the formation window was closed.
void CArenaDataManager::ArenaBattleStart(const C2G_ARENA_BATTLESTART_ACK& ack) {
    auto& player = CPlayerManager::GetInst();
    if (ack.SpendCarat == 1) {
        player.PlayerCash(ack.ChangeCash, ack.ChangeBuyCash);
    } else {
        MemArenaData.AtkCount = static_cast<std::int8_t>(std::max(attackRequest.attacksLeft - 1, 0));
    }
    roster().GetFormation(ArenaAtt) = attackRequest.team;
    roster().SetFormationTap(ArenaAtt, attackRequest.board);
    setOpponent(MemArenaEnemyData, ack.MatchUserData, ack.MatchUserSoldierList, ack.MatchUserItemList);

    auto* team = dynamic_cast<BattleStarter*>(findOpenWindow<INGUIWin>(teamWindow));
    team ? team->BattleChackOK() : loadBattle();
}

void CArenaDataManager::ArenaBattleStart(const C2G_CHEAT_ARENA_BATTLESTART_ACK& ack) {
    if (MemArenaData.AtkCount > 0) --MemArenaData.AtkCount;
    MemArenaEnemyData = {
        .UserPK = ack.MatchUserData.User_PK, .Name = "CHEAT", .LeaderSoldier_Level = 1, .LeaderSoldier_Code = 2072};
    setOpponent(MemArenaEnemyData, ack.MatchUserData, ack.MatchUserSoldierList, ack.MatchUserItemList);
}

void CArenaDataManager::loadBattle() {
    frames().ChangeSceneClass<CFrameLoad_Arena>(Common::eSceneID::Frame_Load, false,
                                                Common::eSceneEffectType::FideInOut, 0.1f, 0);
}

// Not called by the game

void CArenaDataManager::ArenaBattleError() {
    windows().ClouseWindow(teamWindow);
    notice(838, 839);  // the battle could not begin
}

void CArenaDataManager::ChackResetTimeInit() {
    if (ReSetTime >= serverNow()) return;
    ReSetTime = ReSetTime + std::chrono::days(1);
    MemArenaData.AtkCount = MemArena1DayMaxCount;
}
