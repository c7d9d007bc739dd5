// Soldiers grow by enchanting, evolution, awakening and transcendence. Two can be combined into one of a higher rank.
#include "data/soldier_growth.h"

#include <set>

#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
Growth::Soldier growthOf(const SSoldierData& soldier) {
    return {&soldierKind(soldier.soldier_code), soldier.enchant, static_cast<std::uint32_t>(soldier.enchantexp),
            soldier.transcend};
}
Growth::Soldier growthOf(User& user, Key pk) { return growthOf(soldierOf(user, pk)); }

void requireDistinct(Key first, const std::vector<Key>& others) {
    std::set<Key> named{first};
    for (const auto pk : others) require(named.insert(pk).second, ERR_SOLDIER_IS_EQUAL);
}

// Turns a soldier into its next form. This starts without enchant levels, but keeps the level and the transcendence.
SSoldierData nextForm(World& world, User& user, Key pk, Gain how) {
    auto& soldier = soldierOf(user, pk);
    soldier.soldier_code = static_cast<std::int32_t>(soldierKind(soldier.soldier_code).MemNextCode);
    soldier.enchant = soldier.enchantexp = 0;
    announce(world, user, how, soldier.soldier_code);
    return soldier;
}

SMaterialItemData payStones(User& user, const Growth::Stones& stones) {
    if (!stones.code) return {};
    return Server::payStones(user, static_cast<std::int32_t>(stones.code), stones.count, ERR_SOLDIER_NOTENOUGHMATERIAL);
}

C2G_SOLDIER_ENCHANT_ACK enchantSoldier(World& world, User& user, const C2G_SOLDIER_ENCHANT_REQ& request) {
    const auto& keys = request.MaterialSoldierPKList;
    require(!keys.empty(), ERR_SOLDIER_ENCHANT_MATERIALSOLDIERCOUNT_EMPTY);
    require(std::ssize(keys) <= Growth::maxMaterials, ERR_SOLDIER_ENCHANT_MATERIALSOLDIERCOUNT_ISOVER);
    requireDistinct(request.EnchantSoldierPK, keys);
    const auto target = growthOf(user, request.EnchantSoldierPK);
    const auto rank = target.kind->MemRank;
    require(!Growth::atEnchantCap(target), ERR_SOLDIER_ENCHANT_MAX);

    C2G_SOLDIER_ENCHANT_ACK ack;
    std::vector<Growth::Soldier> materials;
    for (const auto pk : keys) {
        require(Growth::canBeMaterial(*materials.emplace_back(growthOf(user, pk)).kind),
                ERR_SOLDIER_TRANSCEND_IN_ENCHANT);
        ack.DeleteSoldierDataList.push_back(dismiss(user, pk));
    }
    const auto gold = Growth::enchantGold(rank, keys.size(), world.factor(EVENT_TYPE::ENCHANT_SOLDIER_GOLD));
    ack.ChangeMoney = pay(world, user, Goods::gold, static_cast<std::int64_t>(gold));

    const auto exp = Growth::enchantedExp(target, materials, world.factor(EVENT_TYPE::ENCHANT_SOLDIER_EXP));
    auto& soldier = soldierOf(user, request.EnchantSoldierPK);
    soldier.enchantexp = static_cast<std::int32_t>(exp);
    soldier.enchant = Growth::progressOf(exp, rank).level;
    ack.SoldierData = soldier;
    count(world, user, Deed::training);
    return ack;
}

C2G_SOLDIER_EVOLUTION_ACK evolve(World& world, User& user, const C2G_SOLDIER_EVOLUTION_REQ& request) {
    const auto target = growthOf(user, request.EvolutionSoldierPK);
    require(target.enchant >= Growth::baseEnchantCap, ERR_SOLDIER_NOTENOUGHENCHANT);
    require(Growth::mayEvolve(target), ERR_SOLDIER_LEVELMAX);

    const auto gold = pay(world, user, Goods::gold, Growth::evolveGold(target.kind->MemRank));
    std::vector<SMaterialItemData> left;
    for (const auto& stones : Growth::evolveStones(*target.kind)) left.push_back(payStones(user, stones));
    return {.SoldierData = nextForm(world, user, request.EvolutionSoldierPK, Gain::SOLDIER_GET_EVOLUTION),
            .MaterialItemPK_1 = left[0].item_pk,
            .MaterialItemCount_1 = left[0].itemcount,
            .MaterialItemPK_2 = left[1].item_pk,
            .MaterialItemCount_2 = left[1].itemcount,
            .MaterialItemPK_3 = left[2].item_pk,
            .MaterialItemCount_3 = left[2].itemcount,
            .ChangeMoney = gold};
}

C2G_SOLDIER_WAKEUP_ACK awaken(World& world, User& user, const C2G_SOLDIER_WAKEUP_REQ& request) {
    requireDistinct(request.WakeupSoldierPK, {request.MaterialSoldierPK});
    const auto target = growthOf(user, request.WakeupSoldierPK), material = growthOf(user, request.MaterialSoldierPK);
    require(Growth::mayAwaken(target), ERR_SOLDIER_WAKEUP_NOTENOUGHRANK);
    require(Growth::isAwakeningMaterial(material, target), ERR_SOLDIER_NOTENOUGHMATERIAL);

    const auto gone = dismiss(user, request.MaterialSoldierPK);
    const auto gold = pay(world, user, Goods::gold, Growth::evolveGold(target.kind->MemRank));
    const auto left = payStones(user, Growth::evolveStones(*target.kind)[0]);  // the response has room for one stack
    return {.SoldierData = nextForm(world, user, request.WakeupSoldierPK, Gain::SOLDIER_GET_WAKEUP),
            .MaterialItemPK = left.item_pk,
            .MaterialItemCount = left.itemcount,
            .SendDeleteSoldierDataList = {gone},
            .ChangeMoney = gold};
}

C2G_SOLDIER_TRANSCEND_ACK transcend(World& world, User& user, const C2G_SOLDIER_TRANSCEND_REQ& request) {
    requireDistinct(request.SoldierPK1, {request.SoldierPK2});
    const auto target = growthOf(user, request.SoldierPK1), material = growthOf(user, request.SoldierPK2);
    require(target.transcend < Growth::maxTranscends, ERR_SOLDIER_TRANSCENDISMAX);
    require(Growth::mayTranscend(target), ERR_SOLDIER_NOTENOUGHENCHANT);
    require(Growth::isTranscendingMaterial(material, target), ERR_SOLDIER_TRANSCEND_NOSAME_GROUP);

    const auto gone = dismiss(user, request.SoldierPK2);
    const auto gold = pay(world, user, Goods::gold, Growth::transcendGold(target.kind->MemRank));
    auto& soldier = soldierOf(user, request.SoldierPK1);
    ++soldier.transcend;
    return {.SoldierData = soldier, .DeleteSoldierDataList = {gone}, .ChangeMoney = gold};
}

C2G_SOLDIER_COMBINE_ACK combineSoldiers(World& world, User& user, const C2G_SOLDIER_COMBINE_REQ& request) {
    requireDistinct(request.SoldierPK1, {request.SoldierPK2});
    C2G_SOLDIER_COMBINE_ACK ack;
    for (const auto pk : {request.SoldierPK1, request.SoldierPK2}) {
        require(Growth::mayCombine(*growthOf(user, pk).kind), ERR_SOLDIER_COMBINE_BASE_DATA_ERROR);
        ack.DeleteSoldierDataList.push_back(dismiss(user, pk));
    }
    ack.ChangeMoney = pay(world, user, Goods::aurelLight, Growth::combineLight());
    ack.SoldierData = gainSoldier(world, user, drawSoldier(world.dice, Growth::combineRank + 1));
    announce(world, user, Gain::SOLDIER_GET_COMBINE, ack.SoldierData.soldier_code);
    return ack;
}

const Handler handlers[] = {enchantSoldier, evolve, awaken, transcend, combineSoldiers};

}
}
