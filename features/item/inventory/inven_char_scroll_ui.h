#pragma once
#include "features/formation/sort_box.h"
#include "features/item/inventory/inven_soldier_bar.h"
#include "ui/window.h"

// The inventory's list of soldiers. A tap selects one, or offers more places.
class CGUIInvenCharScrollUI : public INGUIWin {
public:
    void UpdateScroll() { MemScroll.ReSelectDataSavePos(cells()); }  // draws it anew, where it stands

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
