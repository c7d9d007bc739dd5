#include "tutorial/npc_view.h"

#include "app/sound_manager.h"
#include "engine/clock.h"
#include "ui/typed_text.h"

void CTutorialNPCView::ViewNPC(std::string line) { MemText = std::move(line); }

void CTutorialNPCView::HideNPC(bool speaks, int dir) {
    show(speaks);
    typeTo(0);
    MemTextStream = speaks;
    if (!speaks) return;
    MemNpc->scale({dir, 1, 1});
    NpcAniStart();
}

void CTutorialNPCView::NpcAniStart() {
    constexpr int entranceSound = 6001;
    FModManager::GetInst().PlaySoundUI(entranceSound);
    for (auto* motion : {&slideIn, &fadeIn}) {
        (*motion)->rewind();
        (*motion)->forward();
    }
}

void CTutorialNPCView::placeHigh(bool high) {
    const float up = high ? 380 : 0;
    object().place(0, up);
    at("BG")->place(0, -up);
}

void CTutorialNPCView::ProgressTxt() {
    constexpr float MemChatInterval = 0.05f;
    if (!MemTextStream || (MemPrintTime += Clock::realDt()) < MemChatInterval) return;
    typeTo(endOfLetter(MemText, MemStreamIndex));
    MemTextStream = MemStreamIndex < MemText.size();
}

bool CTutorialNPCView::CanNext() {
    if (!std::exchange(MemTextStream, false)) return true;
    typeTo(MemText.size());
    return false;
}

void CTutorialNPCView::typeTo(std::size_t end) {
    MemStreamIndex = end;
    MemManualText->type(MemText, end);
    pointer->show(end == MemText.size());
}
