#include "ui/loading_windows.h"

#include "engine/clock.h"

static const WindowClass<CGUILoading_BG> known{"CGUILoading_BG"};

void CGUILoading_BG::Init() {
    progress(0);
    MemOldTime = 0;
    MemPointIdx = 1;
    updateText();
}

void CGUILoading_BG::Update() {
    MemOldTime += Clock::dt();
    if (MemOldTime <= 0.6f) return;
    MemOldTime = 0;
    MemPointIdx = (MemPointIdx + 1) % 4;
    updateText();
}

void CGUILoading_BG::updateText() {
    std::string text = "Now Loading";
    for (int i = 0; i < MemPointIdx; ++i) text += " .";
    MemText->text(text);
}

namespace {
// One of the twenty pictures in front of the background, chosen by the number in its class name.
class CGUILoading_Content : public INGUIWin {
    void Init() override {
        Ref<Picture>(at("Picture"))->name("loading_" + MemClassName.substr(MemClassName.size() - 2));
    }
};

const bool registered = [] {
    for (int i = 1; i <= loadingPictures; ++i)
        registerWindow(fmt::format("CGUILoading_Content{:02}", i),
                       []() -> std::unique_ptr<INGUIWin> { return std::make_unique<CGUILoading_Content>(); });
    return true;
}();
}
