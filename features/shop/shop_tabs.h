#pragma once

namespace Common {
// The tabs of "CGUIShopNormalUI", which is opened with one of them.
enum class ShopTapName { ePackage, eCarat, eKey, eGold, eArena, eSiege, eAurel, eLimit };
}

// Implemented by "CGUIShopNormalUI", for callers that change it while it is open.
class ShopTabs {
public:
    virtual ~ShopTabs() = default;
    virtual void ChangeTab(Common::ShopTapName tab) = 0;
    virtual void UpdateScroll() {}  // redraws the rows
};
