#pragma once
#include "engine/camera.h"

// The view on the guild's town. A finger drags it, two fingers or the mouse wheel zoom, and it glides to a rest. It
// never leaves the land.
class CGuildCamera {
public:
    void Start();             // finds the scene's camera
    void CameraInit();        // where the view begins
    void SelectCameraZoom();  // the zoom that the camera stands at
    void Update();            // every frame; it stands still while a window is open

    bool zooms() const { return ZoomTouch; }  // until all fingers are lifted

    vec3 LimitPos(float x, float y, float z) const;  // the nearest place at which the view still lies on the land

private:
    void pan(vec2 by);
    void pinch(vec2 first, vec2 second);
    void roll(float wheel);
    void spring();
    void zoom();

    Ref<Camera> MemCamera;
    float ZoomSize = 400;     // half the height that it shows, in the town's units
    bool ZoomTouch = false;   // two fingers are at it
    float initTouchDist = 0;  // between them, in the frame before
    std::optional<vec2> TouchPoint;
    vec2 MovePos{0};  // the last step, which the glide goes on with
};
