#pragma once
#include "engine/object.h"
#include "engine/tween.h"
#include "engine/widgets.h"

namespace Common {
// How a scene change covers the screen: a fade, two halves that slide together, or nothing.
enum class eSceneEffectType { FideInOut, CutChange, NotFade };
enum class eFadeID { FI_Init, FI_FadeOut, FI_FadeOutComplate, FI_FadeIn, FI_FadeInComplate };
}

// Covers the screen, and uncovers it again.
class SceneEffect : public Piece {
public:
    virtual void FadeOutStart(float seconds) = 0;
    virtual void FadeInStart(float seconds) = 0;
    virtual void Update() = 0;
    void SetFadeState(Common::eFadeID state) { MemFadeState = state; }
    Common::eFadeID GetFadeState() const { return MemFadeState; }

protected:
    Common::eFadeID MemFadeState = Common::eFadeID::FI_Init;
};

// Fades the whole screen to black or white, and back.
class CFadeInOut : public SceneEffect {
public:
    void FadeOutStart(float seconds) override { fade(Common::eFadeID::FI_FadeOut, seconds, black); }
    void FadeInStart(float seconds) override { fade(Common::eFadeID::FI_FadeIn, seconds, black); }
    void FadeOutStart_W(float seconds) { fade(Common::eFadeID::FI_FadeOut, seconds, white); }
    void FadeInStart_W(float seconds) { fade(Common::eFadeID::FI_FadeIn, seconds, white); }
    void Update() override;

private:
    static constexpr Colour black{0, 0, 0}, white{255, 255, 255};
    void fade(Common::eFadeID direction, float seconds, Colour colour);

    Ref<Picture> MemScenePanel = at("Camera/CutScene/Fade_Panel");
    float MemAlpa = 0, MemFadeSpeed = 0;  // MemFadeSpeed: duration of the fade in seconds
};

// Two halves slide together over the screen, a loading overlay shows, and they slide apart.
class CCutChange : public SceneEffect {
public:
    void FadeOutStart(float seconds) override;
    void FadeInStart(float seconds) override;
    void Update() override;

private:
    void slide(Common::eFadeID direction, float seconds);
    void EndAni();

    Pieces<Ref<Motion>, 2> MemTextureAni{at("Camera/CutScene/Texture{}"), 1};
};
