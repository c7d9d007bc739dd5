#pragma once
#include "engine/camera.h"

// Part of the battle's main camera: applies zooms, and can follow a fighter's height.
class CCameraZoom : public Component {
public:
    bool MemHeight = false;
    Ref<Object> MemHeightDummy;

    void ZoomUpdate(float value);

    // Not called by the game:
    void ShakeZoomUpdate(float value);  // value 0 to 1: zooms in a little and back

private:
    void awake() override;
    void update() override;
};
