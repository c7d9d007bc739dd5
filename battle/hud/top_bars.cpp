#include "battle/engine/frame_battle.h"
#include "battle/hud/countdown.h"
#include "engine/clock.h"
#include "ui/window.h"

namespace {
void showTime(Label& clock) {
    const int left = countDown();
    clock.text(fmt::format("{:02}:{:02}", left / 60, left % 60));
}

// Shows the remaining time.
class CGUIBattle_Top : public INGUIWin {
    Ref<Label> MemTime = at("TopBar/shield/timevalue");

    void Update() override { showTime(*MemTime); }
};

// Shows the progress of the waves, and the remaining time.
class CGUIBattle_Top1 : public INGUIWin {
    Ref<Picture> MemWaveBar = at("wave/progressbar");
    Ref<Object> firstThird = at("=sprite2"), secondThird = at("=sprite3");
    Ref<Label> clock = at("=label0");
    int waves = 1, MemOldWave = 0;
    float MemTime = 0;  // progress of the bar from MemOldWave to the current wave, 0 to 1

    void Open() override {
        waves = IFrameBattle::current() ? IFrameBattle::current()->mode().waves : 1;
        if (waves == 2) firstThird->place(vec3(0));
        firstThird->show(waves > 1);
        secondThird->show(waves > 2);
        MemOldWave = 0;
        MemTime = 0;
    }

    void Update() override {
        if (const int wave = battle().MemNowWave; wave != MemOldWave) advance(wave);
        showTime(*clock);
    }

    void advance(int wave) {
        MemTime = std::min(MemTime + Clock::dt() * 0.333f, 1.f);
        MemWaveBar->fill(glm::mix<float>(MemOldWave, wave, MemTime) / static_cast<float>(waves));
        if (MemTime < 1) return;
        MemOldWave = wave;
        MemTime = 0;
        for (int mark = 1; mark <= waves && waves <= 3; ++mark)
            at(fmt::format("wave/fx/dummy/{}/HP_Fromt_{}", waves, mark))->show(mark == wave);
    }
};

const WindowClass<CGUIBattle_Top> known{"CGUIBattle_Top"};
const WindowClass<CGUIBattle_Top1> knownWithWaves{"CGUIBattle_Top1"};
}
