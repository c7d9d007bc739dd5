#pragma once
#include "engine/routine.h"
#include "ui/window.h"

class UpgradeScene;

// A popup that shows the result of an upgrade, after an UpgradeScene. It opens off-screen when the scene
// begins, slides in after the result is revealed, and removes the scene when it closes. Subclasses that override Open,
// Close or slideFinished must call the base's version, too.
class UpgradeResultPopup : public INGUIWin {
public:
    void play(UpgradeScene& scene, std::uint32_t result, int suc);  // for `result` and `suc` see UpgradeScene::begin
    void StartTween();                                              // called when the result is revealed

protected:
    void Open() override;
    void Close() override;
    virtual void slideFinished();

private:
    Routine slideIn();
    Ref<Object> MemEffectObj;
};
