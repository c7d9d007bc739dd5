#pragma once
#include "app/scene_effects.h"
#include "engine/animator.h"

// Not used by the game: clouds close over the screen and open again. In the town, the camera zooms out or in meanwhile.
// The clip sets the duration: `seconds` is ignored, except that 0 does nothing.
class CCloud : public SceneEffect {
public:
    void FadeOutStart(float seconds) override;
    void FadeInStart(float seconds) override;
    void Update() override;

private:
    void zoomTown(float by, float limit);

    Ref<Object> MemEffect = at("Camera/Hui-lobby-cloud02");
    Ref<Animator> MemEffectAni = at("Camera/Hui-lobby-cloud02/cloud");
    bool MembInit = false;  // FadeInStart was called, but the animator still reports the end of the closing clip
};
