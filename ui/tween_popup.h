#pragma once
#include "engine/object.h"

// Animates a popup each time it is shown: it grows slightly too large, pauses, and settles, in real time. To use it,
// add "+CTweenPopup" to the popup's body.
class CTweenPopup : public Component {
public:
    Ref<Object> MemObj;  // the object that grows; default: its own
    vec3 MemStartScale{0.85f}, MemMaxScale{1.03f}, MemEndScale{1};
    float MemStartToMaxTime = 0.2f;  // growing takes half of this
    float MemDelayTime = 0, MemMaxToEndTime = 0.06f;

protected:
    void wasShown() override;
    void animate() override;

private:
    enum class Phase { begin, grow, hold, settle, done };
    bool endPhaseAfter(float time, Phase next);

    Phase TweenState = Phase::done;
    float MemNowDelayTime = 0;  // seconds spent in this phase
};
