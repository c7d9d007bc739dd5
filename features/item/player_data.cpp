// The device keeps which soldiers this player has locked.
#include "app/news.h"
#include "features/item/inventory_mngr.h"

static const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK&) { inventory().LoadSoldierLock(); }};
