#include "features/shop/summon/summon_result.h"

#include "app/frame_manager.h"
#include "app/sound_manager.h"
#include "engine/tween.h"
#include "features/lobby/lobby_manager.h"
#include "features/shop/summon/media_player_mngr.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

void SummonResult::playMovie(const std::string& name) {
    MemWin->show(false);
    flash_->touchable(true);  // catches a second tap that was meant to skip the movie
    FModManager::GetInst().PlaySoundBgm("BGM_clear1", 0.7f);
    CMediaPlayerMngr::GetInst().Load(name);
}

void SummonResult::Appear(bool on) {
    if (!on) MemWin->show(false);
}

void SummonResult::Update() {
    auto& movies = CMediaPlayerMngr::GetInst();
    if (movies.IsPlay()) return;
    if (!MemWin->shown()) {
        MemWin->show();
        movies.UnLoad();
        flash_->alpha(1);  // continues the flash in which the movie ends
        tween(*flash_).fade(0, 0.35f).after(0.07f).then([this] { flash_->touchable(false); });
    }
    updateVisible();
}

// Also called after the back key, when the movie may still be playing.
void SummonResult::Close() {
    CMediaPlayerMngr::GetInst().Stop();
    if (windows().isOpen("CUISummonChar11UI")) return;  // one of the eleven soldiers was shown on top of the cards
    const bool inTown = frames().GetNowSceneID() == Common::eSceneID::Frame_Town_0;
    FModManager::GetInst().PlaySoundBgm(inTown ? "F_Town" : "F_Lobby", 0.7f);
}

void SummonResult::closeWindow() { windows().ClouseWindow(MemClassName); }

void SummonResult::addToInventory(const SSoldierData& soldier) {
    roster().ChangeSoldier(soldier.soldier_pk, CSoldierDataManager::ServerSoldierDataPasing(soldier));
    noteNewSoldiers();
}

void SummonResult::addToInventory(const SItemData& item) { ownItems().AddNewItem(item, true); }

void SummonResult::noteNewSoldiers() {
    if (frames().GetNowSceneID() == Common::eSceneID::Frame_Lobby) CLobbyManager::GetInst().InvenNewIconOn();
}
