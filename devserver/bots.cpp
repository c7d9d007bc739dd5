#include "devserver/bots.h"

#include <nlohmann/json.hpp>

#include "devserver/goods.h"
#include "devserver/hooks.h"
#include "devserver/players.h"
#include "devserver/rules.h"

using nlohmann::json;

namespace Server {
namespace {
constexpr Key firstKey = 900'000'000, keysOfGroup = 1'000'000, keysOfBot = 1'000;

const json& groups() {
    static const auto all = json::parse(serverContent("bots.json"), nullptr, true, true);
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

// Adds the bot's friends. Only a group's "popular" bot and the thirty bots listed before it have any: they are its
// friends, so that its friend list is full.
void befriend(User& user) {
    for (auto& group : groups())
        if (const auto* popular = find(bots(), &Bot::name, group.value("popular", "")))
            for (auto& other : std::span(popular - 30, popular)) {
                if (user.pk() == popular->pk) user.data.AcceptFriendList.push_back({user.pk(), other.pk});
                if (user.pk() == other.pk) user.data.AcceptFriendList.push_back({user.pk(), popular->pk});
            }
}

// In an older save, the bots' soldiers can have lower enchant levels than their group has now. This raises them.
const Started raiseEnchantLevels{[](World& world) {
    for (auto& bot : bots()) {
        const auto& usual = groups()[bot.group].at("enchant");
        const auto trained = [&](auto& soldier) { return soldier.enchant >= usual.at(0).get<int>(); };
        const auto* user = world.findUser(bot.pk);
        if (!user || std::ranges::all_of(user->data.SoldierDataList, trained)) continue;
        Dice dice(bot.pk);
        for (auto& soldier : world.user(bot.pk).data.SoldierDataList)
            if (tables().GetMercenaryData(soldier.soldier_code))
                soldier = makeSoldier(soldier.soldier_code, soldier.soldier_pk, soldier.level,
                                      std::max(soldier.enchant, randomIn(dice, usual)), soldier.transcend);
    }
}};
}

const std::vector<Bot>& bots() {
    static const auto all = [] {
        std::vector<Bot> list;
        for (int group = 0; group < std::ssize(groups()); ++group)
            for (Key pk = firstKey + group * keysOfGroup; auto& name : groups()[group].at("names"))
                list.push_back({pk += keysOfBot, name, group});
        return list;
    }();
    return all;
}

Key botNamed(const std::string& name) {
    if (const auto* bot = find(bots(), &Bot::name, name)) return bot->pk;
    throw std::invalid_argument("content/server/bots.json has no bot called \"" + name + '"');
}

User makeBot(const Bot& bot, DateTime now) {
    static const auto basis = json::parse(playerPreset("bot"));
    const auto& group = groups()[bot.group];
    Dice dice(bot.pk);
    auto preset = basis;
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
    if (group.contains("book") && bot.pk / keysOfBot % 3 == 0) team[4]["wears"].push_back(group["book"]);
    preset.update({{"nickname", bot.name}, {"level", level}, {"soldiers", team}});

    const auto seen = now - std::chrono::minutes(dice.between(5, 3 * 24 * 60));
    auto user = makePlayer(preset.dump(), seen, [pk = bot.pk]() mutable { return pk++; });
    auto& own = user.own();
    for (auto* board : {&own.boardlevel_atk, &own.boardlevel_def, &own.boardlevel_ave})
        *board = static_cast<std::int8_t>(dice.between(1, level / 2));
    user.data.ArenaDefenceData.User_BoardType = static_cast<std::int8_t>(dice.between(0, 2));
    befriend(user);
    return user;
}

}
