#include "ui/exit_manager.h"

#include "app/frame_manager.h"
#include "data/string_manager.h"
#include "engine/log.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "tutorial/tutorial_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using Common::eSceneID;

void CExitManager::UpDate() {
    if (!Keys::pressed(Keys::Key::back) || !CheckTutorial() || MemNotClose || MemSmallLoading) return;
    const auto scene = CFrameManager::GetInst().GetNowSceneID();
    if (scene >= eSceneID::Frame_Load) return notBuiltYet("the back key in the town and in battles");

    auto& windows = INGUIWinMgr::GetInst();
    if (CPopupManager::GetInst().popup())
        CPopupManager::GetInst().ClosePopup();
    else if (!windows.MemOpenList.empty())
        windows.CloseWindow();
    else
        OpenExitPopup();
}

bool CExitManager::CheckTutorial() const {
    return CBattleTutorialManager::GetInst().TutorialState == Common::BattleTutorial::eEND_TUTORIAL &&
           !CTutorialManager::GetInst().TutorialState;
}

void CExitManager::OpenExitPopup() {
    auto text = [](int id) { return CStringManager::GetInst().GetString(id); };
    CPopupManager::GetInst().OpenPopup({.purpose = CPopupData::Purpose::quit,
                                        .MemTitle = text(969),
                                        .MemBody = text(970),
                                        .MemOktext = text(971),
                                        .MemOkdelegate = [] { World::quit(); }});
}
