#pragma once
#include "data/store.h"

namespace Common {
enum class ShopCostType { Cash = 1, Gold, Honor, Pay, Premium, BuyCash = 7, ArenaPoint = 19, Trophy, AurelLight };
enum class ShopItemType {
    Gold = 1,
    Cash,
    Monthly,
    Key,
    SoldierGacha,
    ItemGacha,
    MatrialCode,
    Soldier11Gacha,
    Item11Gacha,
    WeekTicket = 22
};
// How often the purchase limit is reset. none: there is no limit; only: it is never reset.
enum class ShopLimitSchedule { none, only, month, week, daily };
enum class ShopLink { eNull, eGrowthPackage, eNeccessityPackage, ePremiumPackage };
}

// The fields that shop offers and packages have in common.
struct ShopOffer {
    std::uint32_t StoreIndex = 0;
    Common::ShopCostType CostType{};
    Common::ShopItemType ItemType{};
    std::int32_t ItemValue = 0;  // an amount, a code, or for summons and chests the lowest rank
    std::int32_t VipExp = 0;     // VIP points for the purchase
    std::int32_t Bonus = 0;      // added to an amount in ItemValue
    std::int32_t TabIndex = 0, Order = 0;
    std::int32_t BuyLimit = 0;
    Common::ShopLimitSchedule LimitSchedule{};
    std::string_view GoogleStoreID, AppleStoreID, OneStoreID, OneStoreCostValue;
    std::int32_t Help_Text = 0;  // text id
    Localized<float> CostValue{};
    Localized<std::string_view> ItemName, Iteminfo;

    std::string CostText;  // the price in the table, until the app store has sent its own
    std::string CurrencyCode, AmountText;
    std::int32_t MonthPaymentDay = 0;
};

struct CMainShopData : ShopOffer {
    std::int32_t IconNumber = 0;
    std::uint32_t EventCode = 0;  // shown while the shop event has this value; 1: shown while there is no shop event
};
void columns(Columns& c, const CMainShopData& r);
bool finishRow(CMainShopData& r);

// An item of a package. The first row of a package says when it is offered.
struct CPremiumData : ShopOffer {
    std::string_view ImageName;
    std::uint32_t NextIndex = 0;                // the package offered after this one
    std::array<std::uint32_t, 50> DungeonID{};  // stages that offer it; only the first three count
    std::int32_t UserLevel = 0;
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CPremiumData& r);
bool finishRow(CPremiumData& r);

// A reward for having bought a number of crystals in total.
struct CCaratAccrue {
    std::int32_t Index = 0;  // the reward's bit in the player's record of rewards taken (CaratReward)
    std::int32_t Cash = 0;   // the number of crystals
    std::int32_t RewardType = 0, RewardCode = 0;
    Localized<std::string_view> Title, Text;
};
void columns(Columns& c, const CCaratAccrue& r);

// An item of a pack that is bought with crystals.
struct CCaratPack {
    std::int32_t Index = 0;
    std::int32_t BuyType = 0, Cost = 0;
    std::int32_t RewardType = 0, RewardCode = 0;
    std::int32_t Level = 0;
    Localized<std::string_view> Title, Text;
};
void columns(Columns& c, const CCaratPack& r);

// A reward of the growth package for reaching a player level.
struct CGrowPackageData {
    std::int32_t Index = 0;
    std::int32_t Level = 0;
    std::int32_t RewardCode = 0;
};
void columns(Columns& c, const CGrowPackageData& r);

struct CShopBanner {
    std::int32_t Index = 0;
    Common::ShopLink Link{};
};
void columns(Columns& c, const CShopBanner& r);

struct ShopTables {
    using Package = std::span<CPremiumData* const>;  // empty if there is none

    ShopTables();
    Groups<&CMainShopData::TabIndex, CMainShopData> MemMainShopData;
    Groups<&CPremiumData::StoreIndex, CPremiumData> MemShopPremiumData;
    DistinctGroups<&CCaratAccrue::Index, &CCaratAccrue::RewardCode> MemCaratAccrueData;  // keys() lists the tiers
    DistinctGroups<&CCaratPack::Index, &CCaratPack::RewardCode> MemCaratPackData;
    LastRow<&CGrowPackageData::Index> MemGrowPackageData;
    LastRow<&CShopBanner::Index> MemShopBanner;

    std::vector<CMainShopData*> GetShopData(std::int32_t tab, std::uint32_t shopEvent, bool goldenWeek) const;
    // For the running events; defined in features/shop/offers.cpp.
    std::vector<CMainShopData*> GetShopData(std::int32_t tab) const;
    CMainShopData* GetShopData_byCode(std::uint32_t code) const;

    // An unsigned argument is a stage, a signed one a player level.
    Package GetPremiumData(std::uint32_t stage) const;
    Package GetPremiumData(std::int32_t level) const;  // the package of the highest level reached
    bool CheckPremiumData(std::uint32_t stage) const { return !GetPremiumData(stage).empty(); }
    Package GetPremiumIdxData(std::uint32_t storeIndex) const { return MemShopPremiumData.group(storeIndex); }

    // Not called by the game:
    bool CheckPremiumData(std::int32_t level) const;  // whether a package is offered at exactly this level
};
