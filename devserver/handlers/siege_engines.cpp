// The siege workshop. Gold raises an engine's level and, together with cogs, its rank after the last level.
#include <nlohmann/json.hpp>

#include "devserver/bots.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"
#include "devserver/siege.h"

namespace Server {
namespace {
using SiegeRules::Side;

struct Workshop {
    std::vector<SSiegeWeapon> attack, defence;  // only engines that were upgraded
};
const PerUser<Workshop> workshops{"siege engines"};

std::vector<SSiegeWeapon>& upgradedEngines(Workshop& workshop, Side side) {
    return side == Side::Siege ? workshop.attack : workshop.defence;
}

std::int32_t engineCode(Side side, const SSiegeWeapon& engine) {
    return static_cast<std::int32_t>(SiegeRules::kinds(side).at(engine.Code - 1)) + engine.Advance;
}

// Returns an engine that the user has never upgraded. The engines of a bot grow with its level.
SSiegeWeapon initialEngine(const User& user, Side side, int number) {
    SSiegeWeapon engine{.Code = static_cast<std::int8_t>(number), .Advance = 1};
    if (!isBot(user)) return engine;
    const int above = std::max(user.own().level - tables().UnlockLevel(Common::eContent::Siege), 0);
    int steps = above * above / 150;
    for (const auto* kind = &soldierKind(engineCode(side, engine)); steps > kind->MemEnchantMax && kind->MemNextCode;
         kind = &soldierKind(engineCode(side, engine))) {
        steps -= kind->MemEnchantMax;
        ++engine.Advance;
    }
    engine.Enchant = static_cast<std::int8_t>(std::min(steps, soldierKind(engineCode(side, engine)).MemEnchantMax));
    return engine;
}

template <class Record>
std::vector<Record> engineList(const World& world, const User& user, Side side) {
    std::vector<Record> list;
    for (auto& engine : enginesOf(world, user, side)) list.push_back({engine.Code, engine.Enchant, engine.Advance});
    return list;
}

const FillIn fillEngines{[](const World& world, const User& user, C2G_USER_DATA_ACK& data) {
    data.SiegeAtkWeaponList = engineList<SSiegeAtkWeapon>(world, user, Side::Siege);
    data.SiegeDefWeaponList = engineList<SSiegeDefWeapon>(world, user, Side::Garrison);
}};

// Gives a new player the engines of their preset: pairs of a code, whose last digit is the rank, and a level.
const Created addPresetEngines{[](World& world, User& user, const std::string& preset) {
    const auto made = nlohmann::json::parse(preset);
    for (const std::pair<std::int32_t, int> engine : made.at("engines")) {
        const auto [code, enchant] = engine;
        for (const auto side : {Side::Siege, Side::Garrison})
            for (int number = 0; const auto kind : SiegeRules::kinds(side)) {
                ++number;
                if (kind == static_cast<std::uint32_t>(code / 10 * 10))
                    upgradedEngines(workshops.edit(world, user), side)
                        .push_back({static_cast<std::int8_t>(number), static_cast<std::int8_t>(enchant),
                                    static_cast<std::int8_t>(code % 10)});
            }
    }
}};

SSiegeWeapon& engineOf(World& world, User& user, Side side, int number) {
    require(number >= 1 && number <= SiegeRules::kindsOpen(side, user.own().level), ERR_SIEGE_WEAPON_NOTCORRECT_CODE);
    auto& engines = upgradedEngines(workshops.edit(world, user), side);
    auto* engine = find(engines, &SSiegeWeapon::Code, number);
    return engine ? *engine : engines.emplace_back(initialEngine(user, side, number));
}

std::int32_t applyGrowth(World& world, User& user, SSiegeWeapon& engine, const SiegeRules::Growth& growth) {
    const auto gold = pay(world, user, Goods::gold, growth.gold);
    engine.Advance = static_cast<std::int8_t>(growth.code % 10);
    engine.Enchant = static_cast<std::int8_t>(growth.enchant);
    return gold;
}

template <class Ack>
Ack enchantEngine(World& world, User& user, Side side, int number) {
    auto& engine = engineOf(world, user, side, number);
    const auto growth = SiegeRules::nextGrowth(engineCode(side, engine), engine.Enchant);
    require(growth && !growth->cogs, ERR_SIEGE_ENCHANT_ISMAX);
    const auto gold = applyGrowth(world, user, engine, *growth);
    return {0, {engine.Code, engine.Enchant, engine.Advance}, gold};
}

template <class Ack>
Ack promoteEngine(World& world, User& user, Side side, int number) {
    auto& engine = engineOf(world, user, side, number);
    const auto growth = SiegeRules::nextGrowth(engineCode(side, engine), engine.Enchant);
    require(growth.has_value(), ERR_SIEGE_ADVANCE_ISMAX);
    const auto& recipe = require(growth->cogs, ERR_SIEGE_NOT_ENCHANTMAX);
    std::vector<Key> stacks;
    std::vector<std::int32_t> left;
    for (std::size_t i = 0; i < recipe.MaterialCode.size(); ++i) {
        const auto stack = payStones(user, static_cast<std::int32_t>(recipe.MaterialCode[i]), recipe.MaterialValue[i],
                                     ERR_ITEM_NOTENOUGH_COUNT);
        stacks.push_back(stack.item_pk);
        left.push_back(stack.itemcount);
    }
    const auto gold = applyGrowth(world, user, engine, *growth);
    return {0, {engine.Code, engine.Enchant, engine.Advance}, stacks, left, gold};
}

C2G_SIEGE_ATTACK_ENCHANT_ACK enchantAttacker(World& world, User& user, const C2G_SIEGE_ATTACK_ENCHANT_REQ& request) {
    return enchantEngine<C2G_SIEGE_ATTACK_ENCHANT_ACK>(world, user, Side::Siege, request.SiegeAtkCode);
}
C2G_SIEGE_DEFENCE_ENCHANT_ACK enchantDefender(World& world, User& user, const C2G_SIEGE_DEFENCE_ENCHANT_REQ& request) {
    return enchantEngine<C2G_SIEGE_DEFENCE_ENCHANT_ACK>(world, user, Side::Garrison, request.SiegeDefCode);
}
C2G_SIEGE_ATTACK_ADVANCE_ACK promoteAttacker(World& world, User& user, const C2G_SIEGE_ATTACK_ADVANCE_REQ& request) {
    return promoteEngine<C2G_SIEGE_ATTACK_ADVANCE_ACK>(world, user, Side::Siege, request.SiegeAtkCode);
}
C2G_SIEGE_DEFENCE_ADVANCE_ACK promoteDefender(World& world, User& user, const C2G_SIEGE_DEFENCE_ADVANCE_REQ& request) {
    return promoteEngine<C2G_SIEGE_DEFENCE_ADVANCE_ACK>(world, user, Side::Garrison, request.SiegeDefCode);
}

// A cheat: sets an engine that the player has unlocked to any possible rank and level.
C2G_CHEAT_TOWNWEAPON_ACK cheatEngine(World& world, User& user, const C2G_CHEAT_TOWNWEAPON_REQ& request) {
    constexpr auto invalid = ERR_CHEAT_TOWNWEAPON_VALUE_INCORRECT;
    require(request.UnitType == 1 || request.UnitType == 2, invalid);
    const auto side = request.UnitType == 1 ? Side::Siege : Side::Garrison;
    require(request.UnitCode >= 1 && request.UnitCode <= SiegeRules::kindsOpen(side, user.own().level), invalid);
    require(request.ChangeRank >= 1 && request.ChangeRank <= 9, invalid);
    const SSiegeWeapon wanted{
        .Code = request.UnitCode, .Enchant = request.ChangeEnchant, .Advance = request.ChangeRank};
    const auto* kind = tables().GetMercenaryData(engineCode(side, wanted));
    require(kind && wanted.Enchant >= 0 && wanted.Enchant <= kind->MemEnchantMax, invalid);
    engineOf(world, user, side, wanted.Code) = wanted;
    return {0, request.UnitCode, request.UnitType, request.ChangeEnchant, request.ChangeRank};
}

const Handler handlers[] = {enchantAttacker, enchantDefender, promoteAttacker, promoteDefender, cheatEngine};
}

std::vector<SSiegeWeapon> enginesOf(const World& world, const User& user, Side side) {
    const auto& workshop = workshops.read(world, user);
    const auto& own = side == Side::Siege ? workshop.attack : workshop.defence;
    std::vector<SSiegeWeapon> engines;
    for (int number = 1; number <= std::ssize(SiegeRules::kinds(side)); ++number) {
        const auto* engine = find(own, &SSiegeWeapon::Code, number);
        engines.push_back(engine ? *engine : initialEngine(user, side, number));
    }
    return engines;
}

std::vector<SSiegeWeapon> enginesAt(const World& world, const User& user, Side side, const SiegeRules::Slots& slots) {
    const auto all = enginesOf(world, user, side);
    std::vector<SSiegeWeapon> standing;
    for (std::int8_t place = 0; const auto number : slots) {
        if (number) {
            standing.push_back(all.at(number - 1));
            standing.back().Place = place;
        }
        ++place;
    }
    return standing;
}

}
