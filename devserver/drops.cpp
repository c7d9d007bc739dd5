#include "devserver/drops.h"

#include <nlohmann/json.hpp>

#include "devserver/rules.h"

using nlohmann::json;

namespace Server {

// One run in five brings a soldier.
Gift drawReward(Dice& dice, std::int32_t stage) {
    static const auto drops = json::parse(serverContent("drops.json"), nullptr, true, true);
    const auto& promised = *tables().GetDungeonBaseData(stage);
    const auto& rules = *tables().GetDungeonMonsterDB(stage).front();

    auto soldiers = promised.MemCharReward;
    std::erase(soldiers, 0u);
    if (!soldiers.empty() && dice.oneIn(5)) return {Goods::soldier, 1, static_cast<std::int32_t>(dice.pick(soldiers))};

    const auto drop =
        drops.find(promised.MemItemReward.empty() ? "" : std::to_string(dice.pick(promised.MemItemReward)));
    if (drop == drops.end()) return {Goods::gold, dice.between(rules.MemMinGold, rules.MemMaxGold)};
    const auto& grades = drop->at("grades");
    const int grade = grades.at(std::clamp<int>(rules.MemGachaCode, 1, grades.size()) - 1);
    const int count = dice.between(1, drop->value("most", 1));
    return {Goods::item, count, dice.pick(drop->at("kinds").get<std::vector<int>>()) + grade};
}

}
