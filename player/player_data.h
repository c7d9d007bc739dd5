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
    std::int32_t Clearcount = 0;  // number of wins; for a hell stage, only today's
    std::int16_t ClearTimetick = 0;
    DateTime Cleartime;
};
}

// The player's identity, progress and currencies. Soldiers and items are stored elsewhere. Change currencies through
// CPlayerManager, which also updates the screen.
struct CPlayerData {
    std::int64_t accountpk = 0, userpk = 0;
    std::string Nick;  // used in the names of this player's files and preferences
    std::string QarvoID;
    bool GoogleEmail = false, FaceBookEmail = false;  // whether the account is linked to an email address there

    std::int32_t Level = 0;
    std::int32_t Exp = 0;  // total over all levels
    std::int32_t VipLevel = 0;
    std::int64_t VipExp = 0;
    std::int64_t Tutorial = 0;  // one bit for each finished lesson

    std::int32_t KeyValue = 0;
    DateTime KeyMaxTime;  // when the keys are full again
    std::int64_t KeyPKNum = 0;
    std::int32_t SiegeKeyValue = 0;
    DateTime SiegeKeyMaxTime;

    std::int32_t Gold = 0;
    std::int32_t BuyCash = 0, FreeCash = 0;  // crystals bought for real money, and those received for free
    std::int64_t Cash() const { return std::int64_t(BuyCash) + FreeCash; }
    std::int32_t Honor = 0, Gallon = 0, AurelLight = 0;
    std::int32_t ArenaPoint = 0, WarfareTrophy = 0;
    std::int32_t DG_Ticket = 0;  // for the weekly dungeons
    std::int32_t Mileage = 0;    // summon mileage

    // Purchases and offers
    std::int32_t CashSavePoint = 0;   // crystals bought so far
    std::int64_t CaratReward = 0;     // claimed rewards for crystals bought; one bit each
    std::int32_t NowPremiumCode = 0;  // last package bought of the series Shop::firstGlobalPack to lastGlobalPack
    std::int32_t ExpPackageMaxCnt = 0;
    DateTime MonthPaymentDay, NewPackageTime;           // end of the monthly pass; end of the offer for new players
    std::map<std::uint32_t, DateTime> MemShopFreeTime;  // when each free offer is available again

    // Invitations
    std::string UniqueCode, ReferCode;  // the player's own code; the code of the player who invited them
    std::int32_t InviteCount = 0;       // players invited
    std::int32_t InviteRewardSt = 0;    // claimed rewards: bit n−1 stands for step n

    DateTime LastAccessTime, LastLogoutTime;
    DateTime MemOneDayInitTime;       // when the next day starts
    std::int64_t ReturnNewState = 0;  // attendance rewards: 1 for a returning player, 2 for a new one, 0 none
    DateTime ReturnNewEndTime;

    OrderedMap<std::int32_t, Common::SClearDungoen> MemClearDungoenData;  // by MapID
    std::vector<SDestinyTower> MemDestinyTowerList;                       // cleared floors
    SVevuveTower TowerInfo;
    std::int8_t VevuveTower_AtkCount = 0;  // attempts today
};
