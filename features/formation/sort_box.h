#pragma once
#include "engine/widgets.h"

// "include sort_box": lets the player list soldiers by rank or by level. The inventory keeps the choice.
class SortBox : public Piece {
public:
    SortBox(Ref<Object> object) { put(std::move(object)); }
    void Init(std::function<void(bool byLevel)> chosen);
    void reset();  // by rank, and shut

private:
    void drop(bool open);

    Ref<Label> MemDropOpenTxt = at("Label");
    Ref<Object> MemDropWin = at("Btn"), MemBack = at("Btn/Back");
    Pieces<Ref<Object>, 2> MemChoices{at("Btn/Btn_{}"), 1};
    Pieces<Ref<Label>, 2> MemDropTxt{at("Btn/Btn_{}/Label"), 1};
};
