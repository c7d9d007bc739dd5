#pragma once
#include <map>

#include "engine/ordered_map.h"
#include "protocol/records.h"

namespace Common {
// A stage that the player has cleared.
struct SClearDungoen {
    std::int64_t User_PK = 0, Dungeon_pk = 0;
    std::int32_t MapID = 0;
    std::int8_t Star = 0;
    std::int32_t Clearcount = 0;  // of a hell stage: today's tries
    std::int16_t ClearTimetick = 0;
    DateTime Cleartime;
};
}

// Who the player is and what they have, but for soldiers and items. To change a currency, ask CPlayerManager.
struct CPlayerData {
    std::int64_t accountpk = 0, userpk = 0;
    std::string Nick;  // files and preferences of this player are named after it
    std::string QarvoID;
    bool GoogleEmail = false, FaceBookEmail = false;  // the account is linked to it

    std::int32_t Level = 0;
    std::int32_t Exp = 0;  // of all levels together
    std::int32_t VipLevel = 0;
    std::int64_t VipExp = 0;
    std::int64_t Tutorial = 0;  // a bit for each lesson that is over

    std::int32_t KeyValue = 0;
    DateTime KeyMaxTime;  // when the keys are full again
    std::int64_t KeyPKNum = 0;
    std::int32_t SiegeKeyValue = 0;
    DateTime SiegeKeyMaxTime;

    std::int32_t Gold = 0;
    std::int32_t BuyCash = 0, FreeCash = 0;
    std::int64_t Cash() const { return std::int64_t(BuyCash) + FreeCash; }
    std::int32_t Honor = 0, Gallon = 0, AurelLight = 0;
    std::int32_t ArenaPoint = 0, WarfareTrophy = 0;
    std::int32_t DG_Ticket = 0;  // for the weekly dungeons
    std::int32_t Mileage = 0;    // of summons

    // What was bought, and what is on offer
    std::int32_t CashSavePoint = 0;  // for all purchases together
    std::int64_t CaratReward = 0;
    std::int32_t NowPremiumCode = 0;  // the premium package bought last
    std::int32_t ExpPackageMaxCnt = 0;
    DateTime MonthPaymentDay, NewPackageTime;           // the ends of the monthly pass and of the newcomer's offer
    std::map<std::uint32_t, DateTime> MemShopFreeTime;  // when an offer is free again

    // Invitations
    std::string UniqueCode, ReferCode;  // the player's own code; the one that brought them here
    std::int32_t InviteCount = 0, InviteRewardSt = 0;

    DateTime LastAccessTime, LastLogoutTime;
    DateTime MemOneDayInitTime;       // the next daily reset
    std::int64_t ReturnNewState = 0;  // rewards for coming: 1 coming back, 2 as a newcomer, 0 none
    DateTime ReturnNewEndTime;

    OrderedMap<std::int32_t, Common::SClearDungoen> MemClearDungoenData;  // by the server's map number
    std::vector<SDestinyTower> MemDestinyTowerList;                       // cleared floors
    SVevuveTower TowerInfo;
    std::int8_t VevuveTower_AtkCount = 0;  // tries today
};
