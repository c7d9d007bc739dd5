#pragma once
#include "engine/widgets.h"

// Shows one cell of a sheet of banners, and slides to the one before or after it. Cells count from the top left, row by
// row. Which is shown, and what it means, is its window's business.
class CBannerSlider : public Component {
public:
    static Ref<CBannerSlider> placeIn(Object& area);  // a new one, without pictures

    void Init(std::shared_ptr<const Image> mainTex, float sizeX, float sizeY, int xNum, int yNum);
    void LeftMove(int idx, int max) { move(MoveType::eLeft, idx, idx > 0 ? idx - 1 : max); }
    void RightMove(int idx, int max) { move(MoveType::eRight, idx, idx < max ? idx + 1 : 0); }
    void EndMove();
    bool IsStop() const { return MemState != MoveType::eNone; }  // a slide runs: its window is to stop
    int cell() const { return MemCell; }                         // that it shows, or slides to

private:
    enum class MoveType { eNone, eLeft, eRight, eEnd };
    static constexpr float MemMaxTime = 0.5f;

    Ref<Picture> MemMain = at("Main"), MemBack = at("Back");  // the one that leaves, the one that comes
    MoveType MemState = MoveType::eNone;
    int MemXNum = 1, MemYNum = 1, MemCell = 0;
    float MemTime = 0;

    void update() override;
    void move(MoveType way, int from, int to);
    void slide(float part);
    void showCell(Picture& picture, int cell) const;
};
