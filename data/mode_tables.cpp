#include "data/mode_tables.h"

#include "data/string_manager.h"

ModeTables::ModeTables() = default;

void columns(Columns& c, const CDailyDungeon& r) {
    c("index", r.Index);
    c.group("days", {{"day", r.eDay}, {"opens", r.OpenTime}, {"closes", r.CloseTime}});
    c("stage", r.MapID);
    c("icon", r.Icon);
    c("cost", r.OpenCost);
    c("minutes", r.InjurtTime);
}

void columns(Columns& c, const CBurningCrusadeData& r) {
    c("stage", r.DunCode);
    c("next", r.DunNext);
    c("boxes", r.BoxReward);
    c("keys", r.KeyValue);
    c("day", r.Day);
}

void columns(Columns& c, const CBCHPAurelCount& r) {
    c("healing", r.Count);
    c("aurel", r.Aurel);
}

void columns(Columns& c, const CRaidBaseData& r) {
    c("boss", r.BossCode);
    c("level", r.BossLv);
    c("icon1", r.RewardIcon1);
    c("icon2", r.RewardIcon2);
    c("icon3", r.RewardIcon3);
    c("title1", r.RewardTitle1);
    c("title2", r.RewardTitle2);
    c("title3", r.RewardTitle3);
    c("info1", r.RewardInfo1);
    c("info2", r.RewardInfo2);
    c("info3", r.RewardInfo3);
    c("story", r.BossInfo);
}

void columns(Columns& c, const CRaidRewardData& r) {
    c("boss", r.BossCode);
    c("first", r.Reward_Damage1);
    c("second", r.Reward_Damage2);
    c("third", r.Reward_Damage3);
    c("joining", r.Reward_Join);
    c("finding", r.Reward_Find);
}

void columns(Columns& c, const CRaidChanceLimitData& r) {
    c("index", r.Index);
    c("keys", r.KeyValue);
    c("tries", r.ChallengeCount);
    c("sound", r.SoundEffectName);
    c("map", r.MapName);
}

void columns(Columns& c, const VevuveBase& r) {
    c("maxKeys", r.MaxKey);
    c("keys", r.CostKey);
    c("floors", r.MaxStage);
}

void columns(Columns& c, const VevuveReward& r) {
    c("id", r.ID);
    c("reward", r.RewardIndex);
    c("text", r.Text);
}

void columns(Columns& c, const CArenaData& r) {
    c("rank", r.Rank);
    c.until(4, "cash", r.Cash);
    c.until(4, "gold", r.Gold);
    c.until(4, "honor", r.Honor);
    c.since(5, "icon", r.RankIcon);
    c.since(5, "name", r.RankName);
    c.since(5, "dailyPoints", r.DailySeasonPoint);
    c.since(5, "dailyMedals", r.DailyArenaMedal);
    c.since(5, "weekCash", r.WeekCash);
    c.since(5, "weekMedals", r.WeekArenaMedal);
    c.since(5, "winPoints", r.WinSeasonPoint);
    c.since(5, "defencePoints", r.DefenceSeasonPoint);
    c.since(5, "attack", r.MyArenaAttack);
    c.since(5, "defence", r.MyArenaDefence);
    c.since(5, "hp", r.MyArenaHp);
    c.since(5, "enemyAttack", r.EnemyArenaAttack);
    c.since(5, "enemyDefence", r.EnemyArenaDefence);
    c.since(5, "enemyHp", r.EnemyArenaHp);
    c.since(5, "maxPoints", r.MaxSeasonPoint);
}

const char* faultOf(const CDailyDungeon& r) {
    return r.eDay.size() > r.slots ? "there are more than five days; only the first five are used" : nullptr;
}

bool finishRow(CDailyDungeon& r) {
    for (auto list : {&r.eDay, &r.OpenTime, &r.CloseTime}) list->resize(r.slots);
    return true;
}

CArenaData* ModeTables::GetArenaData(std::int32_t rank) const {
    const auto& bands = MemArenaData;
    for (std::size_t i = 0; i < bands.size(); ++i)
        if (i + 1 == bands.size() || (bands[i].Rank <= rank && rank < bands[i + 1].Rank)) return &bands[i];
    return nullptr;
}

CArenaData* ModeTables::GetRankReward(std::int32_t rank) const {
    const auto row = MemArenaData.first([&](auto& row) { return row.Rank >= rank; });
    return row || MemArenaData.empty() ? row : &MemArenaData[MemArenaData.size() - 1];
}

std::string ModeTables::GetRankStringData(std::int32_t rank) const {
    const auto rankText = [](std::int32_t rank) { return std::to_string(rank) + GetString(417); };
    if (rank <= 5) return rankText(rank);
    for (int previous = 0; auto& row : MemArenaData) {
        if (row.Rank >= rank) return rankText(previous + 1) + " ~ " + rankText(row.Rank);
        previous = row.Rank;
    }
    return GetString(419);
}
