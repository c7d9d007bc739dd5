#include "ui/rows.h"

#include <algorithm>

#include "engine/touch.h"
#include "ui/exit_manager.h"

void RowsBase::begin(int count, std::function<void(Row&, int)> fill) {
    RemoveAll();
    this->fill = std::move(fill);
    list->onMove([this] { arrange(false); });
    if (kind == Kind::grid) list->onlyIf([] { return CExitManager::GetInst().CheckTutorial(); });
    ReSelectData(count);
}

void RowsBase::RemoveAll() {
    for (auto& row : std::exchange(rows, {}))
        if (*row) row->object().destroy();
    refill(0, true);
}

void RowsBase::ReSelectData(int count) { refill(count, true); }
void RowsBase::ReSelectDataSavePos(int count) { refill(count, kind == Kind::line && count <= kept()); }
void RowsBase::ReSelectDataSavePos2(int count) { refill(count, false); }

void RowsBase::AddItem(int /*index*/) {
    if (kind == Kind::line) refill(entries + 1, false);
}
void RowsBase::RemoveItem(const Row& row) {
    if (row.index >= 0) refill(entries - 1, false);
}

// The rows are filled only after the list has its new length, since the old entries may no longer exist.
void RowsBase::refill(int count, bool fromStart) {
    const int before = std::exchange(entries, std::max(count, 0));
    if (auto* parent = list->object().parent())
        if (auto* hint = parent->child("Empty")) hint->show(entries == 0);
    Touch::replaced(list->object());
    changing = true;
    list->extent(static_cast<float>((entries + list->perLine - 1) / list->perLine) * cell());
    if (fromStart)
        list->toStart();
    else if (entries < before && list->offset() > list->room())
        list->offset(list->room());
    changing = false;
    arrange(true);
}

void RowsBase::show(int index) {
    const int line = index / list->perLine;
    list->intoView(line * cell(), (line + 1) * cell());
}

float RowsBase::cell() const { return std::max(1.f, list->down ? list->cell.y : list->cell.x); }
int RowsBase::kept() const { return static_cast<int>((list->down ? list->size().y : list->size().x) / cell()) + 2; }

// Entry i is always shown by row i modulo the number of rows, so scrolling only refills the rows that come into view.
void RowsBase::arrange(bool anew) {
    if (changing || !fill) return;
    const int perLine = list->perLine, lines = (entries + perLine - 1) / perLine;
    const int fit = kept();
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
        row.object().name(fmt::format("item index:{}", i));
        // Distance from the start of the list, and columns from its centre
        const float along = cell() * (static_cast<float>(i / perLine) + 0.5f);
        const float beside = static_cast<float>(i % perLine) - static_cast<float>(perLine - 1) / 2;
        row.object().place(list->down ? vec3(list->cell.x * beside, list->size().y / 2 - along, 0)
                                      : vec3(along - list->size().x / 2, -list->cell.y * beside, 0));
        fill(row, i);
        if (turn != now) return;  // `fill` has changed the list
    }
}
