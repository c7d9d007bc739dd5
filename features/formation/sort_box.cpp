#include "features/formation/sort_box.h"

#include "features/item/inventory_mngr.h"

using enum Common::INVEN_SORT;

void SortBox::Init(std::function<void(bool)> chosen) {
    onClick([this] { drop(!MemDropWin->shown()); });
    MemBack->onClick([this] { drop(false); });
    for (auto sort : {eRANK, eLEVEL})
        MemChoices[static_cast<int>(sort)]->onClick([=, this] {
            inventory().MemSortType = sort;
            drop(false);
            chosen(sort == eLEVEL);
        });
}

void SortBox::reset() {
    inventory().MemSortType = eRANK;
    drop(false);
}

void SortBox::drop(bool open) {
    MemDropWin->show(open);
    MemDropOpenTxt->text(MemDropTxt[inventory().MemSortType == eLEVEL]->text(), open ? "▼" : "▲");
}
