#include "app/cloud.h"

#include "app/frame_manager.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/world.h"

using enum Common::eFadeID;

void CCloud::FadeOutStart(float seconds) {
    if (seconds == 0) return;
    MemEffect->show(false);  // hiding the clouds rewinds their animator
    MemEffect->show();
    MemEffectAni->set("Play0", 1);
    MemFadeState = FI_FadeOut;
}

void CCloud::FadeInStart(float seconds) {
    if (seconds == 0) return;
    MemEffectAni->set("Play0", 0);
    MemFadeState = FI_FadeIn;
    MembInit = true;
}

void CCloud::Update() {
    const bool ended = MemEffectAni->progress() >= 1;
    switch (MemFadeState) {
        case FI_FadeOut:
            zoomTown(5, 40);
            if (ended) MemFadeState = FI_FadeOutComplate;
            return;
        case FI_FadeIn:
            zoomTown(-5, 20);
            if (ended && !MembInit) MemFadeState = FI_FadeInComplate;
            MembInit = MembInit && ended;
            return;
        case FI_FadeOutComplate: return;
        default: MemEffect->show(false);
    }
}

void CCloud::zoomTown(float by, float limit) {
    auto* object =
        frames().GetNowSceneID() == Common::eSceneID::Frame_Town_0 ? World::find("CameraMove/TownCamera") : nullptr;
    if (!object) return;
    const Ref<Camera> camera = Ref(object);
    const float to = camera->size + by * Clock::dt();
    camera->size = by > 0 ? std::min(to, limit) : std::max(to, limit);
}
