#include "data/shop_tables.h"

ShopTables::ShopTables() = default;

namespace {
void goodsColumns(Columns& c, const ShopOffer& r) {
    c("offer", r.StoreIndex);
    c("costType", r.CostType);
    c("goods", r.ItemType);
    c("value", r.ItemValue);
    c("vipExp", r.VipExp);
    c("bonus", r.Bonus);
    c("tab", r.TabIndex);
}

void saleColumns(Columns& c, const ShopOffer& r) {
    c("storeId1", r.GoogleStoreID);
    c("storeId2", r.AppleStoreID);
    c("storeId3", r.OneStoreID);
    c("storePrice", r.OneStoreCostValue);
    c("schedule", r.LimitSchedule);
    c("help", r.Help_Text);
    c("price", r.CostValue);
    c("name", r.ItemName);
    c("info", r.Iteminfo);
}
}

void columns(Columns& c, const CMainShopData& r) {
    goodsColumns(c, r);
    c("icon", r.IconNumber);
    c("order", r.Order);
    c("limit", r.BuyLimit);
    c("event", r.EventCode);
    saleColumns(c, r);
}

void columns(Columns& c, const CPremiumData& r) {
    goodsColumns(c, r);
    c("image", r.ImageName);
    c("order", r.Order);
    c("limit", r.BuyLimit);
    c("next", r.NextIndex);
    c.list("stages", r.DungeonID);
    c("level", r.UserLevel);
    saleColumns(c, r);
    c("text", r.Text);
}

void columns(Columns& c, const CCaratAccrue& r) {
    c("step", r.Index);
    c("cash", r.Cash);
    c("rewardType", r.RewardType);
    c("reward", r.RewardCode);
    c("title", r.Title);
    c("text", r.Text);
}

void columns(Columns& c, const CCaratPack& r) {
    c("pack", r.Index);
    c("buyType", r.BuyType);
    c("cost", r.Cost);
    c("rewardType", r.RewardType);
    c("reward", r.RewardCode);
    c("level", r.Level);
    c("title", r.Title);
    c("text", r.Text);
}

void columns(Columns& c, const CGrowPackageData& r) {
    c("step", r.Index);
    c("level", r.Level);
    c("reward", r.RewardCode);
}

void columns(Columns& c, const CShopBanner& r) {
    c("banner", r.Index);
    c("link", r.Link);
}

bool finishRow(CMainShopData& r) {
    r.CostText = r.OneStoreCostValue;
    return true;
}

bool finishRow(CPremiumData& r) {
    r.CostText = r.OneStoreCostValue;
    std::fill(r.DungeonID.begin() + 3, r.DungeonID.end(), 0);
    return true;
}

std::vector<CMainShopData*> ShopTables::GetShopData(std::int32_t tab, std::uint32_t shopEvent, bool goldenWeek) const {
    std::vector<CMainShopData*> offers;
    for (auto offer : MemMainShopData.group(tab)) {
        const bool ofGoldenWeek = offer->StoreIndex >= 100001 && offer->StoreIndex <= 100003;
        if (offer->EventCode == shopEvent && (goldenWeek || !ofGoldenWeek)) offers.push_back(offer);
    }
    return offers;
}

CMainShopData* ShopTables::GetShopData_byCode(std::uint32_t code) const {
    for (auto tab : MemMainShopData.keys())
        for (auto offer : MemMainShopData.group(tab))
            if (offer->StoreIndex == code) return offer;
    return nullptr;
}

ShopTables::Package ShopTables::GetPremiumData(std::uint32_t stage) const {
    for (auto index : MemShopPremiumData.keys())
        if (const auto package = GetPremiumIdxData(index); std::ranges::count(package[0]->DungeonID, stage))
            return package;
    return {};
}

ShopTables::Package ShopTables::GetPremiumData(std::int32_t level) const {
    Package best;
    for (auto index : MemShopPremiumData.keys()) {
        const auto package = GetPremiumIdxData(index);
        const auto minLevel = package[0]->UserLevel;
        if (minLevel <= level && (best.empty() || minLevel > best[0]->UserLevel)) best = package;
    }
    return best;
}

// Not called by the game

bool ShopTables::CheckPremiumData(std::int32_t level) const {
    const auto package = GetPremiumData(level);
    return !package.empty() && package[0]->UserLevel == level;
}
