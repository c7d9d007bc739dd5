// Loads the soldiers that the player has locked, which are stored on this device.
#include "app/news.h"
#include "features/item/inventory_mngr.h"

static const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK&) { inventory().LoadSoldierLock(); }};
