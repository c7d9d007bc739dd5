#pragma once
#include <algorithm>

#include "player/item_inventory_data_mgr.h"
#include "ui/rows.h"

// The items to choose from in an upgrade window. Empty cells follow them, so that the list is as long as the whole bag.
template <class Slot>
class GrowthList : public Piece {
public:
    using Fill = std::function<void(Slot&, const ItemPtr&)>;

    GrowthList(Ref<Object> object) { put(std::move(object)); }

    // Creates the rows, which `fill` draws. The text is shown while the list is empty.
    void setUp(Fill fill, int emptyText) {
        m_SortItem.clear();
        emptyHint->showText(emptyText);
        m_Scrollview.Init(0, [this, fill](Slot& row, int index) {
            index < std::ssize(m_SortItem) ? fill(row, m_SortItem[index]) : row.SetEmptyData();
        });
    }

    // Lists the player's items that `wanted` accepts, worn ones too, sorted by `before`.
    void listItems(auto wanted, auto before) {
        m_SortItem.clear();
        for (auto& [pk, item] : ownItems().MemAllItemDataList)
            if (item->BaseItem && wanted(*item)) m_SortItem.push_back(item);
        std::ranges::stable_sort(m_SortItem, before);
        m_Scrollview.ReSelectData(cellCount());
    }

    void redraw() { m_Scrollview.ReSelectDataSavePos(cellCount()); }
    void scrollToStart() { m_Scrollview.ReSelectData(cellCount()); }  // the same items, scrolled back to the start

private:
    int cellCount() const {
        return m_SortItem.empty()
                   ? 0
                   : std::max(static_cast<int>(ownItems().MemAllItemDataList.size()), ownItems().ItemInvenCount);
    }

    GridRows<Slot> m_Scrollview = at("Scrollview");
    Ref<Label> emptyHint = at("Empty");
    std::vector<ItemPtr> m_SortItem;
};
