#pragma once
#include <cstdint>
#include <string>

#include "app/news.h"

namespace Common {
enum class eGameSettingType {
    None,
    eBgSound,
    eEftSound,
    eDisplay,  // whether the chat shows notices
    eFPS,
    eShadow,
    eEffect,
    eCamera,
    eVibration,
    eEventPush,
    eKeyPush,
    eWarKeyPush,
    ePantherPush,
    eFreeCardPush,
    eGrowthPush
};
}

// A row of the settings window.
struct CGameSettingData {
    std::string Name;
    std::uint8_t BtbType = 0;  // 1 for two choices, 2 for three
    Common::eGameSettingType SettingType{};
};

namespace News {
inline constinit Topic<Common::eGameSettingType, bool> settingChanged;  // a setting was switched on or off
}

// The player's settings. The preferences store them as 1 (on, or the highest), 2 (off, or lower) or 3 (the lowest).
namespace CGameSettingMgr {
using Common::eGameSettingType;
inline int MemFloating = 0;  // from the version file of the content server; unused

bool GameSettingValueCheck(eGameSettingType option);  // whether a value is stored
void GameOptionValueSave(eGameSettingType option, int number);
int GetGameSettingValue(eGameSettingType option);
void GameOptionSetting(eGameSettingType option);  // applies it; battles read shadows, effects and camera themselves
void GameGraohicSetting();  // at the first start, chooses shadows, effects and camera by the device's memory
void StartGameSetting();    // applies all settings
}
