#pragma once
#include "engine/singleton.h"
#include "player/content_open_manager.h"
#include "player/player_data.h"

namespace Common {
enum class eContent;
}

struct CDestinyTowerData {
    std::int32_t floor = 0;
    std::int64_t pk = 0;
};

// The player's own state, as the server tells it: all at the login, then what changes.
class CPlayerManager : public CSingleton<CPlayerManager> {
public:
    CPlayerData MemPlayerData;
    bool unlocked(Common::eContent content) const;  // the player's level is high enough for it

    // `all`: the player has no more soldiers and items than this tells. Else a list that is empty changes nothing.
    void SetPlayerData(const C2G_USER_DATA_ACK& data, bool all);
    bool MemAskUserData = false;     // asked for, and not complete
    bool MemSetEndUserData = false;  // all of it is there
    void SetConnectData() {
        MemAskUserData = false;
        MemSetEndUserData = true;
    }

    // Currencies. The bar of the lobby and the town follows. Nothing here keeps them below their limits.
    static constexpr std::int32_t MaxKey = 99, MaxGold = 99'999'999, MaxCash = 9'999, MaxHonor = 300;
    void PlayerKey(std::int32_t value);
    void PlayerGold(std::int32_t value);
    void PlayerBuyCash(std::int32_t value);
    void PlayerFreeCash(std::int32_t value);
    void PlayerCash(std::int32_t earned, std::int32_t bought);
    void PlayerHonor(std::int32_t value);
    void PlayerGallon(std::int32_t value);
    void PlayerAurelLight(std::int32_t value);
    void PlayerArenaPoint(std::int32_t value);
    void PlayerWarfareTrophy(std::int32_t value);
    void DG_Ticket(std::int32_t value);

    void SetKeyData(const SKeyData& keys);
    void ShopFreeDataSet(const SShopTimeBuy& offers);
    std::int64_t MemNextKeyTime = 0;  // ticks

    // The destiny tower
    static int GetFloor(std::int64_t id) { return static_cast<std::int32_t>(id) % 100; }
    int GetLastDestinyTowerFloor() const;     // the highest that is cleared
    int GetCenterFloor(int lastfloor) const;  // that the list of floors shows first
    std::optional<CDestinyTowerData> GetDestinyTowerInfo(int floor) const;
    bool CheckTowerDungeonID(std::uint32_t id) const;
    void AddDestinyTower(const SDestinyTower& floor) { MemPlayerData.MemDestinyTowerList.push_back(floor); }
    void SetDestinyTowerAck(const C2G_DESTINYTOWER_CLEAR_ACK& ack);

    // Attendance
    void SetAttendanceData(const C2G_ATTENDANCE_CHECK_ACK& ack);
    bool MemSetAttendanceData = false;               // the server has told it
    std::int32_t Attendance = 0, AttendanceCnt = 0;  // today's number; days in a row
    bool CheckAttendance();                          // the player's first look today
    bool MemOpenAttendce = true;                     // the lobby may still show it in this run
    bool MemAttendceEffect = false;                  // its window plays the stamp

    // Rewards for players who come back, and for newcomers. -1: none
    std::int32_t ReturnUserRewardNum = -1, NewUserRewardNum = -1;
    DateTime ReturnUserRewardTime, NewUserRewardTime;  // when the last was taken
    bool CheckReturnUserNew();                         // today's is there to take
    bool CheckNewUserNew();
    bool CheckNewReturnUserTime(DateTime taken);
    void ReturnNewStateReset();

    // What the lobby and its windows remember
    std::int32_t BackUpLevel = 0;  // the level at the login
    std::int32_t MemVP = 0;        // points of the outside item market
    bool UIHideState = false;      // the lobby's buttons are hidden
};
inline CPlayerData& player() { return CPlayerManager::GetInst().MemPlayerData; }
inline bool affordable(std::int32_t gold) { return gold <= player().Gold; }
extern template class CSingleton<CPlayerManager>;
