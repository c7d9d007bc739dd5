#include "title/intro_story.h"

#include "data/string_manager.h"
#include "engine/clock.h"
#include "player/game_setting_mgr.h"

namespace {
constexpr float MemDelayTime[] = {40, 2, 25, 2, 13, 2, 35, 2, 34, 2};  // seconds in each eUpdateState
constexpr float MemPanelStartY[] = {500, 450, 430, 580, 500};
}

void CIntroStory::Init(Object& root) {
    MemObj = &root;
    constexpr int texts[] = {520, 521, 522, 524, 525};
    for (int i = 0; i < slides.size(); ++i) {
        slides[i].MemEffectObj->show(false);
        slides[i].MemAnimator->enabled = false;
        slides[i].MemText->showText(texts[i]);
    }
    slides[3].MemText->text(GetString(523), "\n\n", GetString(524));
    MemFirst = true;
}

void CIntroStory::Update() {
    if (!MemObj) return;
    if (std::exchange(MemFirst, false)) {
        resetClip(4);
        startSlide(slides[0]);
    }
    if (const int slide = MemState / 2; !std::exchange(entered, true)) {
        if (MemState % 2 == 0)
            narrate(slides[slide]);
        else
            changeSlide(slide, (slide + 1) % slides.size());
    }
    if ((MemDeltaTime += Clock::dt()) < MemDelayTime[MemState]) return;
    MemState = MemState == eNext_5 ? eScene_1 : static_cast<eUpdateState>(MemState + 1);
    MemDeltaTime = 0;
    entered = false;
}

void CIntroStory::Distroy() {
    MemObj = {};
    MemDeltaTime = 0;
    entered = false;
    MemFirst = true;
}

// Only the first language (ko) has a narrator.
void CIntroStory::narrate(Slide& slide) {
    slide.MemEffectObj->show();
    if (slide.MemSound && CStringManager::GetInst().GetLanguageSet() == Common::eStringType::ko &&
        CGameSettingMgr::GetGameSettingValue(Common::eGameSettingType::eEftSound) == 1)
        slide.MemSound->play();
}

// Played forwards, the first picture's tween fades it out; those of the other pictures fade them in.
void CIntroStory::changeSlide(int from, int to) {
    from == 0 ? slides[from].MemTween->forward() : slides[from].MemTween->back();
    to == 0 ? slides[to].MemTween->back() : slides[to].MemTween->forward();
    slides[from].MemAnimator->enabled = false;
    slides[from].MemEffectObj->show(false);
    resetClip(from);
    startSlide(slides[to]);
}

void CIntroStory::startSlide(Slide& slide) {
    for (auto& other : slides) other.MemPanel->show(&other == &slide);
    slide.MemAnimator->enabled = true;
    slide.MemAnimator->play("tell");
}

void CIntroStory::resetClip(int slide) {
    slides[slide].MemPanel->place(0, MemPanelStartY[slide]);
    slides[slide].MemPanel->size(1280, 720);
}
