#include "ui/tween_popup.h"

#include "engine/clock.h"

static const ComponentClass<CTweenPopup> known{"CTweenPopup"};

void CTweenPopup::wasShown() {
    if (!MemObj) MemObj = &object();
    MemObj->scale(0);
    TweenState = Phase::begin;
}

void CTweenPopup::animate() {
    const float growTime = MemStartToMaxTime / 2;
    switch (TweenState) {
        case Phase::begin:
            MemObj->scale(MemStartScale);
            TweenState = Phase::grow;
            break;
        case Phase::grow:
            if (!endPhaseAfter(growTime, Phase::hold))
                MemObj->scale(glm::mix(MemStartScale, MemMaxScale, MemNowDelayTime / growTime));
            break;
        case Phase::hold: endPhaseAfter(MemDelayTime, Phase::settle); break;
        case Phase::settle:
            MemObj->scale(endPhaseAfter(MemMaxToEndTime, Phase::done)
                              ? MemEndScale
                              : glm::mix(MemMaxScale, MemEndScale, MemNowDelayTime / MemMaxToEndTime));
            break;
        case Phase::done: break;
    }
}

bool CTweenPopup::endPhaseAfter(float time, Phase next) {
    MemNowDelayTime += Clock::realDt();
    if (MemNowDelayTime < time) return false;
    MemNowDelayTime = 0;
    TweenState = next;
    return true;
}
