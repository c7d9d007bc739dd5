#include "title/game_setting_mgr.h"

#include "app/define.h"
#include "app/sound_manager.h"
#include "battle/engine/battle_manager.h"
#include "engine/device.h"
#include "engine/prefs.h"
#include "features/social/chat_manager.h"
#include "title/android_manager.h"

using Common::eGameSettingType;
using enum Common::eGameSettingType;

namespace {
struct Option {
    std::string key;
    int first = 1;  // until the player chooses
    std::function<void(bool on)> apply = {};
};

template <auto Flag>
void push(bool on) {
    CAndroidManager::GetInst().*Flag = on;
}

// In the order of their numbers
const Option options[] = {
    {"None"},
    {"eBgSound", 1, [](bool on) { FModManager::GetInst().BGMOption(on); }},
    {"eEftSound", 1, [](bool on) { FModManager::GetInst().EffectOption(on); }},
    {"eDisplay", 1, [](bool on) { chat().MemDisplaySetting = on; }},
    {"eFPS", 2},
    {"eShadow"},
    {"eEffect"},
    {"eCamera"},
    {"eVibration", 2, [](bool on) { battle().MemVibration = on; }},
    {"eEventPush"},
    {"eKeyPush", 1, push<&CAndroidManager::MemKeyPushSetting>},
    {"eWarKeyPush", 1, push<&CAndroidManager::MemWarKeyPushSetting>},
    {"ePantherPush", 1, push<&CAndroidManager::MemPantherPushSetting>},
    {"eFreeCardPush", 1, push<&CAndroidManager::MemFreeCardPushSetting>},
    {"eGrowthPush", 1, push<&CAndroidManager::MemGrowthDunPushSetting>},
};
const Option& of(eGameSettingType option) { return options[static_cast<int>(option)]; }
}

bool CGameSettingMgr::GameSettingValueCheck(eGameSettingType option) { return Prefs::has(of(option).key); }

void CGameSettingMgr::GameOptionValueSave(eGameSettingType option, int number) { Prefs::set(of(option).key, number); }

int CGameSettingMgr::GetGameSettingValue(eGameSettingType option) {
    const int value = Prefs::get(of(option).key, 1);
    return value == 2 || value == 3 ? value : 1;
}

void CGameSettingMgr::GameOptionSetting(eGameSettingType option) {
    const auto& [key, first, apply] = of(option);
    if (option == eShadow || option == eEffect || option == None) return;
    if (!Prefs::has(key)) Prefs::set(key, first);
    const int value = Prefs::get(key, 0);
    if (option == eFPS && value >= 1 && value <= 3)
        Device::frameRate(std::array{Define::FrameRateHigh, Define::FrameRateNormal, Define::FrameRateLow}[value - 1]);
    if (apply && (value == 1 || value == 2)) apply(value == 1);
}

void CGameSettingMgr::GameGraohicSetting() {
    if (GameSettingValueCheck(eEffect)) return;
    const bool strong = Device::memory() > Define::MIN_MEMORY;
    GameOptionValueSave(eEffect, strong ? 1 : 2);
    GameOptionValueSave(eShadow, strong ? 1 : 3);
    GameOptionValueSave(eCamera, strong ? 1 : 2);
}

void CGameSettingMgr::StartGameSetting() {
    GameGraohicSetting();
    for (int option = 1; option < std::ssize(options); ++option)
        GameOptionSetting(static_cast<eGameSettingType>(option));
}
