#include "features/formation/sort_box.h"

#include "features/item/inventory_mngr.h"

using enum Common::INVEN_SORT;

void SortBox::Init(std::function<void(bool)> chosen) {
    DropBox::Init([chosen = std::move(chosen)](int choice) {
        inventory().MemSortType = choice ? eLEVEL : eRANK;
        chosen(choice != 0);
    });
}

void SortBox::reset() {
    inventory().MemSortType = eRANK;
    choose(0);
}
