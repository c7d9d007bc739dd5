#pragma once
#include "battle/rules/ani_state.h"
#include "engine/animator.h"

// A soldier's figure outside the battle. It plays the battle's clips: of all that they call, only voices and sounds
// are answered.
class LobbyChr : public Component {
public:
    Ref<Animator> MemAnimator;
    Ref<Object> MemObj;                 // the model
    Ref<Object> MemCharDummy, MemID;    // its skeleton, and where a name hangs from it
    std::uint32_t MemDropVoiceIdx = 0;  // a voice in place of the clips' own; 0: none

    void Init(Animator* animator, Object& model);
    void SetShadowObj(Object& shadow);  // from now on it follows the figure's feet
    void SetAnimationState(AniState state);

    // "5012,80": the sound, and a volume that the sound table overrules.
    void Voice(const std::string& text);
    void Sound(const std::string& text);

private:
    Ref<Object> MemDummyShadow, MemShadow;

    void awake() override;
    void update() override;
};
