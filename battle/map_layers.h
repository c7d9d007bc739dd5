#pragma once
#include "engine/object.h"

// A layer of the battle's map that slides as the camera moves.
class CMoveMap_1 : public Component {
public:
    float MemMoveGap = 1;  // how far, for each unit of the camera

private:
    void lateUpdate() override;
};

// A layer that fades while it would hide the fighters.
class CMeshColor : public Component {
public:
    void StartDownAlpha(float time) {
        MemAniDown = true;
        MemTime = time;
    }
    void StartUpAlpha(float time) {
        MemAniUp = true;
        MemTime = time;
    }
    void SetAlpha(std::uint8_t alpha) { object().alpha(alpha / 255.f); }
    bool IsAnimation() const { return MemAniUp || MemAniDown; }

private:
    void update() override;

    float MemTime = 1, MemNowAlpha = 255;
    bool MemAniUp = false, MemAniDown = false;
};
