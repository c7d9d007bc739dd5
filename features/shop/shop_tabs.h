#pragma once

namespace Common {
// What "CGUIShopNormalUI" is opened with.
enum class ShopTapName { ePackage, eCarat, eKey, eGold, eArena, eSiege, eAurel, eLimit };
}
