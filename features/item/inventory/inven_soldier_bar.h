#pragma once
#include "player/soldier_data_base.h"
#include "ui/cards.h"

// A place in the inventory's list of soldiers: it holds a soldier, is free, or can be bought.
class CNGUIInvenSoldier_Bar : public SoldierCard {
public:
    void SetData(SoldierPtr data, OnClick tapped, bool visit);

    SoldierPtr MemSoldierData;  // null: no soldier
    bool toBuy = false;

    // Not called by the game:
    void HideIcon(OnClick tapped) { SetData(nullptr, std::move(tapped), true); }
    void CoverHide(bool shown) { chosen->show(shown); }  // despite its name, true shows the mark of a selected soldier
};
