#include "ui/popup_manager.h"

#include "app/frame_manager.h"
#include "app/sound_manager.h"
#include "ui/window_manager.h"

template class CSingleton<CPopupManager>;

namespace {
using enum CPopupData::Purpose;
bool stays(const CPopupData& popup) { return popup.purpose != notice && popup.purpose != error; }
}

bool CPopupManager::OpenPopup(CPopupData popup) {
    if (current && popup.purpose == error) {
        waiting = std::move(popup);
        return true;
    }
    if (current && popup.purpose != end && (stays(*current) || (!seen && !stays(popup)))) return false;
    if (current && popup.purpose == quit && !waiting) waiting = std::move(current);  // the player may stay
    current = std::move(popup);
    asked = seen = false;
    Update();
    return true;
}

// Brings to the screen what is not there yet; between two scenes there is no window for it. One that came up on the
// loading screen loses its tree with that screen, and comes up again.
void CPopupManager::Update() {
    if (!current) current = std::exchange(waiting, {});
    const auto* window = windows().find("CPopup");
    if (seen && window && window->MemOpen && !window->MemWin) asked = seen = false;
    if (current && !asked && window) {
        asked = true;
        windows().OpenWindow("CPopup");
    }
}

const CPopupData* CPopupManager::show() {
    seen = true;
    return popup();
}

// One that was asked for while the last one still showed is yet to come. Where nothing else leads on, it comes up again
// until it was answered: a battle's result closes all windows.
void CPopupManager::closed() {
    if (!seen) return;
    if (current && current->purpose != end) current.reset();
    asked = seen = false;
}

// A notice that has been seen goes with its scene, and so does the question whether to quit: who goes on has answered.
// Anything else comes up again in the next one.
void CPopupManager::sceneLeft() {
    if (current && seen && (current->purpose == notice || current->purpose == quit)) closed();
    asked = seen = false;
}

void CPopupManager::ClosePopup() {
    if (seen) current.reset();  // it is answered
    windows().ClouseWindow("CPopup");
    const auto scene = frames().GetNowSceneID();
    if (scene != Common::eSceneID::Frame_Intro && scene != Common::eSceneID::Frame_Path)
        FModManager::GetInst().PlaySoundUI(6022);
}
