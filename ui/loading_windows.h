#pragma once
#include "ui/window.h"

constexpr int loadingPictures = 20;  // the windows CGUILoading_Content01 and so on

// The background of the loading screen, with a progress bar.
class CGUILoading_BG : public INGUIWin {
public:
    void progress(float part) { MemBar->fill(part); }

private:
    Ref<Label> MemText = at("Label");
    Ref<Picture> MemBar = at("Bar/Fill");
    float MemOldTime = 0;  // seconds since the last dot
    int MemPointIdx = 1;   // number of dots after the text

    void Init() override;
    void Update() override;
    void updateText();
};
