#pragma once
#include "features/item/growth/item_upgrade_slot.h"
#include "features/item/inventory/sort_orders.h"
#include "ui/cards.h"
#include "ui/price.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// Sells several soldiers, or several items, at once.
class CInvenSoldierSell_Popup : public INGUIWin {
public:
    void ReUpdate();  // the sale is over, whatever came of it

    // As if each entry of the soldiers' tab, or of the items', had been tapped.
    void ALLSelectTap1() { tapAll(soldiers); }
    void ALLSelectTap2() { tapAll(items); }
    void CheckBtn();  // asks whether to sell what is ticked, be it nothing

private:
    enum Tab { soldiers, items };
    struct CInvenSoldierSell_PopupBar : SoldierCard {
        void SetData(const SellPopupInfo& entry);
    };
    struct InvenSoldierSell_Popup_Bar_equip : NGUIItemUpgradeSlot {
        void SetData(const SellPopupInfo& entry);
    };

    TabRow MemTap = at("Body/Tap");
    GridRows<CInvenSoldierSell_PopupBar> MemScroll = at("Body/Scroll");
    GridRows<InvenSoldierSell_Popup_Bar_equip> MemScroll2 = at("Body/Scroll_item");
    Ref<Object> MemCheckImg = at("Body/check/img");
    Ref<Label> counter = at("Body/Count");
    Price MemGold = at("Body/Gold/Img_Gold");
    Price aurel = at("Body/Gold/Img_Aurel");
    Ref<Object> MemCorver = at("Body/Btn_Ok/Cover");

    Tab MemTapIdx = soldiers;
    bool MemSort = false;                         // what only serves as material is left out
    std::vector<SellPopupInfo> MemSellPopupList;  // of the tab
    std::int32_t MemSelNum = 0, MemSellGold = 0, MemSellAurel = 0;
    bool MemEndSellClose = false;  // a sale is confirmed, and not over
    Running sale;                  // until its request has left

    void Init() override;
    void Open() override;
    void Close() override;

    void openTab(Tab tab);
    void list();
    void draw();
    void CloseDelegate();
    void SortBtn();
    void ScrollBtn(SellPopupInfo entry);
    void tapAll(Tab tab);
    void toggle(std::int64_t key);
    void SellBtn();
    Routine sell();
};
