#pragma once
#include "engine/widgets.h"

// One entry of a list, with widgets of its own: `struct Friend : Row { Ref<Label> name = at("Name"); };`
// Its object is named after the entry: "item index:7".
struct Row : Piece {
    int index = -1;  // of the entry that it shows
};

// What all lists do: they have only as many rows as fit into them, and fill them anew while the player scrolls.
class RowsBase {
public:
    RowsBase(const RowsBase&) = delete;

    void ReSelectData(int count);          // other entries: begins at the start
    void ReSelectDataSavePos(int count);   // the same entries, or a few more or less: stays where it is, but see Rows
    void ReSelectDataSavePos2(int count);  // stays where it is, however short it has become
    void RemoveAll();                      // no entries, and no rows
    void AddItem(int index);               // one more entry; a grid takes no notice
    void RemoveItem(const Row& row);       // its entry has gone, and those behind it move up
    int count() const { return entries; }
    void show(int index);  // scrolls as little as brings the entry into view
    bool isDragging() const { return list->isDragging(); }

protected:
    enum class Kind { line, grid };
    using Make = std::unique_ptr<Row> (*)();
    RowsBase(const Ref<Object>& list, Kind kind, Make make) : list(list), kind(kind), make(make) {}
    void begin(int count, std::function<void(Row&, int)> fill);

    std::vector<std::unique_ptr<Row>> rows;

private:
    void refill(int count, bool fromStart);
    void arrange(bool anew);
    float cell() const;  // the room of a line, along the way that it scrolls
    int kept() const;    // lines: those that fit, and two more

    Ref<ScrollView> list;
    Kind kind;
    Make make;
    std::function<void(Row&, int)> fill;
    int entries = 0, turn = 0;
    bool changing = false;  // the rows are about to be filled anyway
};

// A list in a window. The layout has the row: `List list 600x340 down cell 600x90`, and below it `Bar row 590x84 card`.
//   Rows<Friend> MemList = at("Body/List");
//   MemList.Init(friends.size(), [this](Friend& row, int i) { row.name->text(friends[i].name); });
// Beside the list, a label "Empty" tells why there are no entries; it shows only then.
// A row is used for one entry after the other, so whatever is ever changed in it has to be set each time.
// ReSelectDataSavePos takes a list that is hardly longer than its view back to the start.
template <std::derived_from<Row> T>
class Rows : public RowsBase {
public:
    Rows(const Ref<Object>& list) : Rows(list, Kind::line) {}

    void Init(int count, std::function<void(T&, int)> fill) {
        begin(count, [fill = std::move(fill)](Row& row, int index) { fill(static_cast<T&>(row), index); });
    }

    // The row that shows an entry now; null when it is out of sight.
    T* row(int index) const {
        for (auto& row : rows)
            if (index >= 0 && row->index == index) return static_cast<T*>(row.get());
        return nullptr;
    }

    // Those that show an entry now: for what runs in them, like a countdown.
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

// The same with cells side by side, `List list 600x340 down 4 cell 150x190`. The player can't scroll it while a
// tutorial runs, which may point at one of them.
template <std::derived_from<Row> T>
class GridRows : public Rows<T> {
public:
    GridRows(const Ref<Object>& list) : Rows<T>(list, RowsBase::Kind::grid) {}
};
