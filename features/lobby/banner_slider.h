#pragma once
#include "engine/widgets.h"

// Shows a banner, and slides to the previous or the next one. All banners are cells of one picture, numbered from 0 at
// the top left, row by row. The window around the slider decides which banner is shown, and what a tap on it does.
class CBannerSlider : public Component {
public:
    static Ref<CBannerSlider> placeIn(Object& area);  // creates a slider without pictures

    void Init(std::shared_ptr<const Image> mainTex, float sizeX, float sizeY, int xNum, int yNum);
    // Slide from banner `idx` to a neighbour. `max` is the number of the last banner; the first one follows it.
    void LeftMove(int idx, int max) { move(MoveType::eLeft, idx, idx > 0 ? idx - 1 : max); }
    void RightMove(int idx, int max) { move(MoveType::eRight, idx, idx < max ? idx + 1 : 0); }
    void EndMove();
    bool IsStop() const { return MemState != MoveType::eNone; }  // true: a slide is running, and the window must wait
    int cell() const { return MemCell; }                         // the cell that is shown, or that it slides to

private:
    enum class MoveType { eNone, eLeft, eRight, eEnd };
    static constexpr float MemMaxTime = 0.5f;

    Ref<Picture> MemMain = at("Main"), MemBack = at("Back");  // the picture that leaves, and the one that comes
    MoveType MemState = MoveType::eNone;
    int MemXNum = 1, MemYNum = 1, MemCell = 0;
    float MemTime = 0;

    void update() override;
    void move(MoveType way, int from, int to);
    void slide(float part);
    void showCell(Picture& picture, int cell) const;
};
