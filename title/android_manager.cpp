#include "title/android_manager.h"

#include "app/sdk_info_manager.h"
#include "engine/device.h"
#include "engine/prefs.h"
#include "net/server_manager.h"
#include "player/player_manager.h"

void CAndroidManager::Init() {
    ServerManager::GetInst().MemCountry = Device::country();
    CSDKInfoManager::GetInst().MemModelName = Device::model();
}

void CAndroidManager::SetAlram() {
    if (CPlayerManager::GetInst().MemPlayerData.Nick.empty()) return;
    const auto keep = [](const std::string& key, DateTime due) { Prefs::set(key, std::to_string(due.ticks)); };
    keep("keyalram", MemKeyPushTime);
    keep("warkeyalram", MemWarKeyPushTime);
    keep("panteralram", MemPanterTime);
    keep("preealram", MemPreeCardTime);
    for (int i = 0; i < 4; ++i) keep("GrowthDunam" + std::to_string(i + 1), MemGrowthDunTime[i]);
}
