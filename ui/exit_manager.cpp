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

bool shows(Purpose purpose) {
    const auto* popup = CPopupManager::GetInst().popup();
    return popup && popup->purpose == purpose;
}

// Calls the handler of a popup's button in response to the back key.
void press(OnClick CPopupData::*button) {
    if (const auto click = CPopupManager::GetInst().popup()->*button) click(World::root());
}
}

bool CExitManager::CheckTutorial() const {
    bool runs = false;
    News::doesTutorialRun.tell(runs);
    return !runs;
}

void CExitManager::UpDate() {
    // The actions of the back key while a window is open, and while none is. In scenes that aren't listed, it does
    // nothing.
    struct Back {
        void (CExitManager::*open)(), (CExitManager::*bare)();
    };
    static constexpr Back asks{&CExitManager::OpenExitPopup, &CExitManager::OpenExitPopup};
    static constexpr Back lobby{&CExitManager::closeTopmost, &CExitManager::OpenExitPopup};
    static constexpr Back town{&CExitManager::closeInTown, &CExitManager::leaveTown};
    static constexpr Back battle{&CExitManager::closeNewest, &CExitManager::pause};
    static const std::map<Common::eSceneID, Back> back{
        {Frame_Intro, lobby},    {Frame_Path, asks},    {Frame_Title, asks},
        {Frame_Lobby, lobby},    {Frame_Town_0, town},  {Frame_Battle, battle},
        {Frame_Warfare, battle}, {Frame_Arena, battle}, {Frame_Raid, battle},
    };

    if (!Keys::pressed(Keys::Key::back) || frames().ChangingScene()) return;
    if (shows(Purpose::logout)) return press(&CPopupData::MemOkdelegate);
    if (shows(Purpose::end) || !CheckTutorial() || MemNotClose || MemSmallLoading) return;
    if (shows(Purpose::quit)) return CPopupManager::GetInst().ClosePopup();

    const auto scene = frames().GetNowSceneID();
    const auto here = back.find(scene);
    if (here == back.end()) return;
    if (scene == Frame_Intro || scene == Frame_Lobby || scene == Frame_Town_0) News::backKeyPressed.tell();
    (this->*(windows().MemOpenList.empty() ? here->second.bare : here->second.open))();
}

void CExitManager::closeNewest() { windows().CloseWindow(); }

// Closes the popup if there is one, otherwise the newest window.
void CExitManager::closeTopmost() {
    const auto newest = windows().MemOpenList.back();
    if (newest == "CNGUICreateNick") return;  // the player has to choose a nickname
    windows().isOpen("CPopup") ? CPopupManager::GetInst().ClosePopup() : closeNewest();
}

// In the offer to reconnect, the back key means "Cancel", which ends the game.
void CExitManager::closeInTown() { shows(Purpose::reconnect) ? press(&CPopupData::MemCancledelegate) : closeTopmost(); }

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
