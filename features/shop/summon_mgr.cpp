#include "features/shop/summon_mgr.h"

#include "data/shop_rules.h"
#include "data/tables.h"
#include "features/quest/event_manager.h"
#include "features/shop/shop_tabs.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/get_item_popup.h"
#include "ui/open_window.h"

using namespace Common;

namespace {
// Packs that are delivered by mail, and the window to close after the purchase.
constexpr struct {
    std::uint32_t first, last;
    const char* window;
} packs[] = {
    {Shop::firstGlobalPack, Shop::lastGlobalPack, "CGUIGlobalPackPopup"},
    {10000011, 10000013, "CGUIStarterPackPopup"},
    {10000021, 10000026, "CGUILevelUpPackPopup"},
    {10000031, 10000031, "CGUILaunchingPackPopup"},
    {Shop::expPackage, Shop::expPackage, "CGUIExpPackagePopup"},
    {10000061, 10000061, "CGUINewBePackPopup"},
    {Shop::beginnerPack, Shop::beginnerPack, "CGUIBM_Beginner_Escape_UI"},
    {Shop::firstNewcomerPack, Shop::lastNewcomerPack, nullptr},
};

// The first step of the growth package is received with the purchase.
void growthPackageBought() {
    events().MemEventType3.State[0] = 1;
    EventDisplay::redraw("CGUIEventType3");
    if (const auto* step = tables().MemGrowPackageData.find(1))
        CNGUIGetItemPopup::show(CNGUIGetItemPopup::Mail, step->RewardCode);
}

void packageBought(std::uint32_t index) {
    if (index == Shop::growthPackage) return growthPackageBought();
    if (index >= Shop::firstGlobalPack && index <= Shop::lastGlobalPack)
        player().NowPremiumCode = static_cast<std::int32_t>(index);
    for (auto& pack : packs) {
        if (index < pack.first || index > pack.last) continue;
        if (pack.window) windows().ClouseWindow(pack.window);
        if (index == Shop::lastGlobalPack)
            notice(1578, 1480);  // that was the last pack of the series
        else
            notice(1483, 1484, 44);  // the contents are in the mailbox
    }
}
}

int CGUISummonMgr::timesBought(std::uint32_t storeIndex) {
    const auto& counts = ownItems().MemPremiumBuyIndexList;
    const auto found = counts.find(static_cast<std::int32_t>(storeIndex));
    return found == counts.end() ? 0 : found->second;
}

void CGUISummonMgr::ShopCashBuyAck(const C2G_SHOP_CASH_BUY_ACK& ack) {
    ownItems().AddPremiumBuyIndexList(ack.Store_Index);
    if (!tables().GetPremiumIdxData(ack.Store_Index).empty()) packageBought(ack.Store_Index);

    for (auto& bought : ack.Shoplist) {
        const bool pass = ShopItemType(bought.Type) == ShopItemType::Monthly;
        if (Shop::costsRealMoney(ShopCostType(bought.Cost_Type))) {
            CPlayerManager::GetInst().PlayerBuyCash(static_cast<std::int32_t>(ack.BuyCash));
            const int thanks = pass ? 96415 : 918;                 // the pass's first reward comes by mail
            notice(917, thanks, Reward::bought(ack.Store_Index));  // does nothing if packageBought has opened a notice
        }
        if (pass) player().MonthPaymentDay = serverNow() + Shop::passDuration;
    }
    player().VipExp = ack.Vip_Exp;
    player().VipLevel = ack.Vip_level;
    player().KeyMaxTime = ack.KeyMaxTime;

    if (auto* shop = findOpenWindow<ShopTabs>("CGUIShopNormalUI")) shop->UpdateScroll();
}
