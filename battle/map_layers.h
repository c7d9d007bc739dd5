#pragma once
#include "engine/object.h"

// A map layer that scrolls with the camera.
class CMoveMap_1 : public Component {
public:
    float MemMoveGap = 1;  // distance for each unit that the camera moves

private:
    void lateUpdate() override;
};

// A foreground layer. It fades out before each fight, since it would hide the fighters.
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
