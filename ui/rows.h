#pragma once
#include "engine/widgets.h"

// A row of a list, with widgets of its own: `struct Friend : Row { Ref<Label> name = at("Name"); };`
// Its object is named after the entry that it shows: "item index:7".
struct Row : Piece {
    int index = -1;  // of the entry that it shows
};

// The base of all lists. A list has only as many rows as fit into its view, and refills them while the player scrolls.
class RowsBase {
public:
    RowsBase(const RowsBase&) = delete;

    void ReSelectData(int count);          // other entries: starts at the beginning
    void ReSelectDataSavePos(int count);   // nearly the same entries: keeps its position, but see Rows
    void ReSelectDataSavePos2(int count);  // keeps its position, no matter how short the list has become
    void RemoveAll();                      // removes all entries and rows
    int count() const { return entries; }
    void show(int index);  // scrolls no further than necessary to show the entry

    // Not called by the game:
    void AddItem(int index);          // adds an entry; ignored by grids
    void RemoveItem(const Row& row);  // removes the row's entry; the entries after it move up
    bool isDragging() const { return list->isDragging(); }

protected:
    enum class Kind { line, grid };
    using Make = std::unique_ptr<Row> (*)();
    RowsBase(const Ref<Object>& list, Kind kind, Make make) : list(list), kind(kind), make(make) {}
    void begin(int count, std::function<void(Row&, int)> fill);

    std::vector<std::unique_ptr<Row>> rows;

private:
    void refill(int count, bool fromStart);
    void arrange(bool refillAll);
    float lineSize() const;    // size of a line in the direction of scrolling
    int lineCapacity() const;  // number of lines that have rows: those that fit, and two more

    Ref<ScrollView> list;
    Kind kind;
    Make make;
    std::function<void(Row&, int)> fill;
    int entries = 0, revision = 0;
    bool changing = false;  // set while the rows are about to be refilled anyway
};

// A list in a window. The layout has the row: `List list 600x340 down cell 600x90`, and below it `Bar row 590x84 card`.
//   Rows<Friend> MemList = at("Body/List");
//   MemList.Init(friends.size(), [this](Friend& row, int i) { row.name->text(friends[i].name); });
// A label "Empty" beside the list says why there are no entries. It is only shown then.
// Rows are reused for other entries, so `fill` has to set everything that may ever change in a row.
// ReSelectDataSavePos moves a list that is hardly longer than its view back to the start.
template <std::derived_from<Row> T>
class Rows : public RowsBase {
public:
    Rows(const Ref<Object>& list) : Rows(list, Kind::line) {}

    void Init(int count, std::function<void(T&, int)> fill) {
        begin(count, [fill = std::move(fill)](Row& row, int index) { fill(static_cast<T&>(row), index); });
    }

    // Returns the row that shows an entry now; null if the entry is out of view.
    T* row(int index) const {
        for (auto& row : rows)
            if (index >= 0 && row->index == index) return static_cast<T*>(row.get());
        return nullptr;
    }

    // Returns all rows that show an entry now, for example to update a countdown in them.
    std::vector<T*> shown() const {
        std::vector<T*> all;
        for (auto& row : rows)
            if (row->index >= 0) all.push_back(static_cast<T*>(row.get()));
        return all;
    }

protected:
    Rows(const Ref<Object>& list, Kind kind)
        : RowsBase(list, kind, []() -> std::unique_ptr<Row> { return std::make_unique<T>(); }) {}
};

// The same with cells side by side: `List list 600x340 down 4 cell 150x190`. The player can't scroll it while a
// tutorial is running, since the tutorial may point at a cell.
template <std::derived_from<Row> T>
class GridRows : public Rows<T> {
public:
    GridRows(const Ref<Object>& list) : Rows<T>(list, RowsBase::Kind::grid) {}
};
