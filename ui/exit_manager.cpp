#include "ui/exit_manager.h"

#include "app/frame_load.h"
#include "data/string_manager.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "features/lobby/event_stack.h"
#include "features/quest/quest_manager.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "tutorial/tutorial_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;
using Purpose = CPopupData::Purpose;

namespace {
template <class... Lessons>
bool anyRuns() {
    return (Lessons::GetInst().runs() || ...);
}

bool shows(Purpose purpose) {
    const auto* popup = CPopupManager::GetInst().popup();
    return popup && popup->purpose == purpose;
}
}

bool CExitManager::CheckTutorial() const {
    return !anyRuns<CWarfareTutorialManager, CShopTutorialManager, CDungeonTutorialManager,
                    CSoldierEnchantTutorialManager, CItemTutorialManager, CSkillBookTutorialManager,
                    CSkillBookCombineTutorialManager, CItemUpTutorialManager, CSoldierUpTutorialManager,
                    CItemEvolutionTutorialManager, CSiegeUpTutorialManager, CQuickDungeonTutorialManager>() &&
           battleLesson().TutorialState == Common::BattleTutorial::eEND_TUTORIAL &&
           CTutorialMngr::GetInst().MemIndex == 0 && !CTutorialManager::GetInst().TutorialState;
}

void CExitManager::UpDate() {
    // What the key does while something is open, and while nothing is. In other scenes it does nothing.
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

    if (!Keys::pressed(Keys::Key::back)) return;
    CPlayerManager::GetInst().SkillBookEquipEffectStart = false;
    if (shows(Purpose::logout)) return server().Logout();
    if (shows(Purpose::end) || !CheckTutorial() || MemNotClose || MemSmallLoading) return;
    if (shows(Purpose::quit)) return CPopupManager::GetInst().ClosePopup();

    const auto scene = frames().GetNowSceneID();
    const auto here = back.find(scene);
    if (here == back.end()) return;
    if (quests().m_QuestRewardPopupOpen && (scene == Frame_Intro || scene == Frame_Lobby || scene == Frame_Town_0))
        quests().PopupCancle();
    (this->*(windows().MemOpenList.empty() ? here->second.bare : here->second.open))();
}

void CExitManager::closeNewest() { windows().CloseWindow(); }

// The message, if one shows; else the newest window.
void CExitManager::closeTopmost() {
    const auto newest = windows().MemOpenList.back();
    if (newest == "CGUIHellDungeonOpenEftWin") {
        CTutorialManager::GetInst().StartTutorial(Common::eTutorialNavi::Tutorial_End);
        INGUIEventStack::GetInst().ProgressEndEventStack(Common::eEventStack::HellDungeon);
    }
    if (newest == "CNGUICreateNick") return;  // there is no game without a name
    windows().isOpen("CPopup") ? CPopupManager::GetInst().ClosePopup() : closeNewest();
}

// Who turns down the offer to connect again leaves the game.
void CExitManager::closeInTown() {
    shows(Purpose::reconnect) ? server().ReconnectCancelButtonDelegate() : closeTopmost();
}

void CExitManager::OpenExitPopup() {
    CPopupManager::GetInst().OpenPopup({.purpose = Purpose::quit,
                                        .MemTitle = GetString(969),
                                        .MemBody = GetString(970),
                                        .MemOktext = GetString(971),
                                        .MemOkdelegate = [] { World::quit(); }});
}

void CExitManager::pause() { windows().OpenWindow("CGUIBattleStopWin"); }

void CExitManager::leaveTown() {
    if (!std::exchange(TownChack, true)) frames().ChangeSceneClass<CFrameLoad_Lobby>(Frame_Load);
}
