#include "features/item/inventory_mngr.h"

#include <sstream>

#include "app/text_file.h"
#include "engine/prefs.h"
#include "player/player_manager.h"

void CInventoryMngr::LoadSoldierLock() {
    std::istringstream keys(
        Prefs::get(std::to_string(CPlayerManager::GetInst().MemPlayerData.userpk) + "_SoldierLock", ""));
    for (std::string key; std::getline(keys, key, ',');)
        if (const auto pk = TextFile::number<std::int64_t>(key)) MemLockList.insert(*pk);
}
