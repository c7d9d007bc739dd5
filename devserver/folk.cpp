#include "devserver/folk.h"

#include <nlohmann/json.hpp>

#include "devserver/goods.h"
#include "devserver/hooks.h"
#include "devserver/players.h"
#include "devserver/rules.h"

using nlohmann::json;

namespace Server {
namespace {
constexpr Key firstKey = 900'000'000, keysOfGroup = 1'000'000, keysOfOne = 1'000;

const json& groups() {
    static const auto all = json::parse(serverContent("folk.json"), nullptr, true, true);
    return all;
}

int randomIn(Dice& dice, const json& range) { return dice.between(range.at(0), range.at(1)); }

// Picks a fighter of this rank from the collection book, of a family that isn't in the team yet. A soldier's code is
// the number of its family, followed by a digit for the rank.
std::int32_t recruit(Dice& dice, std::uint32_t rank, const json& team) {
    std::vector<std::int32_t> codes;
    for (auto& entry : tables().MemCollectionSoilderData2) {
        const auto& kind = soldierKind(entry.SoilderCode);
        const auto related = [&](const json& other) { return other["code"].get<unsigned>() / 10 == kind.MemCode / 10; };
        if (kind.MemRank == rank && kind.MemSoldierType <= eMercenaryBattleType::eAlly &&
            std::none_of(team.begin(), team.end(), related))
            codes.push_back(kind.MemCode);
    }
    return dice.pick(codes);
}

// Picks a weapon, armour and an accessory. There are four makes of each.
json outfit(Dice& dice, const json& grades) {
    auto worn = json::array();
    for (const int part : {10000, 20000, 30000}) {
        const int make = dice.between(0, 3), grade = randomIn(dice, grades);
        if (grade > 0) worn.push_back(part + 10 * make + grade);
    }
    return worn;
}

void befriend(User& user) {
    for (auto& group : groups())
        if (const auto* popular = find(folk(), &Folk::name, group.value("popular", "")))
            for (auto& other : std::span(popular - 30, popular)) {
                if (user.pk() == popular->pk) user.data.AcceptFriendList.push_back({user.pk(), other.pk});
                if (user.pk() == other.pk) user.data.AcceptFriendList.push_back({user.pk(), popular->pk});
            }
}

// In an older save, the folk's soldiers can have lower enchant levels than their group has now. This raises them.
const Started raiseEnchantLevels{[](World& world) {
    for (auto& one : folk()) {
        const auto& usual = groups()[one.group].at("enchant");
        const auto trained = [&](auto& soldier) { return soldier.enchant >= usual.at(0).get<int>(); };
        const auto* user = world.findUser(one.pk);
        if (!user || std::ranges::all_of(user->data.SoldierDataList, trained)) continue;
        Dice dice(one.pk);
        for (auto& soldier : world.user(one.pk).data.SoldierDataList)
            if (tables().GetMercenaryData(soldier.soldier_code))
                soldier = makeSoldier(soldier.soldier_code, soldier.soldier_pk, soldier.level,
                                      std::max(soldier.enchant, randomIn(dice, usual)), soldier.transcend);
    }
}};
}

const std::vector<Folk>& folk() {
    static const auto all = [] {
        std::vector<Folk> list;
        for (int group = 0; group < std::ssize(groups()); ++group)
            for (Key pk = firstKey + group * keysOfGroup; auto& name : groups()[group].at("names"))
                list.push_back({pk += keysOfOne, name, group});
        return list;
    }();
    return all;
}

User makeFolk(const Folk& one, DateTime now) {
    static const auto plain = json::parse(playerSeed("folk"));
    const auto& group = groups()[one.group];
    Dice dice(one.pk);
    auto seed = plain;
    const int level = randomIn(dice, group.at("level"));
    auto team = json::array();
    while (team.size() < 6) {
        const int transcend = std::clamp((level - 30) / 8, 0, 5), best = std::min(level, 30 + 2 * transcend);
        team.push_back({{"code", recruit(dice, randomIn(dice, group.at("rank")), team)},
                        {"level", dice.between(best - best / 5, best)},
                        {"transcend", transcend},
                        {"enchant", randomIn(dice, group.at("enchant"))},
                        {"wears", outfit(dice, group.at("grade"))}});
    }
    if (group.contains("book") && one.pk / keysOfOne % 3 == 0) team[4]["wears"].push_back(group["book"]);
    seed.update({{"nickname", one.name}, {"level", level}, {"soldiers", team}});

    const auto seen = now - std::chrono::minutes(dice.between(5, 3 * 24 * 60));
    auto user = makePlayer(seed.dump(), seen, [pk = one.pk]() mutable { return pk++; });
    auto& own = user.own();
    for (auto* board : {&own.boardlevel_atk, &own.boardlevel_def, &own.boardlevel_ave})
        *board = static_cast<std::int8_t>(dice.between(1, level / 2));
    user.data.ArenaDefenceData.User_BoardType = static_cast<std::int8_t>(dice.between(0, 2));
    befriend(user);
    return user;
}

}
