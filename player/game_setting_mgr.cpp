#include "player/game_setting_mgr.h"

#include "app/define.h"
#include "app/sound_manager.h"
#include "engine/device.h"
#include "engine/prefs.h"

using Common::eGameSettingType;
using enum Common::eGameSettingType;

namespace {
struct Setting {
    std::string key;
    int defaultValue = 1;
};

// In the order of eGameSettingType
const Setting settings[] = {
    {"None"},     {"eBgSound"},    {"eEftSound"},    {"eDisplay"},      {"eFPS", 2},
    {"eShadow"},  {"eEffect"},     {"eCamera"},      {"eVibration", 2}, {"eEventPush"},
    {"eKeyPush"}, {"eWarKeyPush"}, {"ePantherPush"}, {"eFreeCardPush"}, {"eGrowthPush"},
};
const Setting& settingOf(eGameSettingType option) { return settings[static_cast<int>(option)]; }
}

bool CGameSettingMgr::GameSettingValueCheck(eGameSettingType option) { return Prefs::has(settingOf(option).key); }

void CGameSettingMgr::GameOptionValueSave(eGameSettingType option, int number) {
    Prefs::set(settingOf(option).key, number);
}

int CGameSettingMgr::GetGameSettingValue(eGameSettingType option) {
    const int value = Prefs::get(settingOf(option).key, 1);
    return value == 2 || value == 3 ? value : 1;
}

void CGameSettingMgr::GameOptionSetting(eGameSettingType option) {
    const auto& [key, defaultValue] = settingOf(option);
    if (option == eShadow || option == eEffect || option == None) return;
    if (!Prefs::has(key)) Prefs::set(key, defaultValue);
    const int value = Prefs::get(key, 0);
    if (option == eFPS && value >= 1 && value <= 3)
        Device::frameRate(std::array{Define::FrameRateHigh, Define::FrameRateNormal, Define::FrameRateLow}[value - 1]);
    if (value != 1 && value != 2) return;
    if (option == eBgSound) FModManager::GetInst().BGMOption(value == 1);
    if (option == eEftSound) FModManager::GetInst().EffectOption(value == 1);
    News::settingChanged.announce(option, value == 1);
}

void CGameSettingMgr::GameGraohicSetting() {
    if (GameSettingValueCheck(eEffect)) return;
    const bool enoughMemory = Device::memory() > Define::MIN_MEMORY;
    GameOptionValueSave(eEffect, enoughMemory ? 1 : 2);
    GameOptionValueSave(eShadow, enoughMemory ? 1 : 3);
    GameOptionValueSave(eCamera, enoughMemory ? 1 : 2);
}

void CGameSettingMgr::StartGameSetting() {
    GameGraohicSetting();
    for (int option = 1; option < std::ssize(settings); ++option)
        GameOptionSetting(static_cast<eGameSettingType>(option));
}
