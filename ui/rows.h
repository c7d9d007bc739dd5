#pragma once
#include "engine/widgets.h"

// One entry of a list, with widgets of its own: `struct Friend : Row { Ref<Label> name = at("Name"); };`
struct Row : Piece {
    int index = -1;  // of the entry that it shows
};

// What all lists do: they have only as many rows as fit into them, and fill them anew while the player scrolls.
class RowsBase {
public:
    void ReSelectData(int count);         // other entries: begins at the start
    void ReSelectDataSavePos(int count);  // the same entries, or a few more or less: stays where it is
    int count() const { return entries; }
    void show(int index);  // scrolls as little as brings the entry into view

protected:
    using Make = std::unique_ptr<Row> (*)();
    RowsBase(const Ref<Object>& list, Make make) : list(list), make(make) {}
    void begin(int count, std::function<void(Row&, int)> fill);

    std::vector<std::unique_ptr<Row>> rows;

private:
    void arrange(bool anew);
    float cell() const;  // the room of a line, along the way that it scrolls

    Ref<ScrollView> list;
    Make make;
    std::function<void(Row&, int)> fill;
    int entries = 0, turn = 0;
};

// A list in a window. The layout has the row: `List list 600x340 down cell 600x90`, and below it `Bar row 590x84 card`.
//   Rows<Friend> MemList = at("Body/List");
//   MemList.Init(friends.size(), [this](Friend& row, int i) { row.name->text(friends[i].name); });
// A row is used for one entry after the other, so whatever is ever changed in it has to be set each time.
template <std::derived_from<Row> T>
class Rows : public RowsBase {
public:
    Rows(const Ref<Object>& list) : RowsBase(list, []() -> std::unique_ptr<Row> { return std::make_unique<T>(); }) {}

    void Init(int count, std::function<void(T&, int)> fill) {
        begin(count, [fill = std::move(fill)](Row& row, int index) { fill(static_cast<T&>(row), index); });
    }

    // The row that shows an entry now; null when it is out of sight.
    T* row(int index) const {
        for (auto& row : rows)
            if (row->index == index) return static_cast<T*>(row.get());
        return nullptr;
    }
};
