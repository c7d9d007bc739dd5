#pragma once
#include "player/soldier_data_base.h"
#include "protocol/records.h"

// Makes up the player of the first lessons, who has what they have brought so far. It takes the place of the real one,
// whom the end of the lessons brings back.
class CTutorialPlayerData {
public:
    CTutorialPlayerData() { TutorialUserDataSetting(); }
    const C2G_USER_DATA_ACK& GetTutorialPlayerData() const { return MemTutorial_UserData; }

private:
    void TutorialUserDataSetting();
    static SoldierPtr SoldierSetting(std::uint32_t code, std::int64_t pk);
    void keys(int count);
    void won(int stage);

    C2G_USER_DATA_ACK MemTutorial_UserData;
};
