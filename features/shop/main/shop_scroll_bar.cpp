#include "features/shop/main/shop_scroll_bar.h"

#include <cmath>

#include "app/asset_bundle.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "features/quest/event_manager.h"
#include "features/shop/purchase.h"
#include "features/shop/summon_mgr.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
const ShopOffer* package(std::uint32_t index) {
    const auto rows = tables().GetPremiumIdxData(index);
    return rows.empty() ? nullptr : rows[0];
}

// The next package to be bought; null: there is none.
const ShopOffer* nextPackage(const Shop::PackRow& pack) {
    const int times = pack.first == Shop::expPackage ? std::max(1, player().ExpPackageMaxCnt) : 1;
    for (auto index = pack.first; index <= pack.last; ++index)
        if (const auto* next = package(index); next && CGUISummonMgr::timesBought(index) < times) return next;
    return nullptr;
}

bool hasUnclaimedRewards(const Shop::PackRow& pack) {
    return pack.first == Shop::growthPackage && std::ranges::count(events().MemEventType3.State, 0);
}

bool soldOut(const CMainShopData& offer) {
    const auto* pack = Shop::packRow(offer.StoreIndex);
    return pack ? !nextPackage(*pack) && !hasUnclaimedRewards(*pack) : Shop::soldOut(offer);
}

std::string packPrice(const Shop::PackRow& pack) {
    const auto* next = nextPackage(pack);
    return next ? next->CostText : GetString(hasUnclaimedRewards(pack) ? 3111 : 3112);
}

std::string priceText(const CMainShopData& offer) {
    if (const auto* pack = Shop::packRow(offer.StoreIndex)) return packPrice(*pack);
    if (offer.CostType == ShopCostType::Pay) return offer.CostText;
    return (Shop::isDiscounted(offer) ? "[00FF00]" : "") + grouped(std::lround(Shop::price(offer)));
}

std::string bonusText(const CMainShopData& offer) {
    using enum ShopItemType;
    const int text = offer.ItemType == Gold ? 3990 : offer.ItemType == Key ? 3991 : offer.ItemType == Cash ? 2201 : 0;
    return text ? filled(GetString(text), "<v>", grouped(offer.Bonus)) : "";
}
}

void CGUIShopScroll_Bar::SetData(const CMainShopData& data, OnClick tapped) {
    MemData = &data;
    MemBg->onClick(std::move(tapped));
    MemHelp->show(data.Help_Text != 0);
    MemHelp->onClick([topic = data.Help_Text] { windows().OpenWindow("CGUIHelp", topic); });
    MemName->text(data.ItemName.localized());
    MemInfo->text(data.Iteminfo.localized());
    MemItemIcon->cell(data.IconNumber);
    MemInfoBonus->show(data.Bonus > 0);
    MemInfoBonus->text(bonusText(data));
    if (MemFinger) MemFinger->show(false);

    const auto* pack = Shop::packRow(data.StoreIndex);
    MemNewMark->show(pack && pack->first == Shop::growthPackage && events().CheckGrowPackageReward());
    Update();
}

void CGUIShopScroll_Bar::Update() {
    if (!MemData) return;
    showLimit();
    MemPeriod->show(MemData->ItemType == ShopItemType::Monthly && Shop::isPassActive());
    if (MemPeriod->shown())
        MemPeriodTxt->text(COtherConverter::WaitTimetoString3(player().MonthPaymentDay), GetString(470));
    const bool free = Shop::isFree(MemData->StoreIndex);
    const auto freeAt = Shop::nextFreeTime(MemData->StoreIndex);
    MemPriceSet.set(Price::iconOf(MemData->CostType), priceText(*MemData));
    MemPriceSet.show(!free && !MemPeriod->shown());
    MemEvent_Sale->show(Shop::isDiscounted(*MemData));
    const bool plain =
        soldOut(*MemData) || Shop::isDiscounted(*MemData);  // the green price of a sale can't be read on blue
    MemPriceGround->name(plain ? "button_plain" : "button_blue");
    MemFreeBtSet->show(free);
    MemFreeTimeTxt->show(freeAt.has_value());
    if (freeAt) MemFreeTimeTxt->text(COtherConverter::ProtectTimetoString(*freeAt));
}

void CGUIShopScroll_Bar::showLimit() {
    const auto* pack = Shop::packRow(MemData->StoreIndex);
    // For packages, which are bought in order, the row shows the limit of the last one.
    const ShopOffer* counted = pack ? package(pack->last) : MemData;
    MemLimit->show(counted && MemData->LimitSchedule != ShopLimitSchedule::none);
    if (!MemLimit->shown()) return;
    const int title = 482 + static_cast<int>(MemData->LimitSchedule);  // in total, a month, a week, a day
    MemLimitTitle->text(filled(GetString(title), "<v>", counted->BuyLimit));
    MemLimitNum->text(CGUISummonMgr::timesBought(counted->StoreIndex), "/", counted->BuyLimit);
}

// Not called by the game

void CGUIShopScroll_Bar::ItemIconType(int type) {
    if (type >= 1 && type <= 5) MemItemIcon->cell(type);
}

int CGUIShopScroll_Bar::HonorItemBuyCount(int type) {
    const auto& sold = ownItems().MemHonorItemList;
    return sold.contains(type) ? sold.at(type).Count : 0;
}

void CGUIShopScroll_Bar::CreateFinger() {
    if (MemFinger)
        MemFinger->show();
    else if (auto* effect = CLoadAssetBundle::GetInstance().LoadEffect("sfx-ui@clickplease02"))
        MemFinger = &effect->copy(MemItemIcon->object());
}
