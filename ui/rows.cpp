#include "ui/rows.h"

#include <algorithm>

void RowsBase::begin(int count, std::function<void(Row&, int)> fill) {
    this->fill = std::move(fill);
    for (auto& row : rows)
        if (*row) row->object().destroy();
    rows.clear();
    list->onMove([this] { arrange(false); });
    ReSelectData(count);
}

void RowsBase::ReSelectData(int count) {
    list->toStart();
    ReSelectDataSavePos(count);
}

void RowsBase::ReSelectDataSavePos(int count) {
    entries = count;
    const int lines = (count + list->perLine - 1) / list->perLine;
    list->extent(lines * cell());
    arrange(true);
    list->offset(list->offset());  // it may have become shorter
}

void RowsBase::show(int index) {
    const int line = index / list->perLine;
    list->intoView(line * cell(), (line + 1) * cell());
}

float RowsBase::cell() const { return std::max(1.f, list->down ? list->cell.y : list->cell.x); }

// Entry i is always shown by row i modulo the number of rows: a scrolled list fills only the rows that come into view.
void RowsBase::arrange(bool anew) {
    const int perLine = list->perLine, lines = (entries + perLine - 1) / perLine;
    const int fit = static_cast<int>((list->down ? list->size().y : list->size().x) / cell()) + 2;
    const int first = std::clamp(static_cast<int>(list->offset() / cell()), 0, std::max(0, lines - fit)) * perLine;
    auto* pattern = list->object().pattern();
    while (pattern && std::ssize(rows) < std::min(entries, fit * perLine)) {
        rows.push_back(make());
        rows.back()->put(&pattern->copy(list->content()));
        anew = true;
    }

    const int many = static_cast<int>(rows.size()), now = ++turn;
    for (int i = first; i < first + many; ++i) {
        auto& row = *rows[i % many];
        row.show(i < entries);
        if (!anew && row.index == i) continue;
        row.index = i < entries ? i : -1;
        if (i >= entries) continue;
        // From the middle of the view's first line
        const float along = cell() * (static_cast<float>(i / perLine) + 0.5f);
        const float beside = static_cast<float>(i % perLine) - static_cast<float>(perLine - 1) / 2;
        row.object().place(list->down ? vec3(list->cell.x * beside, list->size().y / 2 - along, 0)
                                      : vec3(along - list->size().x / 2, -list->cell.y * beside, 0));
        fill(row, i);
        if (turn != now) return;  // it has changed the list
    }
}
