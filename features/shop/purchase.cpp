#include "features/shop/purchase.h"

#include <fmt/core.h>

#include "app/time_manager.h"
#include "data/text_marks.h"
#include "features/item/item_inven_mgr.h"
#include "features/shop/requests.h"
#include "features/shop/summon_mgr.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_steps.h"
#include "ui/window_manager.h"

using namespace Common;

namespace Shop {
namespace {

void ask(int title, std::string body, std::function<void()> agreed) { question(title, body, 836, agreed); }

std::string CostName(ShopCostType currency) {
    switch (currency) {
        using enum ShopCostType;
        case Cash: return GetString(78);
        case Gold: return GetString(76);
        case Honor: return GetString(628);
        case ArenaPoint: return GetString(3987);
        case Trophy: return GetString(3988);
        case AurelLight: return GetString(3989);
        default: return "";
    }
}

bool MyInvenCountCheck(ShopItemType goods) {
    const auto [soldiers, items] = drawsOf(goods);
    if (soldiers && std::cmp_greater(roster().MemSoldierData.size() + soldiers, roster().MemMaxSoldierCount)) {
        navi().NaviPopupOpen(eNaviWinType::eSoldierInven);
        return false;
    }
    if (items && std::cmp_greater(ownItems().MemItemDataList.size() + items, ownItems().ItemInvenCount)) {
        navi().PopupOpen(eNaviPopUpType::itemfull);
        return false;
    }
    return true;
}

// These functions lead to a place where the player can get more of a currency.

void ArenaMoveBtn() {
    if (Navi::unlocked(eContent::Arena, Navi::forTown)) navi().NaviState(eNaviPosType::eArena_Window);
}

void SiegeMoveBtn() {
    if (Navi::unlocked(eContent::Siege, Navi::forSiege)) navi().NaviState(eNaviPosType::eSiege_Window);
}

void InventoryMoveBtn() {
    windows().ALLCloseWindow();
    CGUIItemInvenMgr::GetInst().InvenOpen(0);
}

void MoneyTapMove(ShopCostType lacking, const ShopOptions& options) {
    switch (lacking) {
        using enum ShopCostType;
        case Cash: return ask(906, GetString(907), [options] { options.showTab(ShopTapName::eCarat); });
        case Gold: return ask(908, GetString(909), [options] { options.showTab(ShopTapName::eGold); });
        case Honor: return navi().NaviPopupOpen(eNaviWinType::eHonor);
        case ArenaPoint: return ask(3919, GetString(3895), ArenaMoveBtn);
        case Trophy: return ask(3920, GetString(3896), SiegeMoveBtn);
        case AurelLight: return ask(3921, GetString(3897), InventoryMoveBtn);
        default: return;
    }
}

// "For 20 crystals: A Key Ring. Is this your choice?"
std::string purchaseQuestion(const ShopOffer& offer) {
    const bool money = offer.CostType == ShopCostType::Pay;
    const auto cost = money ? offer.CostText : withUnit(price(offer), CostName(offer.CostType));
    auto text = GetString(914) + cost + GetString(915) + std::string(offer.ItemName.localized()) + GetString(916);
    if (money && offer.Bonus > 0) text += filled(GetString(2201), "<v>", offer.Bonus);
    if (money) text += GetString(1315);  // no real money is taken
    return text;
}

void SellBtn() {
    const auto& chosen = CGUISummonMgr::GetInst();
    if (costsRealMoney(chosen.BuyCostType))
        SendCashShopBuy(chosen.StoreIndex);
    else
        SendShopBuy(chosen.StoreIndex, isFree(chosen.StoreIndex));  // it may have become free since the question
}
}

bool isDiscounted(const ShopOffer& offer) {
    return isDiscounted(offer, CContentOpenManager::GetInst().MemEventOpenList);
}
float price(const ShopOffer& offer) { return price(offer, CContentOpenManager::GetInst().MemEventOpenList); }

std::int64_t CostValue(ShopCostType currency) {
    switch (currency) {
        using enum ShopCostType;
        case Cash:
        case Pay: return player().Cash();
        case Gold: return player().Gold;
        case Honor: return player().Honor;
        case ArenaPoint: return player().ArenaPoint;
        case Trophy: return player().WarfareTrophy;
        case AurelLight: return player().AurelLight;
        default: return 0;
    }
}

std::optional<DateTime> nextFreeTime(std::uint32_t storeIndex) {
    const auto found = player().MemShopFreeTime.find(storeIndex);
    if (found == player().MemShopFreeTime.end() || found->second < serverNow()) return {};
    return found->second;
}

bool isFree(std::uint32_t storeIndex) {
    return player().MemShopFreeTime.contains(storeIndex) && !nextFreeTime(storeIndex);
}

bool isPassActive() { return player().MonthPaymentDay > serverNow(); }

bool soldOut(const ShopOffer& offer) {
    return offer.LimitSchedule != ShopLimitSchedule::none &&
           CGUISummonMgr::timesBought(offer.StoreIndex) >= std::max(1, offer.BuyLimit);
}

void offerToBuy(const ShopOffer& offer, const ShopOptions& options) {
    if (!MyInvenCountCheck(offer.ItemType)) return;
    const bool money = offer.CostType == ShopCostType::Pay, free = !money && isFree(offer.StoreIndex);
    if (!money && !free && double{price(offer)} > static_cast<double>(CostValue(offer.CostType)))
        return MoneyTapMove(offer.CostType, options);

    auto& chosen = CGUISummonMgr::GetInst();
    chosen.StoreIndex = static_cast<std::int32_t>(offer.StoreIndex);
    chosen.BuyCostType = offer.CostType;
    chosen.BuyCostMoney = price(offer);

    if (free) return ask(913, "[FF7D42]" + std::string(offer.ItemName.localized()) + GetString(916), SellBtn);
    const bool fillsGauge = drawsOf(offer.ItemType).soldiers && offer.CostType == ShopCostType::Cash;
    const bool gaugeFull = options.warnsOfFullGauge && fillsGauge && player().Mileage >= mileageGoal();
    ask(913, gaugeFull ? GetString(553) : purchaseQuestion(offer), [&offer, options] {
        const bool saleIsOver = price(offer) > CGUISummonMgr::GetInst().BuyCostMoney;
        saleIsOver ? offerToBuy(offer, options) : SellBtn();
    });
}

}
