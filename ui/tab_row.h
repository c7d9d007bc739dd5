#pragma once
#include "engine/widgets.h"

// Tabs of which one is chosen: the children of its object, whatever their names, each with "include tab".
//   Tabs            grid  across  cell 162x52
//     Tab_0..Tab_2  150x48
//       include tab
//   TabRow MemTabs = at("Body/Tabs");   MemTabs.Init({3140, 1010, 272}, [this](int tab) { fill(tab); });
class TabRow : public Piece {
public:
    TabRow(Ref<Object> object) { put(std::move(object)); }

    // A tap chooses its tab and then tells of it; a window that refuses chooses the old one again.
    // Tabs beyond the texts are hidden.
    void Init(const std::vector<int>& texts, std::function<void(int)> tapped);
    void choose(int tab);  // tells nobody
    int chosen() const { return chosen_; }
    void mark(int tab, bool on);  // something waits there
    Object& operator[](int tab) const { return *object().children().at(tab); }

private:
    int size() const { return static_cast<int>(object().children().size()); }
    int chosen_ = 0;
};
