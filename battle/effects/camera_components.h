#pragma once
#include "engine/camera.h"

// On the battle's main camera: takes its zooms, and can follow a character's height.
class CCameraZoom : public Component {
public:
    bool MemHeight = false;
    Ref<Object> MemHeightDummy;

    void ZoomUpdate(float value);
    void ShakeZoomUpdate(float value);  // from 0 to 1: dips in and comes back

private:
    void awake() override;
    void update() override;
};
