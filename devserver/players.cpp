#include "devserver/players.h"

#include <fmt/core.h>

#include <nlohmann/json.hpp>

#include "data/quest_kinds.h"
#include "data/tower_floors.h"
#include "devserver/belongings.h"
#include "devserver/bots.h"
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

// `entry` is the item's code, or an array of its code and enchant level.
SItemData& addItem(User& user, const json& entry, const NextPk& nextPk) {
    auto& item = user.data.ItemDataList.emplace_back(makeItem(entry.is_array() ? entry.at(0) : entry, nextPk()));
    if (entry.is_array()) setEnchant(item, entry.at(1));
    return item;
}

void addSoldier(User& user, const json& entry, const NextPk& nextPk) {
    const auto soldier = user.data.SoldierDataList.emplace_back(
        makeSoldier(entry.at("code"), nextPk(), std::min(entry.value("level", 1), user.own().level),
                    entry.value("enchant", 0), entry.value("transcend", 0)));
    for (auto& worn : entry.value("wears", json::array())) {
        auto& item = addItem(user, worn, nextPk);
        item.equiped_soldier = soldier.soldier_pk;
        item.equiped_type = static_cast<std::int8_t>(static_cast<int>(itemKind(item.item_code).Type) + 1);
    }
}

// Wins all stages of the story up to `last`. The wins get the numbers of stars in `stars`, repeated in turn.
void addWins(User& user, std::int32_t last, const json& stars, DateTime now, const NextPk& nextPk) {
    std::size_t wins = 0;
    for (auto stage = Story::first, won = 0; won != last;) {
        if (!stage)
            throw std::invalid_argument(
                fmt::format("\"cleared\" of a player is {}, which is no stage of the story", last));
        Story::recordWin(user, won = stage, stars.at(wins++ % std::max<std::size_t>(1, stars.size())), 60, now, nextPk);
        stage = stage == Story::gate && last >= Story::firstOfWorld2 ? Story::firstOfWorld2 : Story::nextStage(stage);
    }
}
}

std::string playerPreset(const std::string& name, const std::vector<std::string>& changes) {
    const auto all = json::parse(serverContent("players.json"), nullptr, true, true);
    if (!all.contains(name)) throw std::invalid_argument("content/server/players.json has no player \"" + name + '"');
    const auto& own = all[name];
    auto preset = own.contains("like") ? json::parse(playerPreset(own["like"])) : json::object();
    preset.update(own);
    for (auto& change : changes) {
        const auto key = change.substr(0, change.find('='));
        if (!preset.contains(key) || key == change)
            throw std::invalid_argument(
                fmt::format("\"{}\" changes nothing of a player. Write KEY=VALUE, with a key of players.json", change));
        const auto value = change.substr(key.size() + 1);
        preset[key] = preset[key].is_string() ? json(value) : json::parse(value);
    }
    return preset.dump();
}

User makePlayer(const std::string& text, DateTime now, const NextPk& nextPk) {
    const auto preset = json::parse(text);
    User user;
    user.flags = {.PlayEventFlags = preset.at("playEvents"), .ContentsFlags = preset.at("contents")};
    auto& data = user.data;
    auto& own = user.own();
    own = {.user_pk = nextPk(),
           .nickname = preset.value("nickname", ""),
           .level = preset.at("level"),
           .cash = preset.at("cash"),
           .buycash = preset.at("boughtCash"),
           .gold = preset.at("gold"),
           .honor = preset.at("honor"),
           .item_inven = preset.at("itemRoom"),
           .mercenary_inven = preset.at("soldierRoom"),
           .last_access_time = now,
           .last_logout_time = now,
           .boardlevel_atk = 1,
           .boardlevel_def = 1,
           .boardlevel_ave = 1,
           .vip_level = preset.at("vip"),
           .sidetutorial = preset.at("tutorial"),
           .aurellight = preset.at("aurelLight"),
           .DG_Ticket = preset.at("tickets")};
    own.arena_medal = preset.at("medals");
    own.siege_trophy = preset.at("trophies");
    own.mileage = preset.at("mileage");
    own.new_package_time = now + std::chrono::days(preset.at("newcomerDays").get<int>());
    data.CaratAccrue = preset.at("crystalsBought");
    data.StarData.user_pk = user.pk();

    if (setLevel(user, own.level))
        own.exp += tables().MemPlayerExpData.find(own.level)->Exp * preset.at("expPercent").get<int>() / 100;
    setVipLevel(user, own.vip_level);

    for (auto& soldier : preset.at("soldiers")) addSoldier(user, soldier, nextPk);
    if (!data.SoldierDataList.empty()) own.leadersoldier_pk = data.SoldierDataList.front().soldier_pk;
    for (auto& item : preset.at("items")) addItem(user, item, nextPk);
    for (auto& stack : preset.at("stones")) data.MaterialItemDataList.push_back({nextPk(), stack.at(0), stack.at(1)});
    updateDerivedData(user, nextPk);

    const auto& gifts = preset.at("gifts");
    for (std::size_t mail = 0; mail < preset.at("mails"); ++mail)
        data.MailBoxDataList.push_back(
            makeMail(gifts.at(mail % std::max<std::size_t>(1, gifts.size())), nextPk(), now));
    addWins(user, preset.at("cleared"), preset.at("stars"), now, nextPk);
    const auto floors = towerFloors();
    for (std::size_t i = 0; i < preset.at("floors"); ++i)
        data.DestinyTowerList.push_back({user.pk(), nextPk(), floors.at(i)->DungeonID, now});
    for (auto& name : preset.at("friends")) data.AcceptFriendList.push_back({user.pk(), botNamed(name)});
    for (auto& name : preset.at("requests")) data.RequestFriendList.push_back({botNamed(name), user.pk(), now});
    for (const std::int32_t quest : preset.at("quests"))
        data.QuestList.push_back({user.pk(), quest, 0, static_cast<std::int8_t>(eQuestState::InProgress)});
    user.invitedCount = preset.at("invited");
    user.gallons = preset.value("gallons", 0);
    if (preset.at("welcomeGifts")) Welcome::begin(user, Welcome::newcomer, now);

    data.KeyDataList = {{.key_pk = nextPk(), .key_Max_time = now, .siege_key_Max_time = now}};
    setKeys(user, KeyKind::dungeon, preset.at("keys"), now);
    setKeys(user, KeyKind::siege, preset.at("siegeKeys"), now);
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
