#include "ui/frame_load.h"

#include "app/asset_bundle.h"
#include "data/tables.h"
#include "engine/random.h"
#include "engine/world.h"
#include "ui/loading_windows.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;

static const FrameClass<CFrameLoad> known{Frame_Load};

// Shows one of the pictures at random. The table of picture stories has a page for each of them, from 1000 on.
void CFrameLoad::Initialize() {
    const auto pages = std::ranges::count_if(tables().MemWebToonData.keys(), [](int page) { return page > 999; });
    const int pictures = std::clamp(static_cast<int>(pages), 1, loadingPictures);
    MemLoadTexName = fmt::format("CGUILoading_Content{:02}", Random::integer(1, pictures + 1));
    windows().OpenWindow("CGUILoading_BG");
    windows().OpenWindow(MemLoadTexName);
}

void CFrameLoad::Update() {
    step();
    auto* back = windows().find<CGUILoading_BG>("CGUILoading_BG");
    if (back && back->MemWin) back->progress(MemProgressValue);
}

void CFrameLoad::Release() {
    CLoadAssetBundle::GetInstance().DestroyAsset("cguiloading_bg");
    if (const auto* picture = windows().find(MemLoadTexName))
        CLoadAssetBundle::GetInstance().DestroyAsset(picture->MemPrefabName);
}

void CFrameLoad::goTo(Common::eSceneID scene, int split) {
    frames().ChangeSceneID(scene, true, Common::eSceneEffectType::FideInOut, 0, 0, split);
}

void closeLoadingWindows() {
    for (auto* row : tables().MemUIXLSList.group(Frame_Load)) windows().ClouseWindow(std::string(row->ClassName));
}

void closeLoadingScreen() {
    closeLoadingWindows();
    if (auto* screen = World::root().child("UI Load")) screen->destroy();
}

void CFrameLoad_Lobby::Initialize() {
    SelectProgressBar(0.3f);
    World::light({240, 240, 240});
    CFrameLoad::Initialize();
}

void CFrameLoad_Lobby::step() {
    if (frames().ChangingScene() || std::exchange(MemLoadState, 1)) return;
    SelectProgressBar(0.6f);
    goTo(Frame_Lobby);
}

void CFrameLoad_Town::step() {
    if (MemLoadState == 3) goTo(Frame_Town_0, 1);
    if (MemLoadState < 4) SelectProgressBar(static_cast<float>(++MemLoadState) * 0.25f);
}
