#pragma once
#include <algorithm>

#include "player/item_inventory_data_mgr.h"
#include "ui/rows.h"

// The items to choose from on a growth screen, and behind them the empty places of the bag.
template <class Slot>
class GrowthList : public Piece {
public:
    using Fill = std::function<void(Slot&, const ItemPtr&)>;

    GrowthList(Ref<Object> object) { put(std::move(object)); }

    // Makes new rows, which are drawn in this way. The text stands in a list without items.
    void begin(Fill fill, int emptyText) {
        m_SortItem.clear();
        none->say(emptyText);
        m_Scrollview.Init(0, [this, fill](Slot& row, int index) {
            index < std::ssize(m_SortItem) ? fill(row, m_SortItem[index]) : row.SetEmptyData();
        });
    }

    // Lists those of the player's items that are wanted, worn ones too, in this order.
    void list(auto wanted, auto before) {
        m_SortItem.clear();
        for (auto& [pk, item] : store().MemAllItemDataList)
            if (item->BaseItem && wanted(*item)) m_SortItem.push_back(item);
        std::ranges::stable_sort(m_SortItem, before);
        m_Scrollview.ReSelectData(places());
    }

    void redraw() { m_Scrollview.ReSelectDataSavePos(places()); }
    void restart() { m_Scrollview.ReSelectData(places()); }  // the same items, from the start

private:
    int places() const {
        return m_SortItem.empty()
                   ? 0
                   : std::max(static_cast<int>(store().MemAllItemDataList.size()), store().ItemInvenCount);
    }

    GridRows<Slot> m_Scrollview = at("Scrollview");
    Ref<Label> none = at("Empty");
    std::vector<ItemPtr> m_SortItem;
};
