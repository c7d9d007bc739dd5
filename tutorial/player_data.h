#pragma once
#include "player/soldier_data_base.h"
#include "protocol/records.h"

// Not used by the game: creates player data for the first lessons, that of a made-up player who has what the completed
// lessons have given. It replaces the real player's data until these lessons end.
class CTutorialPlayerData {
public:
    CTutorialPlayerData() { TutorialUserDataSetting(); }
    const C2G_USER_DATA_ACK& GetTutorialPlayerData() const { return MemTutorial_UserData; }

private:
    void TutorialUserDataSetting();
    static SoldierPtr SoldierSetting(std::uint32_t code, std::int64_t pk);
    void setKeyCount(int count);
    void addClearedStage(int stage);

    C2G_USER_DATA_ACK MemTutorial_UserData;
};
