#pragma once
#include "engine/singleton.h"
#include "player/content_open_manager.h"
#include "player/player_data.h"

namespace Common {
enum class eContent;
}

struct CDestinyTowerData;

// The player's own data, as received from the server: everything at login, then the changes.
class CPlayerManager : public CSingleton<CPlayerManager> {
public:
    CPlayerData MemPlayerData;
    bool unlocked(Common::eContent content) const;  // whether the player's level is high enough

    // If `all` is set, the data contains all soldiers and items of the player. Otherwise, empty lists leave them
    // unchanged.
    void SetPlayerData(const C2G_USER_DATA_ACK& data, bool all);
    bool MemAskUserData = false;     // the data was requested; still true once it has arrived
    bool MemSetEndUserData = false;  // the data has arrived completely
    void SetConnectData() {          // for a new connection: no response to an earlier request will come
        MemAskUserData = false;
        MemSetEndUserData = true;
    }

    // Currencies. The bar in lobby and town is updated. The limits are not used.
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
    std::int64_t MemNextKeyTime = 0;  // never read

    // The destiny tower
    static int GetFloor(std::int64_t id) { return static_cast<std::int32_t>(id) % 100; }
    int GetLastDestinyTowerFloor() const;     // the highest floor cleared
    int GetCenterFloor(int lastfloor) const;  // the floor in the middle of the list when it opens
    bool CheckTowerDungeonID(std::uint32_t id) const;
    void AddDestinyTower(const SDestinyTower& floor) { MemPlayerData.MemDestinyTowerList.push_back(floor); }
    void SetDestinyTowerAck(const C2G_DESTINYTOWER_CLEAR_ACK& ack);

    // Attendance
    void SetAttendanceData(const C2G_ATTENDANCE_CHECK_ACK& ack);
    bool MemSetAttendanceData = false;               // whether the server has sent it
    std::int32_t Attendance = 0, AttendanceCnt = 0;  // number of today's check-in; days in a row
    bool CheckAttendance();                          // true for the first call on each day; called by its window
    bool sawAttendance() const;                      // whether CheckAttendance() was called today
    bool MemOpenAttendce = true;                     // whether the lobby may still show it in this session
    bool MemAttendceEffect = false;                  // whether its window plays the stamp animation

    // Attendance rewards claimed by a returning and by a new player; -1 if they get none
    std::int32_t ReturnUserRewardNum = -1, NewUserRewardNum = -1;
    DateTime ReturnUserRewardTime, NewUserRewardTime;  // when the last reward was claimed
    bool CheckReturnUserNew();                         // whether a returning player can claim today's reward
    bool CheckNewUserNew();                            // whether a new player can claim today's reward
    bool CheckNewReturnUserTime(DateTime taken);       // the same for either, if the last reward was claimed at `taken`
    void ReturnNewStateReset();  // called at each login and logout, and when the period for these rewards is over

    // State of the lobby and its windows
    std::int32_t BackUpLevel = 0;  // the level when the player's data was last loaded
    std::int32_t MemVP = 0;        // points of the outside item market
    bool UIHideState = false;      // whether the lobby's buttons are hidden

    // Not called by the game:
    std::optional<CDestinyTowerData> GetDestinyTowerInfo(int floor) const;
};
inline CPlayerData& player() { return CPlayerManager::GetInst().MemPlayerData; }
inline bool affordable(std::int32_t gold) { return gold <= player().Gold; }
extern template class CSingleton<CPlayerManager>;

// Not used by the game: a floor of the destiny tower that the player has cleared.
struct CDestinyTowerData {
    std::int32_t floor = 0;
    std::int64_t pk = 0;
};
