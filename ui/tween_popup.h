#pragma once
#include "engine/object.h"

// Lets a popup spring up each time it is shown: "+CTweenPopup" on its body. It grows a little too large, holds, and
// settles, in real time.
class CTweenPopup : public Component {
public:
    Ref<Object> MemObj;  // what grows; unless told, its own object
    vec3 MemStartScale{0.85f}, MemMaxScale{1.03f}, MemEndScale{1};
    float MemStartToMaxTime = 0.2f;  // it grows in half of this
    float MemDelayTime = 0, MemMaxToEndTime = 0.06f;

protected:
    void wasShown() override;
    void animate() override;

private:
    enum class Phase { begin, grow, hold, settle, done };
    bool passed(float time, Phase next);

    Phase TweenState = Phase::done;
    float MemNowDelayTime = 0;  // seconds in this phase
};
