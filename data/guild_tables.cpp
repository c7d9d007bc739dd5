#include "data/guild_tables.h"

#include <fmt/format.h>

#include "data/string_manager.h"

GuildTables::GuildTables() = default;

void columns(Columns& c, const COther_GuildLevel& r) {
    c("level", r.Level);
    c("exp", r.Exp);
    c("maxExp", r.Maxexp);
}

void columns(Columns& c, const COther_GuildAgitUpgrade& r) {
    c("level", r.Buildinglevel);
    c("cost", r.Upcost);
}

void columns(Columns& c, const COther_GuildAddAttedanceReward& r) {
    c("count", r.Cnt);
    c("reward", r.RewardCode);
}

void columns(Columns& c, const COther_GuildAddGallon& r) {
    c("level", r.Level);
    c("maxExp", r.MaxExp);
    c("percent", r.Addper);
}

void columns(Columns& c, const COther_GuildMaxMember& r) {
    c("level", r.level);
    c("members", r.MaxMember);
}

void columns(Columns& c, const COther_GuildSkillLevel& r) {
    c("index", r.Index);
    c("code", r.Code);
    c("unlock", r.UnlockLevel);
    c("type", r.Type);
    c("percent", r.Per);
    c.list("pos", r.Pos);
    c("name", r.Name);
}

void columns(Columns& c, const COther_GuildMarket& r) {
    c("index", r.ShopIndex);
    c("costType", r.CostType);
    c("cost", r.CostValue);
    c("type", r.Type);
    c("value", r.Value);
    c("count", r.ItemValue);
    c("unlock", r.UnlockLevel);
    c("icon", r.IconNum);
    c("name", r.Name);
    c("text", r.Text);
}

void columns(Columns& c, const COther_PuzzleReward& r) {
    c("index", r.Index);
    c("reward", r.RewardCode);
    c("picture", r.Texture);
    c("name", r.Name);
}

void columns(Columns& c, const COther_GuildImage& r) {
    c("index", r.Index);
    c("type", r.Type);
    c.list("pictures", r.ImgName);
    c("text", r.Text);
}

COther_GuildMarket* GuildTables::GetGuildMarketData(std::int32_t index) const {
    return MemGuildMarketData.first([&](auto& row) { return row.ShopIndex == index; });
}

COther_GuildSkillLevel* GuildTables::GetGuildSkillData(std::int32_t index) const {
    return MemGuildSkillData.first([&](auto& row) { return row.Index == index; });
}

std::string GuildTables::GetGuildMarketNextInfo(std::int32_t level) const {
    std::vector<std::string> lines;
    for (auto& goods : MemGuildMarketData)
        if (goods.UnlockLevel == level) lines.push_back(std::string(goods.Name.localized()) + GetString(2817));
    return fmt::format("{}", fmt::join(lines, "\n"));
}
