#include "devserver/run.h"

#include <set>

#include "data/entry_keys.h"
#include "data/limits.h"
#include "devserver/deeds.h"
#include "devserver/rules.h"

namespace Server {
namespace {
// An event's value is the share that it adds: 0.5 adds half.
std::int32_t withBonus(const World& world, EVENT_TYPE type, std::int32_t amount) {
    const auto* event = world.event(type);
    return event ? static_cast<std::int32_t>(amount * (1 + event->value)) : amount;
}

// Returns the enemy that drops the reward: the boss of the last wave or, without a boss, any enemy of that wave.
const ServerDungeonData& pickCarrier(std::span<ServerDungeonData* const> enemies, Dice& dice) {
    std::vector<const ServerDungeonData*> lastWave;
    std::ranges::copy_if(enemies, back_inserter(lastWave),
                         [&](auto* one) { return one->MemWave == enemies.back()->MemWave; });
    const auto* boss = find(lastWave, &ServerDungeonData::MemBoss, 1);
    return boss ? **boss : *dice.pick(lastWave);
}
}

void requireTeam(User& user, const std::vector<Key>& team, ERR_CODE otherwise) {
    require(team.size() <= Limits::team && std::set(team.begin(), team.end()).size() == team.size(), otherwise);
    for (const auto pk : team) soldierOf(user, pk, otherwise);
}

void payStageKeys(World& world, User& user, std::int32_t stage) {
    pay(world, user, Goods::keys, entryKeys(stage, [&](auto event) { return world.event(event) != nullptr; }));
}

DUNGEON_ENTER_INFO openRun(World& world, Run& run, std::int32_t stage, Gift reward, Gold gold) {
    const auto enemies = tables().GetDungeonMonsterDB(stage);
    if (reward.goods == Goods::gold) reward.amount = withBonus(world, EVENT_TYPE::DUNGEON_GOLD, reward.amount);
    const auto& carrier = pickCarrier(enemies, world.dice);
    const auto exp = static_cast<std::int32_t>(enemies.front()->MemEXP);
    DUNGEON_ENTER_INFO info{.MapID = stage,
                            .RewardType = kindOf(reward),
                            .RewardValue = valueOf(reward),
                            .RewardCount = reward.goods == Goods::gold ? 0 : reward.amount,
                            .DropMonsterPos = carrier.MemMonsterPosition,
                            .DungeonExp = withBonus(world, EVENT_TYPE::DUNGEON_EXP, exp)};
    // The enemy that carries the stage's reward drops no gold, unless it is a boss or alone.
    for (const auto* enemy : enemies)
        if (gold == Gold::ofMonsters && (enemy != &carrier || enemy->MemBoss || enemies.size() == 1)) {
            const auto dropped = withBonus(world, EVENT_TYPE::DUNGEON_GOLD, enemy->MemDropMoney);
            info.DropGoldInfo.push_back({enemy->MemWave, enemy->MemMonsterPosition, dropped});
            info.TotalMonsterDropGold += dropped;
        }
    run = {.stage = stage, .reward = reward, .gold = info.TotalMonsterDropGold, .exp = info.DungeonExp};
    return info;
}

Spoils winRun(World& world, User& user, const Run& run, const std::vector<Key>& team) {
    grant(world, user, {Goods::gold, run.gold});
    gainExp(world, user, run.exp);
    Spoils spoils{.reward = grant(world, user, run.reward), .team = {}};
    if (!spoils.reward.soldiers.empty()) announce(world, user, Gain::SOLDIER_GET_DUNGEON, run.reward.code, run.stage);
    if (!spoils.reward.items.empty()) announce(world, user, Gain::ITEM_GET_DUNGEON, run.reward.code, run.stage);
    for (const auto* enemy : tables().GetDungeonMonsterDB(run.stage))
        count(world, user, Deed::monsters, 1, enemy->MemMonsterCode);
    // A soldier who is behind the most experienced one also gains half of what is missing. So new soldiers catch up
    // within a few battles, and players can try them.
    int most = 0;
    for (const auto pk : team) most = std::max(most, soldierOf(user, pk).exp);
    for (const auto pk : team) {
        auto& soldier = soldierOf(user, pk);
        gainExp(user, soldier, run.exp + (most - soldier.exp) / 2);
        spoils.team.push_back(soldier);
    }
    return spoils;
}

std::int32_t kindOf(const Gift& reward) {
    switch (reward.goods) {
        case Goods::gold: return 12;
        case Goods::honor: return 5;
        case Goods::crystals: return 6;
        case Goods::soldier: return 1;
        default: return itemKind(reward.code).IsEquip() || itemKind(reward.code).IsSkillBook() ? 2 : 3;
    }
}

std::int32_t valueOf(const Gift& reward) { return reward.code ? reward.code : reward.amount; }

}
