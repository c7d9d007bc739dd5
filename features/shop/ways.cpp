// Jump targets that lead to the shop.
#include "features/shop/shop_tabs.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;
using Tab = Common::ShopTapName;

Steps shop(Tab tab) { return {closeAll, open("CGUIShopNormalUI", static_cast<std::int32_t>(tab)), closePopup}; }

// Leads to a second shop window, in scenes that have it. At present, none has.
void openOldShop() {
    if (!windows().find("CGUIMainShopWin")) return;
    closeAll();
    windows().OpenWindow("CGUIMainShopWin");
}

const Ways known{
    {eShop_Window, eShop_Window_GachaTap, {closeAll, open("CGUIShopNormalUI", static_cast<std::int32_t>(Tab::eCarat))}},
    {eShop_Window_KeyTap, shop(Tab::eKey)},
    {eShop_Window_GoldTap, shop(Tab::eGold)},
    {eShop_Window_CaratTap, shop(Tab::eCarat)},
    {eShop_Window_AurelTap, shop(Tab::eAurel)},
    {eShopSummonUI, {closeAll, open("CUIShopSummonUI"), closePopup}},
    {Shop_GachaTap_LowSoldier, Shop_GachaTap_HighEquipment, {openOldShop}}};
}
