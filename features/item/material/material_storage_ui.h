#pragma once
#include "ui/cards.h"
#include "ui/price.h"
#include "ui/window.h"

// The storage for stones, which improve soldiers, by role and grade. Several stones of one kind can be combined into
// one of the next grade.
class CUIMaterialStorageUI : public INGUIWin {
public:
    void UpdateMaterial();
    void CompleteMaterial(std::int32_t itemCode);  // called when the server has combined stones into this stone

private:
    static constexpr int grades = 4, none = -1;
    struct Shelf : Piece {
        Pieces<ItemCard, grades> MemMatIcon{at("Grid_Icon/0{}_Icon"), 1};
    };

    Pieces<Shelf, 4> shelves{at("Materia/Grid_Materia/0{}_Materia"), 1};
    Pieces<ItemCard, 2> MemSelectIcon{at("Left_Mix/Slot/Icon_0{}"), 1};
    Pieces<Ref<Label>, 2> MemSelIconNum{at("Left_Mix/Slot/Icon_0{}/Label"), 1};
    Pieces<Ref<Label>, 2> names{at("Left_Mix/Slot/Name_0{}"), 1};
    Price MemGoldTxt = at("Left_Mix/Button/Price");

    int MemSelectID = none;  // index of the selected stone over all shelves

    void Init() override;
    void Open() override;
    void HideWindow(bool hidden) override {
        if (!hidden) UpdateMaterial();
    }
    void Close() override { MemSelectID = none; }

    ItemCard& card(int place) { return shelves[place / grades].MemMatIcon[place % grades]; }
    static const CItemData* material(int place, int gradesAbove = 0);
    void SelectMatBtn(int place);
    void showRecipe();
    Click CombinationButton();
};
