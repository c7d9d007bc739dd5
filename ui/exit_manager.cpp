#include "ui/exit_manager.h"

#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "data/string_manager.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "ui/frame_load.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;
using Purpose = CPopupData::Purpose;

namespace {
const Listener eachFrame{News::frameRan, [] { CExitManager::GetInst().UpDate(); }, -1};

bool isPopupOpen(Purpose purpose) {
    const auto* popup = CPopupManager::GetInst().popup();
    return popup && popup->purpose == purpose;
}

// Calls the handler of a popup's button in response to the back key.
void pressButton(OnClick CPopupData::*button) {
    if (const auto click = CPopupManager::GetInst().popup()->*button) click(World::root());
}
}

bool CExitManager::CheckTutorial() const {
    bool isRunning = false;
    News::doesTutorialRun.announce(isRunning);
    return !isRunning;
}

void CExitManager::UpDate() {
    // The actions of the back key while a window is open, and while none is. In scenes that aren't listed, it does
    // nothing.
    struct BackActions {
        void (CExitManager::*withWindows)(), (CExitManager::*withoutWindows)();
    };
    static constexpr BackActions askToQuit{&CExitManager::OpenExitPopup, &CExitManager::OpenExitPopup};
    static constexpr BackActions lobby{&CExitManager::closeTopmost, &CExitManager::OpenExitPopup};
    static constexpr BackActions town{&CExitManager::closeInTown, &CExitManager::leaveTown};
    static constexpr BackActions battle{&CExitManager::closeNewest, &CExitManager::pause};
    static const std::map<Common::eSceneID, BackActions> backActions{
        {Frame_Intro, lobby},    {Frame_Path, askToQuit}, {Frame_Title, askToQuit},
        {Frame_Lobby, lobby},    {Frame_Town_0, town},    {Frame_Battle, battle},
        {Frame_Warfare, battle}, {Frame_Arena, battle},   {Frame_Raid, battle},
    };

    if (!Keys::pressed(Keys::Key::back) || frames().ChangingScene()) return;
    if (isPopupOpen(Purpose::logout)) return pressButton(&CPopupData::MemOkdelegate);
    if (isPopupOpen(Purpose::end) || !CheckTutorial() || MemNotClose || MemSmallLoading) return;
    if (isPopupOpen(Purpose::quit)) return CPopupManager::GetInst().ClosePopup();

    const auto scene = frames().GetNowSceneID();
    const auto actions = backActions.find(scene);
    if (actions == backActions.end()) return;
    if (scene == Frame_Intro || scene == Frame_Lobby || scene == Frame_Town_0) News::backKeyPressed.announce();
    (this->*(windows().MemOpenList.empty() ? actions->second.withoutWindows : actions->second.withWindows))();
}

void CExitManager::closeNewest() { windows().CloseWindow(); }

// Closes the popup if there is one, otherwise the newest window.
void CExitManager::closeTopmost() {
    const auto newest = windows().MemOpenList.back();
    if (newest == "CNGUICreateNick") return;  // the player has to choose a nickname
    windows().isOpen("CPopup") ? CPopupManager::GetInst().ClosePopup() : closeNewest();
}

// In the offer to reconnect, the back key means "Cancel", which ends the game.
void CExitManager::closeInTown() {
    isPopupOpen(Purpose::reconnect) ? pressButton(&CPopupData::MemCancledelegate) : closeTopmost();
}

void CExitManager::OpenExitPopup() {
    CPopupManager::GetInst().OpenPopup({.purpose = Purpose::quit,
                                        .MemTitle = GetString(969),
                                        .MemBody = GetString(970),
                                        .MemOktext = GetString(971),
                                        .MemOkdelegate = [] { World::quit(); }});
}

void CExitManager::pause() { windows().OpenWindow("CGUIBattleStopWin"); }

// Does nothing while a response is pending: it may start a battle that was paid for, which fails during a scene change.
void CExitManager::leaveTown() {
    if (!CSceneLoadingManager::GetInst().IsLoadingOpen()) frames().ChangeSceneClass<CFrameLoad_Lobby>(Frame_Load);
}
