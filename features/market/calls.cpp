#include "features/market/calls.h"

#include "data/tables.h"
#include "engine/web.h"
#include "net/server_manager.h"
#include "net/web_call.h"
#include "player/item_inventory_data_mgr.h"

namespace Market {
namespace {
using namespace WebApi;

Answered anyAnswer(Done then) {
    return [then](const Json* answer) { then(answer != nullptr); };
}

// The market's name of a stat (eItemStat).
std::string statName(std::uint32_t stat) {
    static constexpr const char* names[] = {"eAttack",
                                            "eDefance",
                                            "eHeath",
                                            "eAccuracy",
                                            "eCritical",
                                            "eCriticaldamage",
                                            "eFlee",
                                            "eCounter",
                                            "eCasttime",
                                            "eBlindresist",
                                            "eFrostresist",
                                            "eBurnsresist",
                                            "eSilenceresist",
                                            "eRestrictionresist",
                                            "eBleedresist",
                                            "eStunresist",
                                            "ePoisionresist",
                                            "eFearresist",
                                            "eAllresist",
                                            "eProtect",
                                            "eAttackPer",
                                            "eDefancePer",
                                            "eHeathPer",
                                            "eWeakPer",
                                            "eWearkDamage",
                                            "eAttackSpeed",
                                            "eDamagePer",
                                            "eElectricresist",
                                            "eEnd"};
    return stat < std::size(names) ? names[stat] : std::to_string(stat);
}

template <class T>
bool read(const Json& object, const char* key, T& into) {
    const auto found = number<T>(object, key);
    if (found) into = *found;
    return found.has_value();
}

const CBaseItem* kindOf(const Json& entry) {
    const auto code = number<std::uint32_t>(entry, "game_item_master_id");
    const auto* kind = code ? tables().GetBaseItem(*code) : nullptr;
    return kind && (kind->IsEquip() || kind->IsSkillBook()) ? kind : nullptr;
}

std::optional<bool> parseBool(const Json& value) {
    if (value.is_boolean()) return value.get<bool>();
    auto text = value.is_string() ? value.get<std::string>() : "";
    for (auto& letter : text) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return text == "true" || text == "false" ? std::optional(text == "true") : std::nullopt;
}

std::optional<Entries> entriesOf(const Json& list) {
    if (!list.is_array()) return {};
    Entries all;
    for (auto& row : list) {
        const auto &id = member(row, "game_item_id"), &attributes = member(row, "attribute_overrides");
        const auto purchased = parseBool(member(row, "purchased"));
        auto& entry = all.emplace_back();
        if (!(kindOf(row) && id.is_string() && purchased && read(row, "game_item_master_id", entry.itemCode) &&
              read(attributes, "level", entry.level) && read(attributes, "grade", entry.grade) &&
              read(attributes, "opt_code1", entry.optCode1) && read(attributes, "opt_code2", entry.optCode2) &&
              read(attributes, "opt_stat1", entry.optStat1) && read(attributes, "opt_stat2", entry.optStat2) &&
              read(attributes, "opt_value1", entry.optValue1) && read(attributes, "opt_value2", entry.optValue2) &&
              read(attributes, "exp", entry.exp)))
            return {};
        entry.gameItemID = id.get<std::string>();
        entry.purchased = *purchased;
    }
    return all;
}

ItemPtr itemOf(const Json& entry) {
    const auto& attributes = member(entry, "attribute_overrides");
    CItem item{.BaseItem = kindOf(entry), .ItemCount = 1, .NewItem = true};
    const bool isComplete =
        item.BaseItem && read(attributes, "item_pk", item.ItemPk) && item.ItemPk > 0 &&
        read(attributes, "level", item.Level) && read(attributes, "opt_stat1", item.OptionOne) &&
        read(attributes, "opt_stat2", item.OptionTwo) && read(attributes, "opt_value1", item.OptionOneValue) &&
        read(attributes, "opt_value2", item.OptionTwoValue) && read(attributes, "exp", item.Expvalue);
    // Few items have a third option, and the market may leave it out.
    read(attributes, "opt_stat3", item.OptionThree);
    read(attributes, "opt_value3", item.OptionThreeValue);
    return isComplete ? std::make_shared<CItem>(item) : nullptr;
}
}

void BazzoCheckLogin(std::function<void(bool, const std::string&)> then) {
    get({.name = "bazzo", .path = ofAccount("api/app/bazzo/user"), .secret = true}, [then](const Json* answer) {
        const auto hasAccount = answer ? parseBool(member(*answer, "hasAccount")) : std::nullopt;
        if (!hasAccount) return then(false, "");
        if (*hasAccount) {
            server().m_bazzoHasAccount = 1;
            return then(true, "");
        }
        const auto& code = member(*answer, "otp");
        then(false, code.is_string() ? code.get<std::string>() : "");
    });
}

std::string loginPage(const std::string& code) {
    return server().BAZZO_HOME() + "/ott/log/" + Web::escaped(code) + "/";
}

void BazzoDepositSend(const CItem& item, Done then) {
    using std::to_string;
    const auto& kind = *item.BaseItem;
    auto body = withAccountID();
    body["game_master_id"] = to_string(kind.Code);
    body["itemId"] = to_string(item.ItemPk);
    auto& attributes = body["attribute_overrides"];
    attributes[statName(item.OptionOne)] =
        to_string(static_cast<int>(CItemInventoryDataMgr::ItemUpGradetValue(item, 1)));
    attributes[statName(item.OptionTwo)] = to_string(item.OptionTwoValue);
    attributes["level"] = to_string(item.Level);
    attributes["grade"] = to_string(kind.Grade);
    attributes["opt_code1"] = to_string(kind.StatValue1);
    attributes["opt_code2"] = to_string(kind.StatValue2);
    attributes["opt_stat1"] = to_string(item.OptionOne);
    attributes["opt_stat2"] = to_string(item.OptionTwo);
    attributes["opt_value1"] = to_string(item.OptionOneValue);
    attributes["opt_value2"] = to_string(item.OptionTwoValue);
    attributes["exp"] = to_string(item.Expvalue);
    post({"bazzo deposit", "api/app/bazzo/deposit"}, body, anyAnswer(std::move(then)));
}

void BazzoRewardVP(std::int64_t achievement, Done then) {
    get({"bazzo vp", fmt::format("{}&aId={}", ofAccount("api/app/bazzo/achievement"), achievement)},
        anyAnswer(std::move(then)));
}

void BazzoOutboxListSend(std::function<void(std::optional<Entries>)> then) {
    server().WEB_SENDING = true;
    get({"bazzo outbox", ofAccount("api/app/bazzo/items")}, [then](const Json* answer) {
        server().WEB_SENDING = false;
        then(answer ? entriesOf(member(*answer, "recv_data")) : std::nullopt);
    });
}

void BazzoPickupSend(const std::string& gameItemID, Done then) {
    server().WEB_SENDING = true;
    auto body = withAccountID();
    body["game_item_id"] = gameItemID;
    post({"bazzo pickup", "api/app/bazzo/items/pickup"}, body, [then](const Json* answer) {
        server().WEB_SENDING = false;
        const auto item = answer ? itemOf(member(*answer, "recv_data")) : nullptr;
        if (item && !ownItems().GetAllItem(item->ItemPk)) ownItems().AddNewItem(item);  // a reconnect may have added it
        then(item != nullptr);
    });
}
}
