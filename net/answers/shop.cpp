#include "features/shop/summon_mgr.h"
#include "net/answer.h"

namespace {
// The player has paid: where the answer can't be read, the server's own record tells what for.
void bought(const C2G_SHOP_CASH_BUY_ACK& ack) { CGUISummonMgr::GetInst().ShopCashBuyAck(ack); }
const Answer<C2G_SHOP_CASH_BUY_ACK> purchase{bought, {}, [] { ServerManager::GetInst().SendUserDataReq(); }};
}
