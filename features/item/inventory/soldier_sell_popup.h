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
    void ReUpdate();  // called when the sale has ended, successfully or not
    void CheckBtn();  // asks whether to sell the ticked entries, even if there are none

    // Not called by the game. The effect is that of a tap on each entry of the soldiers' tab, or of the items' tab.
    void ALLSelectTap1() { tapAll(soldiers); }
    void ALLSelectTap2() { tapAll(items); }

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
    bool MemSort = false;                         // hides entries that only serve as material
    std::vector<SellPopupInfo> MemSellPopupList;  // entries of the current tab
    std::int32_t MemSelNum = 0, MemSellGold = 0, MemSellAurel = 0;
    bool MemEndSellClose = false;  // a sale has been confirmed and hasn't ended yet
    Running sale;                  // runs until the request is sent

    void Init() override;
    void Open() override;
    void Close() override;

    void openTab(Tab tab);
    void updateList();
    void draw();
    void CloseDelegate();
    void SortBtn();
    void ScrollBtn(SellPopupInfo entry);
    void tapAll(Tab tab);
    void toggle(std::int64_t key);
    void SellBtn();
    Routine sell();
};
