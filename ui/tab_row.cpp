#include "ui/tab_row.h"

#include <cmath>

#include "engine/text_rendering.h"

void TabRow::Init(const std::vector<int>& texts, std::function<void(int)> tapped) {
    float fontSize = 100;  // the font size at which the longest text fits
    for (int i = 0; i < size(); ++i) {
        auto& tab = (*this)[i];
        tab.show(i < std::ssize(texts));
        if (!tab.shown()) continue;
        const Ref<Label> label = at(tab.name() + "/Label");
        const int letters = label->fontSize();  // all tabs have the layout's font size, not the one of their text id
        label->size(tab.size().x - 14, tab.size().y - 6);
        label->showText(texts[i]);
        label->fontSize(letters);
        fontSize = std::min(fontSize, label->textSize().y / TextRendering::lineHeight);
        tab.onClick([this, i, tapped] {
            choose(i);
            tapped(i);
        });
    }
    for (int i = 0; i < size(); ++i)
        Ref<Label>(at((*this)[i].name() + "/Label"))->fontSize(static_cast<int>(std::lround(fontSize)));
    if (auto* grid = object().get<Grid>()) grid->arrange();
    choose(0);
}

void TabRow::choose(int tab) {
    chosen_ = tab;
    for (int i = 0; i < size(); ++i) Ref<Picture>(at((*this)[i].name()))->name(i == tab ? "tab_chosen" : "tab");
}

void TabRow::mark(int tab, bool on) {
    const auto mark = at((*this)[tab].name() + "/New");
    const vec2 corner = (*this)[tab].size() / 2.f - 5.f;
    mark->place(corner.x, corner.y);
    mark->show(on);
}
