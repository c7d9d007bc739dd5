#include "app/frame_load.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "tutorial/tutorial_manager.h"
#include "ui/to_build.h"

namespace {
// The battle of a dungeon. Until it is built it says so, and leads back to where the player came from: there is no way
// round the first battle into the lobby.
class CFrameBattle : public IFrameBase {
    void FadeInEnd() override {
        closeLoadingScreen();
        auto& first = CBattleTutorialManager::GetInst().TutorialState;
        if (std::exchange(first, Common::BattleTutorial::eEND_TUTORIAL) == Common::BattleTutorial::eEND_TUTORIAL)
            return sayNotBuiltYet("Frame_Battle");
        notBuiltYet("the first battle");
        lastNotice(1843, 93050, 1844, [] {
            CPopupManager::GetInst().ClosePopup();
            ServerManager::GetInst().Logout();
        });
    }
    void Update() override {
        if (!CPopupManager::GetInst().popup()) CFrameManager::GetInst().ChangeSceneID(Common::eSceneID::Frame_Lobby);
    }
};

const FrameClass<CFrameBattle> known{Common::eSceneID::Frame_Battle};
}
