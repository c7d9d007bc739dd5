#include "tutorial/intro_siege.h"

#include "battle/engine/battle_manager.h"
#include "cheat/test_battles.h"
#include "tutorial/tutorial_manager.h"
#include "ui/window_manager.h"

void CFrameLoad_IntroWarfare::step() {
    static constexpr float bar[] = {0, 0, 0.6f, 0.7f, 0.8f, 0.9f, 0.9f, 1};  // after each step
    SelectProgressBar(bar[MemLoadState]);
    if (MemLoadState == 4) {
        SetLoadAssetName();
    } else if (MemLoadState == 5) {
        loadAll();
        windows().OpenWindow("CGUIChatting", 1);
    } else if (MemLoadState == 7) {
        battle().MemIntroBattle = true;
        CWarfareTutorialManager::GetInst().TurorialState = Common::WarfareTutorial::eNONE;
        return goTo(Common::eSceneID::Frame_Warfare);
    }
    ++MemLoadState;
}

void CFrameLoad_IntroWarfare::SetLoadAssetName() {
    const auto& siege = CTESTWarfare::GetInst();
    for (auto codes : std::initializer_list<std::span<const std::uint32_t>>{siege.MemAtkFormation, siege.MemAtkWeapon,
                                                                            siege.MemDefFormation,
                                                                            siege.MemDefFormation2, siege.MemDefWeapon})
        for (auto code : codes) add(code);
}
