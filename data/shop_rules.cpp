#include "data/shop_rules.h"

#include <cmath>

#include "data/string_manager.h"
#include "data/tables.h"
#include "engine/number.h"

using namespace Common;

namespace Shop {
namespace {
// Returns the positive number that the text with this id contains, or `fallback`.
template <class Number>
Number numberIn(int id, Number fallback) {
    const auto number = parseNumber<Number>(CStringManager::GetInst().rule(id));
    return number > Number{} ? *number : fallback;
}

ShopLimitSchedule scheduleOf(std::uint32_t storeIndex) {
    if (const auto* offer = tables().GetShopData_byCode(storeIndex)) return offer->LimitSchedule;
    const auto package = tables().GetPremiumIdxData(storeIndex);
    return package.empty() ? ShopLimitSchedule::none : package[0]->LimitSchedule;
}
}

const PackRow* packRow(std::uint32_t storeIndex) {
    static constexpr PackRow rows[] = {{31000, "CGUIEventType3", growthPackage, growthPackage},
                                       {31500, "CGUIExpPackagePopup", expPackage, expPackage},
                                       {32000, "CGUIGlobalPackPopup", firstGlobalPack, lastGlobalPack},
                                       {32500, "CGUIBM_Beginner_Escape_UI", beginnerPack, beginnerPack}};
    const auto found = std::ranges::find(rows, storeIndex, &PackRow::row);
    return found == std::end(rows) ? nullptr : found;
}

Draws drawsOf(ShopItemType goods) {
    switch (goods) {
        case ShopItemType::SoldierGacha: return {.soldiers = 1};
        case ShopItemType::Soldier11Gacha: return {.soldiers = 11};
        case ShopItemType::ItemGacha: return {.items = 1};
        case ShopItemType::Item11Gacha: return {.items = 11};
        default: return {};
    }
}

bool isDiscounted(const ShopOffer& offer, std::int64_t events) {
    constexpr int saleOfKeys = 10, saleOfGold = 11, saleOfSummons = 12;
    const auto draws = drawsOf(offer.ItemType);
    const int sale = offer.ItemType == ShopItemType::Key    ? saleOfKeys
                     : offer.ItemType == ShopItemType::Gold ? saleOfGold
                     : draws.soldiers || draws.items        ? saleOfSummons
                                                            : 0;
    return offer.CostType == ShopCostType::Cash && sale && (events >> (sale - 1) & 1);
}

float price(const ShopOffer& offer, std::int64_t events) {
    const float fullPrice = offer.CostValue.localized();
    return isDiscounted(offer, events) ? std::trunc(numberIn(2209, 100.f) / 100 * fullPrice) : fullPrice;
}

bool isLimitReset(std::uint32_t storeIndex, DateTime last, DateTime today) {
    const auto mondayOf = [](DateTime time) { return time.day() - (time.weekday() - std::chrono::Monday); };
    const auto monthOf = [](DateTime time) { return time.date().year() / time.date().month(); };
    switch (scheduleOf(storeIndex)) {
        case ShopLimitSchedule::daily: return last.day() != today.day();
        case ShopLimitSchedule::week: return mondayOf(last) != mondayOf(today);
        case ShopLimitSchedule::month: return monthOf(last) != monthOf(today);
        default: return false;
    }
}

std::int32_t mileageGoal() { return numberIn(1814, 60000); }

}
