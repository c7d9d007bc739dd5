#pragma once
#include "features/item/upgrade_tabs.h"
#include "ui/window.h"

// Where equipment is strengthened and promoted. It is opened with an eItemUpgradeTab.
class NGUIItemUpgrade : public INGUIWin {
public:
    // The item that it begins with when it is next opened.
    void SetStrengthenItemSelect(std::int64_t key) { MemReservStrengItemPk = key; }
    void SetPromotionItemSelect(std::int64_t key) { MemReservPromItemPk = key; }

private:
    std::int64_t MemReservStrengItemPk = 0, MemReservPromItemPk = 0;
};
