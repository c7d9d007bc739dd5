#include "battle/hud/start_faces.h"

#include "battle/engine/battle_manager.h"
#include "engine/clock.h"
#include "ui/window_manager.h"

static constexpr auto facesWindow = "CBattle_StartDunUI";
static const WindowClass<CBattle_StartDunUI> known{facesWindow};

until CBattle_StartDunUI::Play() {
    windows().OpenWindow(facesWindow);
    return {[] {
        if (windows().waiting(facesWindow)) return false;  // not open yet: its state is that of the last battle
        auto* window = windows().find<CBattle_StartDunUI>(facesWindow);
        if (window && window->MemState != BattleStartState::eEnd) return false;
        if (window) window->MemWin->show(false);
        return true;
    }};
}

void CBattle_StartDunUI::Open() {
    MemCnt = 0;
    for (auto* one : battle().MemFormationID[Common::Ally]) {
        if (!one || MemCnt == MemChar.size()) continue;
        auto& face = MemChar[MemCnt++];
        const auto image = one->record->MemFaceImgName;
        image.empty() || image == "null" ? face.picture->cell(one->record->MemTexture) : face.picture->name(image);
        face.MemCharName->text(one->record->MemName.localized());
    }
    for (int i = 0; i < MemChar.size(); ++i) {
        MemChar[i].show(i < MemCnt);
        MemChar[i].object().place(0, static_cast<float>(60 * (MemCnt - 1) - 120 * i));
        MemChar[i].MemFaceAni->play("facecon");
    }
    MemState = BattleStartState::eInit;
    MemTime = 0;
}

void CBattle_StartDunUI::Update() {
    using enum BattleStartState;
    const auto hasLeft = [](const Face& face) { return !face.shown() || face.MemFaceAni->progress() >= 1; };
    if (MemState == eInit && (MemTime += Clock::realDt()) >= static_cast<float>(MemCnt - 1) * 0.3333f + 1) {
        for (int i = 0; i < MemCnt; ++i) MemChar[i].MemFaceAni->play(fmt::format("faceoff_{}", i + 1));
        MemState = eUpdate;
    } else if (MemState == eUpdate && std::ranges::all_of(MemChar, hasLeft)) {
        MemState = eEnd;
    }
}
