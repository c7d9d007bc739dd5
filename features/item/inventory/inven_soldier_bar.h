#pragma once
#include "player/soldier_data_base.h"
#include "ui/cards.h"

// A place in the inventory's list of soldiers: taken, free, or still to be bought.
class CNGUIInvenSoldier_Bar : public SoldierCard {
public:
    void SetData(SoldierPtr data, OnClick tapped, bool visit);
    void HideIcon(OnClick tapped) { SetData(nullptr, std::move(tapped), true); }
    void CoverHide(bool shown) { chosen->show(shown); }

    SoldierPtr MemSoldierData;  // null: it has none
    bool toBuy = false;
};
