#include "features/lobby/banner_slider.h"

#include "engine/assets.h"
#include "engine/clock.h"

static const ComponentClass<CBannerSlider> known{"CBannerSlider"};

Ref<CBannerSlider> CBannerSlider::placeIn(Object& area) {
    const auto* layout = Assets::builtin<Object>("Prefab/Banner");
    return layout ? layout->copy(area).get<CBannerSlider>() : nullptr;
}

void CBannerSlider::Init(std::shared_ptr<const Image> mainTex, float sizeX, float sizeY, int xNum, int yNum) {
    MemXNum = xNum;
    MemYNum = yNum;
    size(sizeX, sizeY);  // clips the pictures while they slide
    for (auto* picture : {&*MemMain, &*MemBack}) {
        picture->size(sizeX, sizeY);
        picture->image(mainTex);
    }
    MemCell = 0;
    EndMove();
}

void CBannerSlider::move(MoveType way, int from, int to) {
    if (IsStop()) return;
    MemState = way;
    MemCell = to;
    MemTime = 0;
    showCell(*MemMain, from);
    showCell(*MemBack, to);
    MemBack->show();
    slide(0);
}

void CBannerSlider::update() {
    if (MemState == MoveType::eEnd) return EndMove();
    if (MemState == MoveType::eNone) return;
    const float part = std::min(MemTime / MemMaxTime, 1.f);
    slide(part);
    if (part == 1) MemState = MoveType::eEnd;
    MemTime += Clock::dt();
}

void CBannerSlider::slide(float part) {
    const float way = MemState == MoveType::eRight ? -size().x : size().x;
    MemMain->object().place(way * part, 0);
    MemBack->object().place(way * (part - 1), 0);
}

void CBannerSlider::EndMove() {
    MemState = MoveType::eNone;
    showCell(*MemMain, MemCell);
    MemMain->object().place(0, 0);
    MemBack->show(false);
}

void CBannerSlider::showCell(Picture& picture, int cell) const {
    const float w = 1.f / MemXNum, h = 1.f / MemYNum;
    picture.part(cell % MemXNum * w, cell / MemXNum * h, w, h);
}
