#include "features/town/guild_camera.h"

#include "app/frame_manager.h"
#include "engine/clock.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "features/social/chat_window.h"
#include "ui/window_manager.h"

namespace {
constexpr float CameraZoomMax = 300, CameraZoomMin = 900;  // the closest view, and the widest
constexpr float zoomMargin = 50;                           // how much further two fingers can zoom until they lift
constexpr float DragPos = 2.9f;                            // makes the land follow the finger
constexpr float minPinch = 10;                             // pixels

// The limits of the camera's position, in the closest view and in the widest.
constexpr vec2 MaxZoomPos{1500, 700}, MinZoomPos{1500 / 7.f, 100};

// The positions of the fingers in pixels, with y up. canvasUnit() converts pixels into units of the canvas.
std::vector<vec2> fingers() {
    auto all = Touch::points();
    for (auto& finger : all) finger.y = -finger.y;
    return all;
}
float canvasUnit() { return CFrameManager::MemChangepercent; }

bool covered() {
    using enum Common::eWinType;
    const auto* chat = CGUIChatting::findListening();
    return !windows().opened(Window).empty() || !windows().opened(Popup).empty() || (chat && chat->isopen());
}
}

void CGuildCamera::Start() { MemCamera = Ref<Object>(World::find("CameraMove/TownCamera")); }

void CGuildCamera::CameraInit() {
    MemCamera->object().place(0, 100);
    MemCamera->size = 655;
    MemCamera->across = 16.f / 9;  // shows all six buildings
    ZoomSize = 400;
    ZoomTouch = false;
    TouchPoint.reset();
    MovePos = vec2(0);
}

void CGuildCamera::SelectCameraZoom() { ZoomSize = MemCamera->size; }

void CGuildCamera::Update() {
    const auto touches = fingers();
    const auto lastTouch = std::exchange(TouchPoint, {});
    if (covered()) return;
    if (touches.size() == 2) {
        pinch(touches[0], touches[1]);
    } else if (touches.size() == 1 && !ZoomTouch) {
        ZoomSize = MemCamera->size;
        TouchPoint = touches[0];
        pan((lastTouch.value_or(touches[0]) - touches[0]) * canvasUnit() * MemCamera->size * DragPos / 1000.f);
    } else if (touches.empty()) {
        ZoomTouch = false;
        if (glm::dot(MovePos, MovePos) >= 1e-10f) pan(MovePos * std::max(0.f, 1 - 5 * Clock::dt()));
    }
    if (const float wheel = Touch::wheel()) zoomByWheel(wheel);
    if (!ZoomTouch) returnToLimits();
}

void CGuildCamera::pan(vec2 by) {
    MovePos = by;
    auto& camera = MemCamera->object();
    const auto from = camera.place();
    camera.place(LimitPos(from.x + by.x, from.y + by.y, from.z));
}

void CGuildCamera::pinch(vec2 first, vec2 second) {
    const float distance = glm::distance(first, second);
    if (!std::exchange(ZoomTouch, true)) {
        initTouchDist = distance;
        ZoomSize = MemCamera->size;
    }
    const float change = std::exchange(initTouchDist, distance) - distance;
    if (std::abs(change) >= minPinch) ZoomSize += Clock::dt() * change * canvasUnit() * 50;
    ZoomSize = std::clamp(ZoomSize, CameraZoomMax - zoomMargin, CameraZoomMin + zoomMargin);
    zoom();
}

void CGuildCamera::zoomByWheel(float wheel) {
    ZoomSize = std::clamp(ZoomSize + (wheel < 0 ? -50 : 50), CameraZoomMax, CameraZoomMin);
    zoom();
}

// Returns to the limits after two fingers have zoomed beyond them.
void CGuildCamera::returnToLimits() {
    const float back = 100 * Clock::dt();
    if (ZoomSize < CameraZoomMax)
        ZoomSize = std::min(ZoomSize + back, CameraZoomMax);
    else if (ZoomSize > CameraZoomMin)
        ZoomSize = std::max(ZoomSize - back, CameraZoomMin);
    else
        return;
    zoom();
}

void CGuildCamera::zoom() {
    MemCamera->size = ZoomSize;
    auto& camera = MemCamera->object();
    camera.place(LimitPos(camera.place().x, camera.place().y, camera.place().z));
}

vec3 CGuildCamera::LimitPos(float x, float y, float z) const {
    const float wide = (ZoomSize - CameraZoomMax) / (CameraZoomMin - CameraZoomMax);
    const vec2 limit = glm::max(glm::mix(MaxZoomPos, MinZoomPos, wide), vec2(0));
    return {std::clamp(x, -limit.x, limit.x), std::clamp(y, -limit.y, limit.y), z};
}
