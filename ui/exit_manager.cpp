#include "ui/exit_manager.h"

#include "app/frame_manager.h"
#include "data/string_manager.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "features/quest/quest_manager.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "tutorial/tutorial_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;

bool CExitManager::CheckTutorial() const {
    return CBattleTutorialManager::GetInst().TutorialState == Common::BattleTutorial::eEND_TUTORIAL &&
           !CTutorialManager::GetInst().TutorialState;
}

void CExitManager::UpDate() {
    // Whether it closes what is open, and where it leads when nothing is. In other scenes it does nothing.
    struct Back {
        bool closes;
        void (CExitManager::*otherwise)();
    };
    static const std::map<Common::eSceneID, Back> back{
        {Frame_Intro, {true, &CExitManager::OpenExitPopup}},  {Frame_Path, {false, &CExitManager::OpenExitPopup}},
        {Frame_Title, {false, &CExitManager::OpenExitPopup}}, {Frame_Lobby, {true, &CExitManager::OpenExitPopup}},
        {Frame_Town_0, {true, &CExitManager::leaveTown}},     {Frame_Battle, {true, &CExitManager::pause}},
        {Frame_Warfare, {true, &CExitManager::pause}},        {Frame_Arena, {true, &CExitManager::pause}},
        {Frame_Raid, {true, &CExitManager::pause}},
    };
    if (!Keys::pressed(Keys::Key::back)) return;
    CPlayerManager::GetInst().SkillBookEquipEffectStart = false;
    const auto* popup = CPopupManager::GetInst().popup();
    if (popup && popup->purpose == CPopupData::Purpose::logout) return ServerManager::GetInst().Logout();
    if (popup && popup->purpose == CPopupData::Purpose::end) return;
    if (!CheckTutorial() || MemNotClose || MemSmallLoading) return;
    if (popup && popup->purpose == CPopupData::Purpose::quit) return CPopupManager::GetInst().ClosePopup();
    const auto here = back.find(CFrameManager::GetInst().GetNowSceneID());
    if (here == back.end() || (here->second.closes && closeNewest())) return;
    (this->*here->second.otherwise)();
}

// False when nothing is open.
bool CExitManager::closeNewest() {
    auto& quests = QuestManager::GetInst();
    if (quests.m_QuestRewardPopupOpen) quests.PopupCancle();
    auto& windows = INGUIWinMgr::GetInst();
    if (windows.MemOpenList.empty()) return false;
    const auto newest = windows.MemOpenList.back();
    if (newest == "CNGUICreateNick") return true;  // there is no game without a name
    const auto* popup = CPopupManager::GetInst().popup();
    if (!popup || !windows.isOpen("CPopup"))
        windows.CloseWindow();
    else if (popup->purpose == CPopupData::Purpose::reconnect &&
             CFrameManager::GetInst().GetNowSceneID() == Frame_Town_0)
        World::quit();
    else
        CPopupManager::GetInst().ClosePopup();
    return true;
}

void CExitManager::OpenExitPopup() {
    CPopupManager::GetInst().OpenPopup({.purpose = CPopupData::Purpose::quit,
                                        .MemTitle = GetString(969),
                                        .MemBody = GetString(970),
                                        .MemOktext = GetString(971),
                                        .MemOkdelegate = [] { World::quit(); }});
}

void CExitManager::pause() { INGUIWinMgr::GetInst().OpenWindow("CGUIBattleStopWin"); }

void CExitManager::leaveTown() {
    if (std::exchange(TownChack, true)) return;
    CFrameManager::GetInst().ChangeSceneID(Frame_Lobby);
}
