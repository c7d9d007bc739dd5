#include "app/frame_manager.h"

#include "app/define.h"
#include "app/loose_files.h"
#include "app/news.h"
#include "app/object_pool.h"
#include "app/sound_manager.h"
#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/touch.h"
#include "engine/world.h"

template class CSingleton<CFrameManager>;

using namespace Common;

namespace {
auto& makers() {
    static std::map<eSceneID, MakeFrame> known;
    return known;
}

// Blocks all touches on the UI while scenes change.
void blockTouches(bool on) {
    if (auto* panel = World::root().child("FadeInOut/Camera/CutScene/Block")) panel->show(on);
}

enum : int { stepWaitForFadeIn = 5, stepWarmUp = 6 };  // indices in CFrameManager::steps
}

void registerFrame(eSceneID scene, MakeFrame make) { makers()[scene] = make; }

// The steps of a scene change, in order. Each returns true when it is done; the next one begins a frame later.
const CFrameManager::Step CFrameManager::steps[] = {
    &CFrameManager::fadeOut, &CFrameManager::load,          &CFrameManager::fitToScreen, &CFrameManager::createFrame,
    &CFrameManager::fadeIn,  &CFrameManager::waitForFadeIn, &CFrameManager::warmUp,
};

bool CFrameManager::ChangeSceneID(eSceneID SceneID, bool State, eSceneEffectType SceneEffect, float FadeOutSpeed,
                                  float FadeInSpeed, int splitCnt) {
    // A frame may request the next scene already in its first updates, which warmUp() runs.
    if (SceneID == MemISceneID || (busy() && change->step != stepWarmUp)) return false;
    const auto make = makers().find(SceneID);
    if (make == makers().end()) {
        Log::error("no frame is registered for scene {} (see FrameClass)", static_cast<int>(SceneID));
        return false;
    }
    begin({SceneID, State, SceneEffect, FadeOutSpeed, FadeInSpeed, splitCnt, make->second});
    return true;
}

bool CFrameManager::changeToClass(bool isThere, const Change& wanted) {
    Clock::speed(1);
    if (isThere || busy()) return false;
    begin(wanted);
    return true;
}

// A change that only waits for its fade-in to end may be replaced by the next one.
bool CFrameManager::busy() const { return change && change->step + change->stepDone != stepWaitForFadeIn; }

void CFrameManager::begin(const Change& wanted) {
    change = std::make_shared<Change>(wanted);
    MemISceneID = wanted.scene;
    blockTouches(true);
    Touch::cancel();
}

void CFrameManager::UpdateFrame() {
    if (change) return continueChange();
    if (MemScene) MemScene->Update();
    News::frameRan.announce();
}

// A frame may request yet another scene while its own change is still running: then `now` isn't the current one.
void CFrameManager::continueChange() {
    const auto now = change;
    now->time += Clock::realDt();
    if (now->stepDone) {
        ++now->step;
        now->stepDone = false;
        now->time = 0;
    } else {
        now->stepDone = (this->*steps[now->step])(*now);
    }
}

void CFrameManager::Render() {
    if (MemScene && !change) MemScene->Render();
}

bool CFrameManager::fadeOut(Change& now) {
    CSceneLoadingManager::GetInst().FadeOutStart(now.effect, now.fadeOut);
    return true;
}

bool CFrameManager::load(Change& now) {
    if (now.time < now.fadeOut) return false;
    FModManager::GetInst().Release();
    return loadScenes(now);
}

// Returns true when all scenes of the change are loaded. There is nothing to load when the game starts, since its first
// scene exists already.
bool CFrameManager::loadScenes(Change& now) {
    if (now.loaded == 0) {
        Clock::speed(1);
        News::sceneLoading.announce();
        if (!MemScene) return true;
        MemScene->Release();
        MemScene.reset();
        if (!now.add) News::sceneLeft.announce();
    } else if (World::loading()) {
        return false;
    } else if (now.loaded >= now.split) {
        return true;
    }
    World::load(static_cast<int>(now.scene) + now.loaded, now.add || now.loaded > 0);
    ++now.loaded;
    return false;
}

bool CFrameManager::fitToScreen(Change&) {
    if (World::loading()) return false;
    for (auto* root : {"UI Root", "FadeInOut", "UI Load"}) FixedSizeWindow(World::root().child(root));
    Assets::dropUnused();
    return true;
}

bool CFrameManager::createFrame(Change& now) {
    MemNowSceneID = now.scene;
    News::sceneLoaded.announce(now.scene);
    MemScene = now.make();
    MemScene->Initialize();
    MemScene->LanguageSetting();
    return true;
}

bool CFrameManager::fadeIn(Change& now) {
    if (!MemScene->AfterLoad()) return false;
    CSceneLoadingManager::GetInst().FadeInStart(now.effect, now.fadeIn);
    News::sceneFadesIn.announce();
    return true;
}

bool CFrameManager::waitForFadeIn(Change& now) {
    if (now.time < now.fadeIn) return false;
    MemScene->FadeInEnd();
    if (change.get() == &now) CSceneLoadingManager::GetInst().SetFadeState(eFadeID::FI_Init);
    return true;
}

// The new scene is updated a few times before the player can touch anything.
bool CFrameManager::warmUp(Change& now) {
    MemScene->Update();
    if (++now.frames < 3 || change.get() != &now) return false;
    change.reset();
    blockTouches(false);
    return true;
}

// The canvas of 1280 x 720 fits on every screen. A screen of another shape shows more than that on one side.
// With the 3 added pixels, the canvas reaches slightly beyond the edges of the screen.
void CFrameManager::FixedSizeWindow(Object* root) {
    if (!root) return;
    const vec2 screen = Screen::size();
    MemChangepercent = std::max(Define::ResolutionW / (screen.x + 3), Define::ResolutionH / (screen.y + 3));
    root->scale(2 / screen.y);
    for (auto& child : root->children())
        if (auto* camera = child->get<Camera>()) camera->size = MemChangepercent;
}

void CFrameManager::DestroyInst() {
    if (MemScene) {
        CLoadAssetTexture::GetInst().CleanALL();
        MemScene->Release();
        MemScene->Destroy();
        MemScene.reset();
    }
    CObjectPool::GetInst().DestroyInst();
    FModManager::GetInst().Release();
    CSingleton::DestroyInst();
}

// Not called by the game

float CFrameManager::MemCharRate() {
    const auto* root = World::root().child("UI Root");
    return root ? root->scale().x * 360 : 1;
}
