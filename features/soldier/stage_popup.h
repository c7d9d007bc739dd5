#pragma once
#include "engine/routine.h"
#include "ui/window.h"

class UpgradeStage;

// A popup that tells what has grown. It opens out of sight when the stage's scene begins, slides in after its great
// moment, and takes the stage away when it closes. Its own Open, Close and slidIn call those of this class.
class StagePopup : public INGUIWin {
public:
    void play(UpgradeStage& stage, std::uint32_t result, int suc);
    void StartTween();

protected:
    void Open() override;
    void Close() override;
    virtual void slidIn();

private:
    Routine slideIn();
    Ref<Object> MemEffectObj;
};
