#include "app/frame_manager.h"
#include "data/string_manager.h"
#include "engine/log.h"
#include "ui/popup_manager.h"

using enum Common::eSceneID;

namespace {
// A scene whose work is still to be built: says so, and leads back.
class CFrameToBuild : public IFrameBase {
    void FadeInEnd() override {
        notBuiltYet(Common::sceneNames[static_cast<int>(CFrameManager::GetInst().GetNowSceneID())].data());
        CPopupManager::GetInst().OpenPopup({
            .MemBtnType = Common::ePopupBtnType::Type_Ok,
            .MemTitle = "Hearthmarch",
            .MemBody = CStringManager::GetInst().GetString(90100),
            .MemOkdelegate =
                [back = CFrameManager::GetInst().GetBeforeSceneID()] {
                    CPopupManager::GetInst().ClosePopup();
                    CFrameManager::GetInst().ChangeSceneID(back);
                },
        });
    }
};

const bool known = [] {
    for (auto scene : {Frame_Lobby, Frame_Battle, Frame_Town_0, Frame_Warfare, Frame_Arena, Frame_Raid,
                       Frame_GuildBattle, Frame_BurningCrusade})
        knowFrame(scene, makeFrame<CFrameToBuild>);
    return true;
}();
}
