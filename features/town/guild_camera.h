#pragma once
#include "engine/camera.h"

// The camera of the guild's town. One finger drags the view, which glides to a stop. Two fingers or the mouse wheel
// zoom. The view never leaves the land.
class CGuildCamera {
public:
    void Start();             // finds the scene's camera
    void CameraInit();        // sets the first view
    void SelectCameraZoom();  // continues from the camera's current zoom
    void Update();            // every frame; does nothing while a window is open

    bool isZooming() const { return ZoomTouch; }  // two fingers are zooming; stays true until all are lifted

    vec3 LimitPos(float x, float y, float z) const;  // the nearest position with only land in view

private:
    void pan(vec2 by);
    void pinch(vec2 first, vec2 second);
    void zoomByWheel(float wheel);
    void returnToLimits();
    void zoom();

    Ref<Camera> MemCamera;
    float ZoomSize = 400;     // half the visible height, in the town's units
    bool ZoomTouch = false;   // two fingers are zooming
    float initTouchDist = 0;  // distance of the fingers in the last frame
    std::optional<vec2> TouchPoint;
    vec2 MovePos{0};  // the last step, with which the view glides on
};
