#pragma once
#include "engine/widgets.h"

// A row of tabs, one of which is chosen. The tabs are the children of its object, with any names, each with "include
// tab".
//   Tabs            grid  across  cell 162x52
//     Tab_0..Tab_2  150x48
//       include tab
//   TabRow MemTabs = at("Body/Tabs");   MemTabs.Init({3140, 1010, 272}, [this](int tab) { fill(tab); });
class TabRow : public Piece {
public:
    TabRow(Ref<Object> object) { put(std::move(object)); }

    // `tapped` is called after a tap has chosen a tab. A window that refuses the choice chooses the old tab again. Tabs
    // without a text are hidden.
    void Init(const std::vector<int>& texts, std::function<void(int)> tapped);
    void choose(int tab);  // doesn't call `tapped`
    int chosen() const { return chosen_; }
    void mark(int tab, bool on);  // shows that something new is waiting there
    Object& operator[](int tab) const { return *object().children().at(tab); }

private:
    int size() const { return static_cast<int>(object().children().size()); }
    int chosen_ = 0;
};
