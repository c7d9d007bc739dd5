#include <algorithm>

#include "widgets.h"

void Grid::arrange() {
    std::vector<Object*> shown;
    for (auto& child : object().children())
        if (!child->isDestroyed() && child->shown()) shown.push_back(child.get());
    const int count = static_cast<int>(shown.size()), line = perLine > 0 ? perLine : std::max(count, 1);
    const vec2 used = vec2(std::min(count, line), (count + line - 1) / line);
    const vec2 cells = across ? used : vec2(used.y, used.x);
    // Centre of the first cell
    vec2 first(0);
    if (centred)
        first = vec2(1 - cells.x, cells.y - 1) * cell / 2.f;
    else if (size().x > 0)
        first = vec2(cell.x - size().x, size().y - cell.y) / 2.f;
    for (int i = 0; i < count; ++i) {
        const vec2 at = across ? vec2(i % line, i / line) : vec2(i / line, i % line);
        shown[i]->place(first.x + at.x * cell.x, first.y - at.y * cell.y);
    }
}
