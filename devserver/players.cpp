#include "devserver/players.h"

#include <fmt/core.h>

#include <mutex>
#include <nlohmann/json.hpp>

#include "data/tables.h"
#include "engine/assets.h"
#include "protocol/user_data_parts.h"

using namespace std::chrono;
using nlohmann::json;

namespace Server {
namespace {
COtherXMLParser& tables() { return COtherXMLParser::GetInst(); }

// The rules of one kind of keys.
struct Keys {
    int most;
    minutes each;

    DateTime fullAt(int count, DateTime now) const { return now + std::max(0, most - count) * each; }
    int count(int before, DateTime full, DateTime now) const {
        const auto missing = full > now ? (full - now + each - DateTime::Ticks(1)) / each : 0;
        return std::max(before, most - static_cast<int>(missing));
    }
};
int rule(int text) { return std::stoi(CStringManager::GetInst().GetString(text, Common::eStringType::ja)); }
Keys keysAt(int level) {
    const auto* row = tables().MemPlayerExpData.find(level);
    return {row ? row->MaxKey : 0, minutes(rule(3134))};
}
Keys siegeKeys() { return {rule(3133), minutes(rule(3136))}; }

SItemData makeItem(std::int32_t code, std::int64_t pk) {
    const auto* kind = tables().GetItemData(code);
    if (!kind) throw std::runtime_error(fmt::format("there is no item {}", code));
    SItemData item{.item_pk = pk, .item_code = code};
    const auto option = [](std::uint32_t set, std::int32_t& stat, std::int32_t& value) {
        const auto choices = tables().GetItemOptionDictionary(set);
        if (!choices.empty()) stat = static_cast<std::int32_t>(choices[0]->Option), value = choices[0]->NinValue;
    };
    if (kind->IsEquip()) {
        option(kind->StatValue1, item.mainoption, item.mainvalue);
        option(kind->StatValue2, item.suboption1, item.suboption1value);
        option(kind->StatValue3, item.suboption2, item.suboption2value);
    }
    return item;
}

SMailBox makeMail(std::int32_t reward, std::int64_t pk, DateTime now) {
    const auto* kind = tables().GetMailRewardData(reward);
    if (!kind) throw std::runtime_error(fmt::format("there is no reward {}", reward));
    return {.mailbox_pk = pk,
            .sendusername = "Hearthmarch",
            .purpose = static_cast<std::int8_t>(kind->PurposeCode),
            .rewardcode = reward,
            .remaintime = now + days(30)};
}

void addSoldier(C2G_USER_DATA_ACK& data, const json& seed, const std::function<std::int64_t()>& nextPk) {
    const SSoldierData soldier{.soldier_pk = nextPk(),
                               .soldier_code = seed.at("code"),
                               .level = seed.value("level", 1),
                               .enchant = seed.value("enchant", 0)};
    if (!tables().GetMercenaryData(soldier.soldier_code))
        throw std::runtime_error(fmt::format("there is no soldier {}", soldier.soldier_code));
    data.SoldierDataList.push_back(soldier);
    data.SoldierCollectionList.push_back({data.UserData.user_pk, nextPk(), soldier.soldier_code});
    for (const int code : seed.value("wears", json::array())) {
        auto& item = data.ItemDataList.emplace_back(makeItem(code, nextPk()));
        item.equiped_soldier = soldier.soldier_pk;
        item.equiped_type = static_cast<std::int8_t>(static_cast<int>(tables().GetItemData(code)->Type) + 1);
    }
}
}

std::string serverContent(const std::string& name) {
    static const auto bundle = Bundle::open(Assets::read("server.assetbundle").value_or(""), "server.assetbundle");
    static std::mutex guard;
    const std::lock_guard lock(guard);
    const auto* bytes = bundle ? bundle->get<std::string>(name) : nullptr;
    if (!bytes) throw std::runtime_error("the content has no server/" + name);
    return *bytes;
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

User makePlayer(const std::string& text, DateTime now, const std::function<std::int64_t()>& nextPk) {
    const auto seed = json::parse(text);
    User user;
    user.flags = {.PlayEventFlags = seed.at("playEvents"), .ContentsFlags = seed.at("contents")};
    auto& data = user.data;
    auto& own = data.UserData;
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

    if (const auto* row = tables().MemPlayerExpData.find(own.level))
        own.exp = row->TotalExp - row->Exp + row->Exp * seed.at("bar").get<int>() / 100;
    if (const auto* below = tables().MemVipExpData.find(own.vip_level - 1)) own.vip_exp = below->Point;

    for (auto& soldier : seed.at("soldiers")) addSoldier(data, soldier, nextPk);
    if (!data.SoldierDataList.empty()) {
        const auto& leader = data.SoldierDataList.front();
        own.leadersoldier_pk = leader.soldier_pk;
        own.leadersoldier_code = leader.soldier_code;
        own.leadersoldier_level = leader.level;
        own.leadersoldier_enchant = static_cast<std::int8_t>(leader.enchant);
    }
    for (const int code : seed.at("items")) data.ItemDataList.push_back(makeItem(code, nextPk()));
    for (auto& stack : seed.at("stones")) data.MaterialItemDataList.push_back({nextPk(), stack.at(0), stack.at(1)});
    const auto& gifts = seed.at("gifts");
    for (std::size_t mail = 0; mail < seed.at("mails"); ++mail)
        data.MailBoxDataList.push_back(
            makeMail(gifts.at(mail % std::max<std::size_t>(1, gifts.size())), nextPk(), now));

    const int keys = seed.at("keys"), siege = seed.at("siegeKeys");
    data.KeyDataList = {{.key_pk = nextPk(),
                         .key_count = keys,
                         .key_Max_time = keysAt(own.level).fullAt(keys, now),
                         .siege_key_count = siege,
                         .siege_key_Max_time = siegeKeys().fullAt(siege, now)}};
    bringUpToDate(data, now);
    return user;
}

void bringUpToDate(C2G_USER_DATA_ACK& data, DateTime now) {
    data.ServerTime = now;
    const auto tomorrow = now.day() + days(1);
    data.NextDefaultTime = DateTime(tomorrow);
    data.NextArenaTime = data.NextSiegeTime = data.StarInitTime = DateTime(tomorrow + (Monday - weekday(tomorrow)));
    for (auto& keys : data.KeyDataList) {
        keys.key_count = keysAt(data.UserData.level).count(keys.key_count, keys.key_Max_time, now);
        keys.siege_key_count = siegeKeys().count(keys.siege_key_count, keys.siege_key_Max_time, now);
    }
}

std::vector<Message> partsOf(const C2G_USER_DATA_ACK& data) {
    std::vector<Message> parts;
    const auto cut = [&](auto part) {
        eachShared(part, data, [](auto& ofPart, auto& ofWhole) { ofPart = ofWhole; });
        parts.push_back(Message::of(part));
    };
    cut(C2G_USER_DATA_ACK1{});
    cut(C2G_USER_DATA_ACK2{});
    cut(C2G_USER_DATA_ACK3{});
    cut(C2G_USER_DATA_ACK4{});
    cut(C2G_USER_DATA_ACK5{});
    return parts;
}

}
