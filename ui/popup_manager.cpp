#include "ui/popup_manager.h"

#include "app/frame_manager.h"
#include "app/sound_manager.h"
#include "ui/window_manager.h"

template class CSingleton<CPopupManager>;

namespace {
using enum CPopupData::Purpose;
bool isPersistent(const CPopupData& popup) { return popup.purpose != notice && popup.purpose != error; }
}

bool CPopupManager::OpenPopup(CPopupData popup) {
    if (current && popup.purpose == error) {
        waiting = std::move(popup);
        return true;
    }
    if (current && popup.purpose != end && (isPersistent(*current) || (!seen && !isPersistent(popup)))) return false;
    if (current && popup.purpose == quit && !waiting) waiting = std::move(current);  // shown again if the player stays
    current = std::move(popup);
    openRequested = seen = false;
    Update();
    return true;
}

// Opens the window of a popup that isn't visible yet. There is no window between two scenes. A popup that opened on the
// loading screen loses its objects along with that screen, and is opened again.
void CPopupManager::Update() {
    if (!current) current = std::exchange(waiting, {});
    const auto* window = windows().find("CPopup");
    if (seen && window && window->MemOpen && !window->MemWin) openRequested = seen = false;
    if (current && !openRequested && window) {
        openRequested = true;
        windows().OpenWindow("CPopup");
    }
}

const CPopupData* CPopupManager::show() {
    seen = true;
    return popup();
}

// A popup that was requested while the previous one was still open hasn't been seen yet, and stays. An `end` popup
// opens again until it is answered, since a battle's result, for example, closes all windows.
void CPopupManager::closed() {
    if (!seen) return;
    if (current && current->purpose != end) current.reset();
    openRequested = seen = false;
}

// A notice that has been seen is closed along with its scene, and so is the question whether to quit. Any other popup
// opens again in the next scene.
void CPopupManager::sceneLeft() {
    if (current && seen && (current->purpose == notice || current->purpose == quit)) closed();
    openRequested = seen = false;
}

void CPopupManager::ClosePopup() {
    if (seen) current.reset();  // the player has answered
    windows().ClouseWindow("CPopup");
    const auto scene = frames().GetNowSceneID();
    if (scene != Common::eSceneID::Frame_Intro && scene != Common::eSceneID::Frame_Path)
        FModManager::GetInst().PlaySoundUI(6022);
}
