#pragma once
#include "features/formation/sort_box.h"
#include "features/item/inventory/inven_soldier_bar.h"
#include "ui/window.h"

// The inventory's list of soldiers. A tap selects a soldier; on a locked place it offers to buy more.
class CGUIInvenCharScrollUI : public INGUIWin {
public:
    void UpdateScroll() { MemScroll.ReSelectDataSavePos(cells()); }  // redraws the list without scrolling

private:
    Ref<ScrollView> list = at("Soldier_Scroll/Scrollview");
    GridRows<CNGUIInvenSoldier_Bar> MemScroll = at("Soldier_Scroll/Scrollview");
    Ref<Object> MemDrop = at("Sort");
    SortBox sortBox = at("Sort/Drop/DropBox");

    void Init() override;
    void Open() override;
    void HideWindow(bool hide) override;

    int cells() const;
    void ScrollBtn(const CNGUIInvenSoldier_Bar& row);
};
