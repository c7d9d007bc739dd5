#include "title/android_manager.h"

#include "engine/device.h"
#include "net/server_manager.h"
#include "title/sdk_info_manager.h"

void CAndroidManager::Init() {
    ServerManager::GetInst().MemCountry = Device::country();
    CSDKInfoManager::GetInst().MemModelName = Device::model();
}
