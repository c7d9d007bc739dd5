#include "battle/map_layers.h"

#include "battle/effects/trigger_manager.h"
#include "engine/clock.h"

void CMoveMap_1::lateUpdate() {
    if (const auto& root = director().CamRoot) object().place(root->worldPlace().x * MemMoveGap, object().place().y);
}

void CMeshColor::update() {
    if (!IsAnimation()) return;
    const float step = MemTime > 0 ? Clock::dt() * 255 / MemTime : 255;
    if (MemAniUp) {
        MemNowAlpha = std::min(MemNowAlpha + step, 255.f);
        MemAniUp = MemNowAlpha < 255;
    }
    if (MemAniDown) {
        MemNowAlpha = std::max(MemNowAlpha - step, 0.f);
        MemAniDown = MemNowAlpha > 0;
        MemAniUp = MemAniUp && !MemAniDown;  // otherwise both fades would cancel each other for ever
    }
    SetAlpha(static_cast<std::uint8_t>(MemNowAlpha));
}
