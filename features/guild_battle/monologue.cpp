#include "engine/animator.h"
#include "engine/clock.h"
#include "engine/tween.h"
#include "ui/window.h"
#include "ui/window_manager.h"

namespace {
// Shows words over the whole screen. Opened with 0, they are the battle cry of a guild's team, and it closes by itself.
// Opened with 1, they say that something is loading, until it is closed.
class CNGUIMonologueWin : public INGUIWin {
    enum State { battleCry, loading };

    Ref<Object> MemMonologueObj = at("Panel_LoadingAni"), MemScremObj = at("Panel_ScremAni");
    Ref<Motion> MemWindowTween = at(""), MemMonologueTween = at("Panel_LoadingAni/Panel_Loading");
    Ref<Animator> MemScremAni = at("Panel_ScremAni");
    bool fades = false;

    void Init() override {
        MemWindowTween->onEnd([this] { windows().ClouseWindow(MemClassName); });
    }

    void Open(const Value& state) override {
        const bool isBattleCry = state.get<int>(battleCry) == battleCry;
        fades = !isBattleCry;
        MemWindowTween->rewind();
        MemMonologueObj->show(!isBattleCry);
        MemScremObj->show(false);
        MemScremObj->show(isBattleCry);                         // hidden first, to restart the animation
        MemScremAni->speed(1 / std::max(Clock::speed(), 1.f));  // in real time, however fast the battle runs
        if (isBattleCry)
            tween(*MemScremObj).shake({7, 7, 0}, 1.1f);
        else
            MemMonologueTween->forward();
    }

    void Update() override {
        if (!fades && MemScremAni->progress() >= 0.99f) StartWindowTween();
    }

    void StartWindowTween() {
        fades = true;
        MemWindowTween->forward();
    }

    void Close() override { MemMonologueTween->rewind(); }
};
const WindowClass<CNGUIMonologueWin> known{"CNGUIMonologueWin"};
}
