#pragma once
#include "app/scene_effects.h"
#include "engine/animator.h"

// Clouds draw together before the screen and part again; in the town, the view draws back or comes closer meanwhile.
class CCloud : public SceneEffect {
public:
    void FadeOutStart(float seconds) override;
    void FadeInStart(float seconds) override;
    void Update() override;

private:
    void zoomTown(float by, float end);

    Ref<Object> MemEffect = at("Camera/Hui-lobby-cloud02");
    Ref<Animator> MemEffectAni = at("Camera/Hui-lobby-cloud02/cloud");
    bool MembInit = false;  // they are still to begin to part
};
