#include "devserver/goods.h"

#include <fmt/core.h>

#include <limits>

#include "data/shop_rules.h"
#include "data/soldier_growth.h"
#include "devserver/keys.h"
#include "devserver/mail.h"
#include "devserver/rules.h"

namespace Server {
namespace {
std::int32_t addCapped(std::int32_t value, std::int64_t added) {
    if (added < 0) throw std::logic_error("a granted amount is negative");
    return static_cast<std::int32_t>(std::min<std::int64_t>(value + added, std::numeric_limits<std::int32_t>::max()));
}

struct Purse {
    std::int32_t& balance;
    ERR_CODE error;
};
Purse purseOf(User& user, Goods goods) {
    auto& own = user.own();
    switch (goods) {
        case Goods::gold: return {own.gold, ERR_USER_WANT_MONEY};
        case Goods::honor: return {own.honor, ERR_USER_WANT_HONOR};
        case Goods::crystals: return {own.cash, ERR_USER_WANT_CASH};
        case Goods::boughtCrystals: return {own.buycash, ERR_USER_WANT_CASH};
        case Goods::gallons: return {user.gallons, ERR_GUILD_GOODS_LACK};
        case Goods::medals: return {own.arena_medal, ERR_ITEM_NOTENOUGH_COUNT};
        case Goods::trophies: return {own.siege_trophy, ERR_ITEM_NOTENOUGH_COUNT};
        case Goods::aurelLight: return {own.aurellight, ERR_USER_WANT_AURELLIGHT};
        case Goods::tickets: return {own.DG_Ticket, ERR_USER_WANT_DG_TICKET};
        default: throw std::logic_error("pay() or grant() got goods that are no currency");
    }
}

bool areKeys(Goods goods) { return goods == Goods::keys || goods == Goods::siegeKeys; }
KeyKind kindOf(Goods keys) { return keys == Goods::keys ? KeyKind::dungeon : KeyKind::siege; }
int keysHeld(const World& world, const User& user, Goods keys) {
    const auto data = keysOf(user, world.now);
    return keys == Goods::keys ? data.key_count : data.siege_key_count;
}

std::uint32_t drawRank(Dice& dice, int minRank) {
    const int roll = dice.between(1, 100);
    return std::clamp(minRank + (roll > Shop::odds[0]) + (roll > Shop::odds[0] + Shop::odds[1]), 1, 6);
}

std::int32_t drawEquipment(Dice& dice, int minGrade) {
    const auto grade = drawRank(dice, minGrade);
    std::vector<std::int32_t> codes;
    for (auto& kind : tables().MemItemDictionary)
        if (kind.IsEquip() && kind.LimitEnchant > 0 && kind.Grade == grade) codes.push_back(kind.Code);
    return dice.pick(codes);
}

[[noreturn]] void throwUnknownKind(const char* table, int kind) {
    throw std::runtime_error(fmt::format("the table {} has a reward of the unknown kind {}", table, kind));
}
}

std::int32_t pay(World& world, User& user, Goods goods, std::int64_t price, ERR_CODE error) {
    if (price < 0) throw std::logic_error("a price is negative");
    if (areKeys(goods)) {
        const auto left = keysHeld(world, user, goods) - price;
        require(left >= 0, error ? error : ERR_DUNGEON_ENTER_KEY_LACK);
        if (price) setKeys(user, kindOf(goods), static_cast<int>(left), world.now);
        return static_cast<std::int32_t>(left);
    }
    const auto purse = purseOf(user, goods);
    if (goods == Goods::crystals && price > purse.balance) {
        pay(world, user, Goods::boughtCrystals, price - purse.balance, error);
        return purse.balance = 0;
    }
    require(price <= purse.balance, error ? error : purse.error);
    return purse.balance -= static_cast<std::int32_t>(price);
}

SMaterialItemData payStones(User& user, std::int32_t code, int count, ERR_CODE error) {
    auto& stack = require(find(user.data.MaterialItemDataList, &SMaterialItemData::item_code, code), error);
    require(count >= 0 && count <= stack.itemcount, error);
    stack.itemcount -= count;
    return stack;
}

Gift Gift::ofMail(std::int32_t reward) {
    const auto* row = tables().GetMailRewardData(reward);
    if (!row) throw std::runtime_error("the table mailrewarddata has no reward " + std::to_string(reward));
    const auto value = row->TypeValue;
    switch (row->Type) {
        case 1: return {Goods::keys, value};
        case 2: return {Goods::gold, value};
        case 3: return {Goods::honor, value};
        case 4: return {Goods::crystals, value};
        case 5: return {Goods::summon, 1, value};
        case 6: return {Goods::chest, 1, value};
        case 7: return {Goods::item, row->ItemCount, value};
        case 8: return {Goods::gallons, value};
        case 15: return {Goods::boughtCrystals, value};
        case 19: return {Goods::medals, value};
        case 20: return {Goods::trophies, value};
        case 21: return {Goods::aurelLight, value};
        case 22: return {Goods::tickets, value};
        default: throwUnknownKind("mailrewarddata", row->Type);
    }
}

Gift Gift::ofQuest(const QuestReward& reward) {
    using enum Goods;
    const auto code = static_cast<std::int32_t>(reward.m_RewardID);
    if (reward.m_Type == 8) return {mail, 1, code};
    if (reward.m_Type < 0 || reward.m_Type > 6) throwUnknownKind("questcomplete", reward.m_Type);
    return {std::array{nothing, gold, honor, crystals, exp, keys, item}[reward.m_Type], reward.m_Valume, code};
}

Gift Gift::ofAchievement(int kind, std::int32_t value) {
    using enum Goods;
    if (kind == 11 || kind == 12) return {mail, 1, value};
    if (kind < 1 || kind > 4) throwUnknownKind("Achievement", kind);
    return {std::array{keys, gold, crystals, honor}[kind - 1], value};
}

Gift Gift::ofAccessTime(int kind, std::int32_t amount) {
    using enum Goods;
    if (kind < 1 || kind > 12) throwUnknownKind("accesstime", kind);
    if (kind > 4) return {item, amount, kind > 8 ? 50001 + (kind - 9) : 50011 + (kind - 5)};  // iron or ink
    return {std::array{crystals, gold, honor, keys}[kind - 1], amount};
}

Gift drawGift(Dice& dice, const Gift& gift, const std::vector<SSoldierData>& alreadyDrawn) {
    if (gift.goods == Goods::summon)
        return {Goods::soldier, 1, drawSoldier(dice, drawRank(dice, gift.code), alreadyDrawn)};
    if (gift.goods == Goods::chest) return {Goods::item, 1, drawEquipment(dice, gift.code)};
    return gift;
}

Granted grant(World& world, User& user, const Gift& gift) {
    const auto [goods, amount, code] = gift;
    Granted got;
    switch (goods) {
        case Goods::nothing: break;
        case Goods::keys:
        case Goods::siegeKeys:
            got.total = addCapped(keysHeld(world, user, goods), amount);
            setKeys(user, kindOf(goods), got.total, world.now);
            break;
        case Goods::exp:
            gainExp(world, user, amount);
            got.total = user.own().exp;
            break;
        case Goods::soldier:
        case Goods::summon:
            for (int i = 0; i < amount; ++i)
                got.soldiers.push_back(gainSoldier(world, user, drawGift(world.dice, gift, got.soldiers).code));
            break;
        case Goods::item:
            if (!itemKind(code).IsEquip() && !itemKind(code).IsSkillBook()) {
                got.stack = gainStones(world, user, code, amount);
                got.total = got.stack.itemcount;
                break;
            }
            [[fallthrough]];
        case Goods::chest:
            for (int i = 0; i < amount; ++i)
                got.items.push_back(gainItem(world, user, drawGift(world.dice, gift).code));
            break;
        case Goods::mail:
            for (int i = 0; i < amount; ++i) sendMail(world, user, code);
            break;
        default: auto& balance = purseOf(user, goods).balance; got.total = balance = addCapped(balance, amount);
    }
    return got;
}

// Items that a soldier wears take up no room.
void requireRoom(const User& user, int soldiers, int items) {
    const auto inBag = std::ranges::count(user.data.ItemDataList, 0, &SItemData::equiped_soldier);
    require(!items || inBag + items <= user.own().item_inven, ERR_ITEM_INVEN_OVER);
    require(!soldiers || std::ssize(user.data.SoldierDataList) + soldiers <= user.own().mercenary_inven,
            ERR_SOLDIER_INVEN_OVER);
}

SSoldierData gainSoldier(World& world, User& user, std::int32_t code) {
    soldierKind(code);  // throws if there is no such soldier
    return user.data.SoldierDataList.emplace_back(SSoldierData{world.nextPk(), code, 1});
}

SItemData gainItem(World& world, User& user, std::int32_t code) {
    return user.data.ItemDataList.emplace_back(makeItem(code, world.nextPk(), &world.dice));
}

SMaterialItemData gainStones(World& world, User& user, std::int32_t code, int count) {
    itemKind(code);  // throws if there is no such item
    auto& stacks = user.data.MaterialItemDataList;
    auto* stack = find(stacks, &SMaterialItemData::item_code, code);
    if (!stack) stack = &stacks.emplace_back(SMaterialItemData{world.nextPk(), code});
    stack->itemcount = addCapped(stack->itemcount, count);
    return *stack;
}

// `own.exp` is the sum over all levels. At the last level, it stops one point below the level's end.
void gainExp(World& world, User& user, int exp) {
    auto& own = user.own();
    const auto& levels = tables().MemPlayerExpData;
    const int before = own.level, keys = keysHeld(world, user, Goods::keys);
    own.exp = addCapped(own.exp, exp);
    for (auto* level = levels.find(own.level); level && own.exp >= level->TotalExp; level = levels.find(own.level))
        if (levels.contains(own.level + 1))
            ++own.level;
        else
            own.exp = level->TotalExp - 1;
    if (own.level > before) setKeys(user, KeyKind::dungeon, std::max(keys, maxKeys(user, KeyKind::dungeon)), world.now);
}

void gainExp(const User& user, SSoldierData& soldier, int exp) {
    const int levelCap = Growth::levelCap(user.own().level, soldier.transcend);
    const int maxExp = static_cast<int>(tables().GetTotalLowMerCenaryLvData(levelCap)) - 1;
    soldier.exp = std::max(soldier.exp, std::min(addCapped(soldier.exp, exp), maxExp));
    soldier.level = std::max(soldier.level, tables().GetNowLvMercenaryData_TotalExp_New(soldier.exp) + 1);
}

SSoldierData& soldierOf(User& user, Key pk, ERR_CODE error) {
    return require(find(user.data.SoldierDataList, &SSoldierData::soldier_pk, pk), error);
}

SItemData& itemOf(User& user, Key pk, ERR_CODE error) {
    return require(find(user.data.ItemDataList, &SItemData::item_pk, pk), error);
}

std::vector<SItemData> wornBy(const User& user, Key soldier) {
    std::vector<SItemData> worn;
    for (auto& item : user.data.ItemDataList)
        if (soldier && item.equiped_soldier == soldier) worn.push_back(item);
    return worn;
}

DELETE_SOLDIER dismiss(User& user, Key soldier) {
    soldierOf(user, soldier);
    require(soldier != user.own().leadersoldier_pk, ERR_SOLDIER_LEADER);
    DELETE_SOLDIER gone{.DeleteSoldierPK = soldier};
    for (auto& item : wornBy(user, soldier)) gone.DeleteEquipItemPK.push_back(item.item_pk);
    auto& data = user.data;
    std::erase_if(data.ItemDataList, [&](auto& item) { return item.equiped_soldier == soldier; });
    std::erase_if(data.SoldierDataList, [&](auto& one) { return one.soldier_pk == soldier; });
    std::erase_if(data.ArenaDefenceData_Soldier, [&](auto& one) { return one.PK == soldier; });
    std::erase_if(data.ArenaDefenceData_Item, [&](auto& worn) { return worn.SPK == soldier; });
    return gone;
}

std::int32_t drawSoldier(Dice& dice, std::uint32_t rank, const std::vector<SSoldierData>& alreadyDrawn) {
    std::vector<std::int32_t> all;
    for (auto& entry : tables().MemCollectionSoilderData2)
        if (soldierKind(entry.SoilderCode).MemRank == rank) all.push_back(entry.SoilderCode);
    auto candidates = all;
    for (auto& one : alreadyDrawn) {
        std::erase(candidates, one.soldier_code);
        if (candidates.empty()) candidates = all;
    }
    return dice.pick(candidates);
}

void setEnchant(SItemData& item, int level) {
    item.enchant = static_cast<std::int8_t>(level);
    item.enchant_exp = static_cast<std::int32_t>(itemKind(item.item_code).EnchantExp * level);
}

SSoldierData makeSoldier(std::int32_t code, Key pk, int level, int enchant, int transcend) {
    SSoldierData soldier{.soldier_pk = pk,
                         .soldier_code = code,
                         .level = level,
                         .transcend = static_cast<std::int8_t>(transcend),
                         .enchant = enchant};
    soldier.exp = tables().GetTotalLowMerCenaryLvData(level - 1);
    soldier.enchantexp = tables().GetTotalLowMerCenaryExpData(enchant, soldierKind(code).MemRank);
    return soldier;
}

bool setLevel(User& user, int level) {
    const auto* row = tables().MemPlayerExpData.find(level);
    if (!row) return false;
    user.own().level = level;
    user.own().exp = row->TotalExp - row->Exp;
    return true;
}

bool setVipLevel(User& user, int level) {
    if (!tables().MemVipExpData.contains(level)) return false;
    const auto* below = tables().MemVipExpData.find(level - 1);
    user.own().vip_level = static_cast<std::int8_t>(level);
    user.own().vip_exp = below ? below->Point : 0;
    return true;
}

SItemData makeItem(std::int32_t code, Key pk, Dice* dice) {
    const auto& kind = itemKind(code);
    SItemData item{.item_pk = pk, .item_code = code};
    const auto roll = [&](std::uint32_t set, std::int32_t& stat, std::int32_t& value) {
        const auto choices = tables().GetItemOptionDictionary(set);
        if (choices.empty()) return;
        const auto* option = dice ? dice->pick(choices) : choices[0];
        stat = static_cast<std::int32_t>(option->Option);
        value = dice ? dice->between(option->NinValue, option->MaxValue) : option->NinValue;
    };
    if (kind.IsEquip()) {
        roll(kind.StatValue1, item.mainoption, item.mainvalue);
        roll(kind.StatValue2, item.suboption1, item.suboption1value);
        roll(kind.StatValue3, item.suboption2, item.suboption2value);
    }
    return item;
}

}
