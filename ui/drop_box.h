#pragma once
#include "engine/widgets.h"

// A button that opens a list of choices, "Btn/Btn_1" and so on, and shows the chosen one.
//   DropBox MemLevel = at("DropBox");   MemLevel.Init([this](int level) { fill(level); });
class DropBox : public Piece {
public:
    struct Arrows {
        const char *shut, *open;
    };
    DropBox(Ref<Object> object, Arrows arrows = {" ▼", " ▲"}) : arrows(arrows) { put(std::move(object)); }

    void Init(std::function<void(int)> tapped);  // `tapped` is called after each choice of the player
    void choose(int choice);                     // closes the list and doesn't call `tapped`

private:
    void setOpen(bool open);

    Ref<Label> title = at("Label");
    Ref<Object> list = at("Btn"), back = at("Btn/Back");
    Arrows arrows;
    int chosen = 0;
};
