#include "title/android_manager.h"

#include "app/sdk_info_manager.h"
#include "app/time_manager.h"
#include "engine/device.h"
#include "engine/number.h"
#include "engine/prefs.h"
#include "engine/world.h"
#include "net/server_manager.h"
#include "player/game_setting_mgr.h"
#include "player/player_manager.h"

namespace {
// Receives the country and the mobile network code that the device reports.
class CAndroid : public Component {
    void awake() override {
        answers("UserCountry", &CAndroid::UserCountry);
        answers("ReadMNC", &CAndroid::ReadMNC);
    }
    void UserCountry(const std::string& country) { server().MemCountry = country; }
    void ReadMNC(const std::string& network) { server().MemUUID = network; }  // despite its name, not a UUID
};
const ComponentClass<CAndroid> known{"CAndroid"};

void applyPushSetting(Common::eGameSettingType setting, bool on) {
    auto& device = CAndroidManager::GetInst();
    switch (setting) {
        using enum Common::eGameSettingType;
        case eKeyPush: device.MemKeyPushSetting = on; break;
        case eWarKeyPush: device.MemWarKeyPushSetting = on; break;
        case ePantherPush: device.MemPantherPushSetting = on; break;
        case eFreeCardPush: device.MemFreeCardPushSetting = on; break;
        case eGrowthPush: device.MemGrowthDunPushSetting = on; break;
        default: break;
    }
}
const Listener settingChanged{News::settingChanged, applyPushSetting};

constexpr std::pair<const char*, CAndroidManager::DateTime CAndroidManager::*> alarms[] = {
    {"keyalram", &CAndroidManager::MemKeyPushTime},
    {"warkeyalram", &CAndroidManager::MemWarKeyPushTime},
    {"panteralram", &CAndroidManager::MemPanterTime},
    {"preealram", &CAndroidManager::MemPreeCardTime}};
}

void CAndroidManager::Init() {
    if (auto* bridge = World::find("AndroidManager")) bridge->call("UserCountry", Device::country());
    CSDKInfoManager::GetInst().MemModelName = Device::model();
}

void CAndroidManager::SaveAlramID() const {
    const auto save = [](const std::string& key, DateTime due) { Prefs::set(key, std::to_string(due.ticks)); };
    for (auto [key, due] : alarms) save(key, this->*due);
    for (int i = 0; i < 4; ++i) save("GrowthDunam" + std::to_string(i + 1), MemGrowthDunTime[i]);
}

void CAndroidManager::SetAlram() {
    if (!player().Nick.empty()) SaveAlramID();
}

// Not called by the game

void CAndroidManager::LoadAlramID() {
    const auto now = serverNow().ticks;
    for (auto [key, due] : alarms)
        if (const auto ticks = parseNumber<std::int64_t>(Prefs::get(key, "")))
            this->*due = *ticks < now ? DateTime() : DateTime(*ticks);
}
