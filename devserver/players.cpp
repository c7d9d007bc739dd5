#include "devserver/players.h"

#include <nlohmann/json.hpp>

#include "data/quest_kinds.h"
#include "devserver/belongings.h"
#include "devserver/folk.h"
#include "devserver/goods.h"
#include "devserver/hooks.h"
#include "devserver/keys.h"
#include "devserver/mail.h"
#include "devserver/rules.h"
#include "devserver/story.h"
#include "devserver/welcome.h"
#include "protocol/user_data_parts.h"

using nlohmann::json;

namespace Server {
namespace {
using NextPk = std::function<Key()>;

// `seed` is the item's code, or an array of its code and enchant level.
SItemData& addItem(User& user, const json& seed, const NextPk& nextPk) {
    auto& item = user.data.ItemDataList.emplace_back(makeItem(seed.is_array() ? seed.at(0) : seed, nextPk()));
    if (seed.is_array()) setEnchant(item, seed.at(1));
    return item;
}

void addSoldier(User& user, const json& seed, const NextPk& nextPk) {
    const auto soldier = user.data.SoldierDataList.emplace_back(
        makeSoldier(seed.at("code"), nextPk(), std::min(seed.value("level", 1), user.own().level),
                    seed.value("enchant", 0), seed.value("transcend", 0)));
    for (auto& worn : seed.value("wears", json::array())) {
        auto& item = addItem(user, worn, nextPk);
        item.equiped_soldier = soldier.soldier_pk;
        item.equiped_type = static_cast<std::int8_t>(static_cast<int>(itemKind(item.item_code).Type) + 1);
    }
}

void addWins(User& user, std::int32_t last, const json& stars, DateTime now, const NextPk& nextPk) {
    std::size_t wins = 0;
    for (auto stage = Story::first, won = 0; won != last;) {
        if (!stage) throw std::invalid_argument("the story does not lead to " + std::to_string(last));
        Story::recordWin(user, won = stage, stars.at(wins++ % std::max<std::size_t>(1, stars.size())), 60, now, nextPk);
        stage = stage == Story::gate && last >= Story::firstOfWorld2 ? Story::firstOfWorld2 : Story::nextStage(stage);
    }
}

Key folkNamed(const std::string& name) {
    const auto* one = find(folk(), &Folk::name, name);
    if (!one) throw std::invalid_argument("none of the folk is called " + name);
    return one->pk;
}
}

std::string playerSeed(const std::string& name, const std::vector<std::string>& changes) {
    const auto all = json::parse(serverContent("players.json"), nullptr, true, true);
    if (!all.contains(name)) throw std::invalid_argument("there is no player \"" + name + "\"");
    const auto& own = all[name];
    auto seed = own.contains("like") ? json::parse(playerSeed(own["like"])) : json::object();
    seed.update(own);
    for (auto& change : changes) {
        const auto key = change.substr(0, change.find('='));
        if (!seed.contains(key) || key == change) throw std::invalid_argument("a player has no \"" + change + "\"");
        const auto value = change.substr(key.size() + 1);
        seed[key] = seed[key].is_string() ? json(value) : json::parse(value);
    }
    return seed.dump();
}

User makePlayer(const std::string& text, DateTime now, const NextPk& nextPk) {
    const auto seed = json::parse(text);
    User user;
    user.flags = {.PlayEventFlags = seed.at("playEvents"), .ContentsFlags = seed.at("contents")};
    auto& data = user.data;
    auto& own = user.own();
    own = {.user_pk = nextPk(),
           .nickname = seed.value("nickname", ""),
           .level = seed.at("level"),
           .cash = seed.at("cash"),
           .buycash = seed.at("boughtCash"),
           .gold = seed.at("gold"),
           .honor = seed.at("honor"),
           .item_inven = seed.at("itemRoom"),
           .mercenary_inven = seed.at("soldierRoom"),
           .last_access_time = now,
           .last_logout_time = now,
           .boardlevel_atk = 1,
           .boardlevel_def = 1,
           .boardlevel_ave = 1,
           .vip_level = seed.at("vip"),
           .sidetutorial = seed.at("tutorial"),
           .aurellight = seed.at("aurelLight"),
           .DG_Ticket = seed.at("tickets")};
    own.arena_medal = seed.at("medals");
    own.siege_trophy = seed.at("trophies");
    own.mileage = seed.at("mileage");
    own.new_package_time = now + std::chrono::days(seed.at("newcomerDays").get<int>());
    data.CaratAccrue = seed.at("crystalsBought");
    data.StarData.user_pk = user.pk();

    if (setLevel(user, own.level))
        own.exp += tables().MemPlayerExpData.find(own.level)->Exp * seed.at("expPercent").get<int>() / 100;
    setVipLevel(user, own.vip_level);

    for (auto& soldier : seed.at("soldiers")) addSoldier(user, soldier, nextPk);
    if (!data.SoldierDataList.empty()) own.leadersoldier_pk = data.SoldierDataList.front().soldier_pk;
    for (auto& item : seed.at("items")) addItem(user, item, nextPk);
    for (auto& stack : seed.at("stones")) data.MaterialItemDataList.push_back({nextPk(), stack.at(0), stack.at(1)});
    updateDerivedData(user, nextPk);

    const auto& gifts = seed.at("gifts");
    for (std::size_t mail = 0; mail < seed.at("mails"); ++mail)
        data.MailBoxDataList.push_back(
            makeMail(gifts.at(mail % std::max<std::size_t>(1, gifts.size())), nextPk(), now));
    addWins(user, seed.at("cleared"), seed.at("stars"), now, nextPk);
    for (auto& name : seed.at("friends")) data.AcceptFriendList.push_back({user.pk(), folkNamed(name)});
    for (auto& name : seed.at("requests")) data.RequestFriendList.push_back({folkNamed(name), user.pk(), now});
    for (const std::int32_t quest : seed.at("quests"))
        data.QuestList.push_back({user.pk(), quest, 0, static_cast<std::int8_t>(eQuestState::InProgress)});
    user.invitedCount = seed.at("invited");
    user.gallons = seed.value("gallons", 0);
    if (seed.at("welcomeGifts")) Welcome::begin(user, Welcome::newcomer, now);

    data.KeyDataList = {{.key_pk = nextPk(), .key_Max_time = now, .siege_key_Max_time = now}};
    setKeys(user, KeyKind::dungeon, seed.at("keys"), now);
    setKeys(user, KeyKind::siege, seed.at("siegeKeys"), now);
    return user;
}

C2G_USER_DATA_ACK dataOf(const World& world, const User& user) {
    auto data = user.data;
    data.ServerTime = world.now;
    data.NextDefaultTime = nextMidnight(world.now);
    data.NextArenaTime = data.NextSiegeTime = data.StarInitTime = nextMonday(world.now);
    FillIn::run(world, user, data);
    return data;
}

std::vector<Message> partsOf(const C2G_USER_DATA_ACK& data) {
    std::vector<Message> parts;
    const auto addPart = [&](auto part) {
        eachShared(part, data, [](auto& ofPart, auto& ofWhole) { ofPart = ofWhole; });
        parts.push_back(Message::of(part));
    };
    addPart(C2G_USER_DATA_ACK1{});
    addPart(C2G_USER_DATA_ACK2{});
    addPart(C2G_USER_DATA_ACK3{});
    addPart(C2G_USER_DATA_ACK4{});
    addPart(C2G_USER_DATA_ACK5{});
    return parts;
}

}
