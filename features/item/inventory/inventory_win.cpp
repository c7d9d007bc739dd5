#include "features/item/inventory/inventory_win.h"

#include "features/item/inventory/inven_char_scroll_ui.h"

void CGUIInventoryWin::SettingInfo() { notBuiltYet("the inventory"); }
void CGUIInventoryWin::TitleUpdate() { notBuiltYet("the inventory"); }
void CGUIInventoryWin::DeleteChr(std::int64_t) { notBuiltYet("the inventory"); }
bool CGUIInventoryWin::MoveModelPos(bool) { return notBuiltYet("the inventory"), false; }
void CGUIInvenCharScrollUI::UpdateScroll() { notBuiltYet("the inventory"); }
