#include "ui/rows.h"

#include <algorithm>

#include "engine/touch.h"
#include "ui/exit_manager.h"

void RowsBase::begin(int count, std::function<void(Row&, int)> fill) {
    RemoveAll();
    this->fill = std::move(fill);
    list->onMove([this] { arrange(false); });
    if (kind == Kind::grid) list->scrollOnlyIf([] { return CExitManager::GetInst().CheckTutorial(); });
    ReSelectData(count);
}

void RowsBase::RemoveAll() {
    for (auto& row : std::exchange(rows, {}))
        if (*row) row->object().destroy();
    refill(0, true);
}

void RowsBase::ReSelectData(int count) { refill(count, true); }
void RowsBase::ReSelectDataSavePos(int count) { refill(count, kind == Kind::line && count <= lineCapacity()); }
void RowsBase::ReSelectDataSavePos2(int count) { refill(count, false); }

// The rows are filled only after the list has its new length, since the old entries may no longer exist.
void RowsBase::refill(int count, bool fromStart) {
    const int oldCount = std::exchange(entries, std::max(count, 0));
    if (auto* parent = list->object().parent())
        if (auto* hint = parent->child("Empty")) hint->show(entries == 0);
    Touch::replaced(list->object());
    changing = true;
    list->extent(static_cast<float>((entries + list->perLine - 1) / list->perLine) * lineSize());
    if (fromStart)
        list->toStart();
    else if (entries < oldCount && list->offset() > list->maxOffset())
        list->offset(list->maxOffset());
    changing = false;
    arrange(true);
}

void RowsBase::show(int index) {
    const int line = index / list->perLine;
    list->intoView(line * lineSize(), (line + 1) * lineSize());
}

float RowsBase::lineSize() const { return std::max(1.f, list->down ? list->cell.y : list->cell.x); }
int RowsBase::lineCapacity() const {
    return static_cast<int>((list->down ? list->size().y : list->size().x) / lineSize()) + 2;
}

// Entry i is always shown by row i modulo the number of rows, so scrolling only refills the rows that come into view.
void RowsBase::arrange(bool refillAll) {
    if (changing || !fill) return;
    const int perLine = list->perLine, lines = (entries + perLine - 1) / perLine;
    const int capacity = lineCapacity();
    const int first =
        std::clamp(static_cast<int>(list->offset() / lineSize()), 0, std::max(0, lines - capacity)) * perLine;
    auto* pattern = list->object().rowTemplate();
    while (pattern && std::ssize(rows) < std::min(entries, capacity * perLine)) {
        rows.push_back(make());
        rows.back()->put(&pattern->copy(list->content()));
        refillAll = true;
    }

    const int rowCount = static_cast<int>(rows.size()), current = ++revision;
    for (int i = first; i < first + rowCount; ++i) {
        auto& row = *rows[i % rowCount];
        row.show(i < entries);
        if (!refillAll && row.index == i) continue;
        row.index = i < entries ? i : -1;
        if (i >= entries) continue;
        row.object().name(fmt::format("item index:{}", i));
        // Distance from the start of the list, and columns from its centre
        const float along = lineSize() * (static_cast<float>(i / perLine) + 0.5f);
        const float column = static_cast<float>(i % perLine) - static_cast<float>(perLine - 1) / 2;
        row.object().place(list->down ? vec3(list->cell.x * column, list->size().y / 2 - along, 0)
                                      : vec3(along - list->size().x / 2, -list->cell.y * column, 0));
        fill(row, i);
        if (revision != current) return;  // `fill` has changed the list
    }
}

// Not called by the game

void RowsBase::AddItem(int /*index*/) {
    if (kind == Kind::line) refill(entries + 1, false);
}

void RowsBase::RemoveItem(const Row& row) {
    if (row.index >= 0) refill(entries - 1, false);
}
