#include "app/frame_manager.h"
#include "ui/to_build.h"

using enum Common::eSceneID;

namespace {
// A scene whose work is still to be built: says so, and leads back.
class CFrameToBuild : public IFrameBase {
    void FadeInEnd() override {
        auto& frames = CFrameManager::GetInst();
        sayNotBuiltYet(std::string(Common::sceneNames[static_cast<int>(frames.GetNowSceneID())]),
                       [back = frames.GetBeforeSceneID()] { CFrameManager::GetInst().ChangeSceneID(back); });
    }
};

const bool known = [] {
    for (auto scene : {Frame_Town_0, Frame_Warfare, Frame_Arena, Frame_Raid, Frame_GuildBattle, Frame_BurningCrusade})
        knowFrame(scene, makeFrame<CFrameToBuild>);
    return true;
}();
}
