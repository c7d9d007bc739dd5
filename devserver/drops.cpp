#include "devserver/drops.h"

#include <nlohmann/json.hpp>

#include "devserver/rules.h"

using nlohmann::json;

namespace Server {

Gift drawListedReward(Dice& dice, std::int32_t stage) {
    static const auto drops = json::parse(serverContent("drops.json"), nullptr, true, true);
    const auto& promised = tables().GetDungeonBaseData(stage)->MemItemReward;
    const auto& rules = *tables().GetDungeonMonsterDB(stage).front();
    const auto drop = drops.find(promised.empty() ? "" : std::to_string(dice.pick(promised)));
    if (drop == drops.end()) return {Goods::gold, dice.between(rules.MemMinGold, rules.MemMaxGold)};
    const auto& grades = drop->at("grades");
    const int grade = grades.at(std::clamp<int>(rules.MemGachaCode, 1, grades.size()) - 1);
    if (drop->contains("soldier")) return {Goods::soldier, 1, drop->at("soldier").get<int>() + grade};
    const int count = dice.between(1, drop->value("most", 1));
    return {Goods::item, count, dice.pick(drop->at("kinds").get<std::vector<int>>()) + grade};
}

Gift drawStoryReward(Dice& dice, std::int32_t stage) {
    auto soldiers = tables().GetDungeonBaseData(stage)->MemCharReward;
    std::erase(soldiers, 0u);
    if (!soldiers.empty() && dice.oneIn(5)) return {Goods::soldier, 1, static_cast<std::int32_t>(dice.pick(soldiers))};
    return drawListedReward(dice, stage);
}

}
