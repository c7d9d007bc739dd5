#include "features/guild_battle/guild_battle_manager.h"

#include <set>

#include "app/news.h"
#include "data/pauses.h"
#include "data/tables.h"
#include "engine/log.h"
#include "features/dungeon/auto_battle.h"
#include "features/guild_battle/loading.h"
#include "player/player_manager.h"
#include "ui/open_window.h"

// Moves the times on by a day, since there is a guild battle at the same hours every day.
static void advanceTimes(float elapsed) {
    auto& battle = guildBattle();
    if (battle.MemResetBattleTime.ticks && battle.MemResetBattleTime < serverNow())
        for (auto* time : {&battle.MemResetBattleTime, &battle.BattleTime, &battle.BattleEndTime})
            *time += std::chrono::days(1);
    if (battle.MemDelayTime > 0) battle.MemDelayTime -= elapsed;
}
static const Listener clockMoves{News::timePassed, advanceTimes};

bool CGuildBattleDefenceInfo::hasSoldiers() const {
    return std::ranges::any_of(Soldier, [](auto& one) { return one.SoldierPK > 0; });
}

// The day

CGuildBattleManager::Phase CGuildBattleManager::phase() const {
    const auto now = serverNow();
    if (Pauses::isDailyPause(now)) return Phase::onBreak;
    if (now < BattleTime) return Phase::scheduled;
    return now > BattleEndTime ? Phase::over : Phase::running;
}

bool CGuildBattleManager::hasJustEnded() {
    if (BattleEndTime <= MemEndBattleTime || serverNow() < BattleEndTime) return false;
    MemEndBattleTime = BattleEndTime;
    return true;
}

void CGuildBattleManager::SetBattleTime(const C2G_GUILD_BATTLE_TIME_NTF& ntf) {
    BattleTime = ntf.BattleTime;
    BattleEndTime = ntf.BattleEndTime;
    const DateTime today(serverNow().day());
    MemResetBattleTime = today + std::chrono::days(1) - std::chrono::seconds(1);
}

// The guilds

void CGuildBattleManager::SetGuildBattleInfo(const std::vector<SGuildBattleInfo>& guilds,
                                             std::vector<SGuildBattleJoinMember> members) {
    if (guilds.size() > MemGuildInfo.size())
        Log::warning("the server sent {} guilds for a guild battle, but there are at most {}", guilds.size(),
                     MemGuildInfo.size());
    std::copy_n(guilds.begin(), std::min(guilds.size(), MemGuildInfo.size()), MemGuildInfo.begin());
    MemJoinMember = std::move(members);
}

// Guilds with the same score share a rank, and no rank is skipped after them.
void CGuildBattleManager::SetRankInfo(const std::vector<SGuildBattleRank>& guilds) {
    MemRankInfo.clear();
    for (auto& guild : guilds) MemRankInfo.push_back({guild});
    std::ranges::stable_sort(MemRankInfo, std::greater(), &SGuildBattleRank::totalscore);
    std::set<int> scores;
    for (auto& guild : MemRankInfo) {
        scores.insert(guild.totalscore);
        guild.Rank = static_cast<int>(scores.size());
    }
}

const SGuildBattleInfo* CGuildBattleManager::GetGuildBattleInfo(std::int64_t guild) const {
    const auto found = std::ranges::find(MemGuildInfo, guild, &SGuildBattleInfo::guild_pk);
    return guild && found != MemGuildInfo.end() ? &*found : nullptr;
}

bool CGuildBattleManager::hasJoined() const {
    return std::ranges::count(MemJoinMember, player().userpk, &SGuildBattleJoinMember::user_pk) > 0;
}

// The zones

void CGuildBattleManager::SetOccupy(const std::vector<SGuildOccupyInfo>& zones, int ally, int enemy) {
    scores = {ally, enemy};
    for (auto& zone : zones)
        if (zone.occupy_point >= 1 && zone.occupy_point <= GuildBattle::zones)
            MemOccupyInfo[zone.occupy_point - 1] = zone;
        else
            Log::warning("the server sent data for zone {} of the guild battle, which doesn't exist",
                         zone.occupy_point);
}

int CGuildBattleManager::score(int side) const {
    const auto until = std::min(serverNow(), BattleEndTime);
    int sum = scores[side];
    for (auto& zone : MemOccupyInfo)
        if (zone.guild_pk == MemGuildInfo[side].guild_pk) sum += GuildBattle::pointsEarned(zone, until);
    return sum;
}

int CGuildBattleManager::zonesHeld(int side) const {
    const auto guild = MemGuildInfo[side].guild_pk;
    return static_cast<int>(
        std::ranges::count_if(MemOccupyInfo, [=](auto& zone) { return zone.user_pk && zone.guild_pk == guild; }));
}

bool CGuildBattleManager::IsMyOccupyInfo() const {
    return std::ranges::count(MemOccupyInfo, player().userpk, &SGuildOccupyInfo::user_pk) > 0;
}

CGuildBattleManager::ZoneStatus CGuildBattleManager::statusOf(const SGuildOccupyInfo& zone) const {
    const auto own = GetMYGuildBattleInfo().guild_pk;
    if (zone.user_pk) return zone.guild_pk == own ? ZoneStatus::ours : ZoneStatus::theirs;
    return GuildBattle::canOccupy(zone, own, serverNow()) ? ZoneStatus::open : ZoneStatus::reserved;
}

// The fight

const DungeonBase* CGuildBattleManager::stageOf(int zone) {
    constexpr std::uint32_t first = 6000100, each = 100;
    return tables().GetDungeonBaseData(first + each * static_cast<std::uint32_t>(zone));
}

void CGuildBattleManager::SetDefence(const SGuildBattleDefence& defence) {
    std::vector<Defence_SoldierData> soldiers;
    std::vector<Defence_SoldierItemData> items;
    for (auto& one : defence.Soldier) {
        soldiers.push_back({defence.user_pk, one.PK, one.Code, one.Level, 0, one.Place});
        items.push_back({defence.user_pk, one.PK, one.Item_PK, one.Item_Code, one.Item_Equiped_Type,
                         one.Item_Mainoption, one.Item_Mainvalue, one.Item_Suboption1, one.Item_Suboption1value,
                         one.Item_Suboption2, one.Item_Suboption2value, one.Item_Enchant});
    }
    MemDefenceInfo = {defence.user_pk, defence.nickname.value_or(""), defence.board_type, defence.board_Level,
                      MatchSoldierSetting(soldiers, items)};
    for (auto& one : defence.Soldier) {
        MemDefenceInfo.order.push_back(one.PK);
        for (auto& place : MemDefenceInfo.Soldier)
            if (place.SoldierPK == one.PK) place.share = static_cast<float>(one.Hp) / 100;
    }
}

void CGuildBattleManager::SetFightKeys(int used, int limit) {
    MemFightKeyCnt = limit - used;
    MemFightKeyMax = limit;
}

// The server has already counted the fight, so the battle starts even if the formation window was closed.
void CGuildBattleManager::battleStart() {
    auto* team = dynamic_cast<BattleStarter*>(findOpenWindow<INGUIWin>("CGUIGuildBattleFormationAttack"));
    team ? team->BattleChackOK() : loadBattle();
}

void CGuildBattleManager::loadBattle() {
    frames().ChangeSceneClass<CFrameLoad_GuildBattle>(Common::eSceneID::Frame_Load, false,
                                                      Common::eSceneEffectType::FideInOut, 0.5f, 0);
}
