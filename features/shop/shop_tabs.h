#pragma once

namespace Common {
// What "CGUIShopNormalUI" is opened with.
enum class ShopTapName { ePackage, eCarat, eKey, eGold, eArena, eSiege, eAurel, eLimit };
}

// What others may ask of that window while it is open.
class ShopTabs {
public:
    virtual ~ShopTabs() = default;
    virtual void ChangeTab(Common::ShopTapName tab) = 0;
    virtual void UpdateScroll() {}  // what its rows say has changed
};
