#pragma once
#include "battle/rules/ani_state.h"
#include "engine/animator.h"

// A soldier's figure outside the battle. It plays the same clips, but handles only their voices and sounds.
class LobbyChr : public Component {
public:
    Ref<Animator> MemAnimator;
    Ref<Object> MemObj;                 // the model
    Ref<Object> MemCharDummy, MemID;    // its skeleton, and the anchor for a name above it
    std::uint32_t MemDropVoiceIdx = 0;  // plays instead of the clips' voices; 0: none

    void Init(Animator* animator, Object& model);
    void SetShadowObj(Object& shadow);  // the shadow will follow the figure's feet
    void SetAnimationState(AniState state);

    // `text` is a sound id and a volume, such as "5012,80". The volume is ignored, since the sound table has its own.
    void Voice(const std::string& text);
    void Sound(const std::string& text);

private:
    Ref<Object> MemDummyShadow, MemShadow;

    void awake() override;
    void update() override;
};
