#pragma once
#include "engine/singleton.h"
#include "protocol/types.h"

// The device's model and country, and the notifications that it should show while the game is closed.
class CAndroidManager : public CSingleton<CAndroidManager> {
public:
    void Init();  // stores the device's country and model for the login

    // Which notifications the player wants while the game is closed.
    bool MemKeyPushSetting = true, MemWarKeyPushSetting = true, MemPantherPushSetting = true;
    bool MemFreeCardPushSetting = true, MemGrowthDunPushSetting = true;

    // When these notifications are due. The times are only stored: no notification is ever shown.
    using DateTime = ServerNet::Protocol::Tcp::DateTime;
    DateTime MemKeyPushTime, MemWarKeyPushTime, MemPanterTime, MemPreeCardTime, MemGrowthDunTime[4];
    void SaveAlramID() const;
    void SetAlram();       // called when the player leaves the game
    void CancelAlram() {}  // called when the player returns; nothing was scheduled, so there is nothing to cancel

    // Not called by the game:
    void LoadAlramID();  // except MemGrowthDunTime; times in the past are cleared
};
