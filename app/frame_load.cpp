#include "app/frame_load.h"

#include "app/asset_bundle.h"
#include "app/loading_windows.h"
#include "engine/random.h"
#include "engine/world.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;

static const FrameClass<CFrameLoad> known{Frame_Load};

void CFrameLoad::Initialize() {
    MemLoadTexName = fmt::format("CGUILoading_Content{:02}", Random::whole(1, 21));
    INGUIWinMgr::GetInst().OpenWindow("CGUILoading_BG");
    INGUIWinMgr::GetInst().OpenWindow(MemLoadTexName);
}

void CFrameLoad::Update() {
    if (auto* back = INGUIWinMgr::GetInst().find<CGUILoading_BG>("CGUILoading_BG")) back->progress(MemProgressValue);
}

void closeLoadingScreen() {
    auto& windows = INGUIWinMgr::GetInst();
    for (auto name : std::vector(windows.MemOpenList))
        if (name.starts_with("CGUILoading_")) windows.ClouseWindow(name);
    if (auto* screen = World::root().child("UI Load")) screen->destroy();
}

void CFrameLoad_Lobby::Initialize() {
    MemProgressValue = 0.3f;
    CFrameLoad::Initialize();
}

void CFrameLoad_Lobby::Update() {
    if (CFrameManager::GetInst().ChangeSceneID(Frame_Lobby, true, Common::eSceneEffectType::FideInOut, 0, 0))
        MemProgressValue = 0.6f;
    CFrameLoad::Update();
}

void CFrameLoad_Town::Update() {
    if (MemLoadState == 3)
        CFrameManager::GetInst().ChangeSceneID(Frame_Town_0, true, Common::eSceneEffectType::FideInOut, 0, 0, 1);
    if (MemLoadState < 4) MemProgressValue = ++MemLoadState * 0.25f;
    CFrameLoad::Update();
}
