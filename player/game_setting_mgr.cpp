#include "player/game_setting_mgr.h"

#include "app/define.h"
#include "app/sound_manager.h"
#include "engine/device.h"
#include "engine/prefs.h"

using Common::eGameSettingType;
using enum Common::eGameSettingType;

namespace {
struct Option {
    std::string key;
    int first = 1;  // default value
};

// In the order of eGameSettingType
const Option options[] = {
    {"None"},     {"eBgSound"},    {"eEftSound"},    {"eDisplay"},      {"eFPS", 2},
    {"eShadow"},  {"eEffect"},     {"eCamera"},      {"eVibration", 2}, {"eEventPush"},
    {"eKeyPush"}, {"eWarKeyPush"}, {"ePantherPush"}, {"eFreeCardPush"}, {"eGrowthPush"},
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
    const auto& [key, first] = of(option);
    if (option == eShadow || option == eEffect || option == None) return;
    if (!Prefs::has(key)) Prefs::set(key, first);
    const int value = Prefs::get(key, 0);
    if (option == eFPS && value >= 1 && value <= 3)
        Device::frameRate(std::array{Define::FrameRateHigh, Define::FrameRateNormal, Define::FrameRateLow}[value - 1]);
    if (value != 1 && value != 2) return;
    if (option == eBgSound) FModManager::GetInst().BGMOption(value == 1);
    if (option == eEftSound) FModManager::GetInst().EffectOption(value == 1);
    News::settingCounts.tell(option, value == 1);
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
