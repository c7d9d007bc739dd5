#include "features/item/item_inven_mgr.h"

#include "ui/window_manager.h"

void CGUIItemInvenMgr::InvenOpen(std::uint8_t type) {
    if (type <= 2) OpenState = type;
    windows().OpenWindow("CGUIInventoryWin");
}
