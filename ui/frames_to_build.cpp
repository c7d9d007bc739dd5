#include "ui/frame_load.h"
#include "ui/popup_manager.h"
#include "ui/to_build.h"

using enum Common::eSceneID;

namespace {
// A scene whose work is still to be built: says so, and leads back however the player closes that.
class CFrameToBuild : public IFrameBase {
    void FadeInEnd() override {
        closeLoadingScreen();
        sayNotBuiltYet(std::string(Common::sceneNames[static_cast<int>(frames().GetNowSceneID())]));
    }
    void Update() override {
        if (!CPopupManager::GetInst().popup()) frames().ChangeSceneID(frames().GetBeforeSceneID());
    }
};

const bool known = [] {
    knowFrame(Frame_GuildBattle, makeFrame<CFrameToBuild>);
    return true;
}();
}
