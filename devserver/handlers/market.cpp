// The outside item market, a web service. It keeps its own copy of each item: the properties that a game posts are
// ignored.
#include "data/limits.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"
#include "devserver/secret.h"
#include "devserver/web_call.h"

using nlohmann::json;

namespace Server {
namespace {
constexpr std::int32_t firstItem = 10003;  // a sword
constexpr std::chrono::minutes codeLifetime{10};

struct Entry {
    Key id = 0;
    SItemData item;
    bool purchased = false;
};
struct MarketAccount {
    bool open = false;
    std::string code;  // for the login page; can be used once
    DateTime codeExpires;
    std::int64_t points = 0;
    std::vector<Entry> entries;
};
const PerUser<MarketAccount> marketAccounts{"market"};

MarketAccount& marketAccountOf(World& world, User& user) {
    require(marketAccounts.read(world, user).open, Status::forbidden);
    return marketAccounts.edit(world, user);
}

json itemJson(const SItemData& item) {
    const auto& kind = itemKind(item.item_code);
    return {{"game_item_master_id", item.item_code},
            {"attribute_overrides",
             {{"level", item.enchant},
              {"grade", kind.Grade},
              {"opt_code1", kind.StatValue1},
              {"opt_code2", kind.StatValue2},
              {"opt_stat1", item.mainoption},
              {"opt_stat2", item.suboption1},
              {"opt_value1", item.mainvalue},
              {"opt_value2", item.suboption1value},
              {"exp", item.enchant_exp}}}};
}

json checkAccount(World& world, User& user, const json&) {
    auto& account = marketAccounts.edit(world, user);
    if (account.open) return {{"hasAccount", true}};
    account.code = urlSafe(newSecret());
    account.codeExpires = world.now + codeLifetime;
    return {{"hasAccount", false}, {"otp", account.code}};
}

std::string logIn(World& world, const std::string& rest) {
    for (auto& [pk, waiting] : marketAccounts.all(world)) {
        if (waiting.open || rest != waiting.code + "/" || world.now >= waiting.codeExpires) continue;
        auto& account = marketAccounts.edit(world, world.user(pk));
        account.open = true;
        account.code.clear();
        account.entries.push_back({world.nextPk(), makeItem(firstItem, 0, &world.dice), true});
        return serverContent("market.html");
    }
    throw WebRefusal{Status::notFound};
}

// Takes the item from the user here, since no other request of the game does that.
json deposit(World& world, User& user, const json& params) {
    auto& account = marketAccountOf(world, user);
    const auto item = itemOf(user, numberAt(params, "itemId"));
    require(item.equiped_soldier == 0, Status::conflict);
    std::erase_if(user.data.ItemDataList, [&](auto& one) { return one.item_pk == item.item_pk; });
    account.entries.push_back({world.nextPk(), item, false});
    account.points += Limits::depositPoints;
    return json::object();
}

// Lists the user's items. An item without a row in the tables is left out until the row is back.
json items(World& world, User& user, const json&) {
    auto list = json::array();
    for (auto& entry : marketAccountOf(world, user).entries) {
        if (!tables().GetItemData(entry.item.item_code)) continue;
        auto& one = list.emplace_back(itemJson(entry.item));
        one["game_item_id"] = std::to_string(entry.id);
        one["purchased"] = entry.purchased ? "true" : "false";
    }
    return {{"recv_data", list}};
}

json pickUp(World& world, User& user, const json& params) {
    auto& entries = marketAccountOf(world, user).entries;
    const auto entry = std::ranges::find(entries, numberAt(params, "game_item_id"), &Entry::id);
    require(entry != entries.end(), Status::notFound);
    requireRoom(user, 0, 1);
    auto& item = user.data.ItemDataList.emplace_back(entry->item);
    item.item_pk = world.nextPk();
    entries.erase(entry);
    auto taken = itemJson(item);
    auto& attributes = taken["attribute_overrides"];
    attributes["item_pk"] = item.item_pk;
    attributes["opt_stat3"] = item.suboption2;
    attributes["opt_value3"] = item.suboption2value;
    return {{"recv_data", taken}};
}

// Only checks that the achievement exists. For the reward, the game then sends a request to the game server.
json achievement(World& world, User& user, const json& params) {
    marketAccountOf(world, user);
    const auto code = numberAt(params, "aId");
    require(std::in_range<std::int32_t>(code) && tables().MemAchievementData.find(static_cast<std::int32_t>(code)),
            Status::notFound);
    return json::object();
}

C2G_ACHIEVEMENT_VELMORA_REWARD_ACK handInPoints(World& world, User& user, const C2G_ACHIEVEMENT_VELMORA_REWARD_REQ&) {
    require(marketAccounts.read(world, user).open, ERR_REWARD_VELMORA_NC);
    require(user.own().vppoint > 0, ERR_REWARD_VELMORA_RESPONSE);
    marketAccounts.edit(world, user).points += std::exchange(user.own().vppoint, 0);
    return {.Check = 1};
}

const WebPage page{"/ott/log/", logIn};
const WebCall calls[] = {{"GET /api/app/bazzo/user", checkAccount},
                         {"POST /api/app/bazzo/deposit", deposit},
                         {"GET /api/app/bazzo/items", items},
                         {"POST /api/app/bazzo/items/pickup", pickUp},
                         {"GET /api/app/bazzo/achievement", achievement}};
const Handler handlers[] = {handInPoints};
}
}
