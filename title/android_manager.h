#pragma once
#include "engine/singleton.h"
#include "protocol/types.h"

// The device's own services.
class CAndroidManager : public CSingleton<CAndroidManager> {
public:
    void Init();  // tells the login which device this is, and where

    // Which notices the player wants while the game is closed.
    bool MemKeyPushSetting = true, MemWarKeyPushSetting = true, MemPantherPushSetting = true;
    bool MemFreeCardPushSetting = true, MemGrowthDunPushSetting = true;

    // When they are due. The times are kept for the device, which shows no notices by itself.
    using DateTime = ServerNet::Protocol::Tcp::DateTime;
    DateTime MemKeyPushTime, MemWarKeyPushTime, MemPanterTime, MemPreeCardTime, MemGrowthDunTime[4];
    void SaveAlramID() const;
    void LoadAlramID();    // but those of the growth dungeons; what is past is forgotten
    void SetAlram();       // the player leaves
    void CancelAlram() {}  // and comes back: no notice is under way that could be taken back
};
