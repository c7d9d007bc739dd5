#pragma once
#include <cstdint>
#include <string>

#include "app/news.h"

namespace Common {
enum class eGameSettingType {
    None,
    eBgSound,
    eEftSound,
    eDisplay,  // notices of the chat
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
    std::uint8_t BtbType = 0;  // 1: two choices, 2: three
    Common::eGameSettingType SettingType{};
};

namespace News {
inline constinit Topic<Common::eGameSettingType, bool> settingCounts;  // from now on it is on, or off
}

// The player's options. The preferences keep them, as 1 (on, or the most), 2 (off) or 3.
namespace CGameSettingMgr {
using Common::eGameSettingType;
inline int MemFloating = 0;  // as the content server's version file says

bool GameSettingValueCheck(eGameSettingType option);  // it has been chosen
void GameOptionValueSave(eGameSettingType option, int number);
int GetGameSettingValue(eGameSettingType option);
void GameOptionSetting(eGameSettingType option);  // from now on it counts; shadows, effects and camera with a new scene
void GameGraohicSetting();                        // chooses these three by the device's memory
void StartGameSetting();                          // all of them
}
