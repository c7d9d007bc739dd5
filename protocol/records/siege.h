#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Raises the enchant level of an attack weapon
struct C2G_SIEGE_ATTACK_ENCHANT_REQ {
    std::int8_t SiegeAtkCode = 0;  // as siegeatkweapon_code of SSiegeAtkWeapon
    std::int8_t Check = 0;         // the game sends 1
};

struct C2G_SIEGE_ATTACK_ENCHANT_ACK {
    std::uint16_t Result = 0;
    SSiegeAtkWeapon SiegeAtkData{};  // the upgraded weapon
    std::int32_t ChangeGold = 0;     // the player's gold after paying the cost
    std::int8_t Check = 0;           // not read by the client
};

// Raises the enchant level of a defence weapon
struct C2G_SIEGE_DEFENCE_ENCHANT_REQ {
    std::int8_t SiegeDefCode = 0;  // as siegedefweapon_code of SSiegeDefWeapon
    std::int8_t Check = 0;         // the game sends 1
};

struct C2G_SIEGE_DEFENCE_ENCHANT_ACK {
    std::uint16_t Result = 0;
    SSiegeDefWeapon SiegeDefData{};  // the upgraded weapon
    std::int32_t ChangeGold = 0;     // the player's gold after paying the cost
    std::uint8_t Check = 0;          // not read by the client
};

// Raises the rank of an attack weapon for materials and gold
struct C2G_SIEGE_ATTACK_ADVANCE_REQ {
    std::int8_t SiegeAtkCode = 0;
    std::int32_t RacipeType = 0;  // id of the weapon's recipe in the siege weapon recipe table
    std::int8_t Check = 0;        // the game sends 1
};

struct C2G_SIEGE_ATTACK_ADVANCE_ACK {
    std::uint16_t Result = 0;
    SSiegeAtkWeapon SiegeAtkData{};                     // the upgraded weapon
    std::vector<std::int64_t> MaterialItemPKList{};     // the material items used
    std::vector<std::int32_t> MaterialItemCountList{};  // the remaining count of each, in the same order
    std::int32_t ChangeGold = 0;                        // the player's gold after paying the cost
    std::int8_t Check = 0;                              // not read by the client
};

// Raises the rank of a defence weapon for materials and gold
struct C2G_SIEGE_DEFENCE_ADVANCE_REQ {
    std::int8_t SiegeDefCode = 0;
    std::int32_t RacipeType = 0;  // id of the weapon's recipe in the siege weapon recipe table
    std::int8_t Check = 0;        // the game sends 1
};

// Field number 3 is unused, unlike in C2G_SIEGE_ATTACK_ADVANCE_ACK
struct C2G_SIEGE_DEFENCE_ADVANCE_ACK {
    std::uint16_t Result = 0;
    SSiegeDefWeapon SiegeDefData{};                     // the upgraded weapon
    std::vector<std::int64_t> MaterialItemPKList{};     // the material items used
    std::vector<std::int32_t> MaterialItemCountList{};  // the remaining count of each, in the same order
    std::int32_t ChangeGold = 0;                        // the player's gold after paying the cost
    std::int8_t Check = 0;                              // not read by the client
    static constexpr std::uint32_t numbers[] = {1, 2, 4, 5, 6, 7};
};

// Requests the player's siege standing and the best players of the season
struct C2G_SIEGE_MYDATA_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

// A siege score and its rank
struct SSiegeRank {
    std::int64_t SC = 0;  // score
    std::int32_t RK = 0;  // rank
};

// A row of a siege ranking
struct SiegeData {
    std::int64_t UserPK = 0;
    String Name{};
    std::int32_t Rank = 0;
    std::int64_t LeaderSoldier_PK = 0;
    std::int32_t LeaderSoldier_Enchant = 0;
    std::int32_t LeaderSoldier_Level = 0;
    std::int32_t LeaderSoldier_Code = 0;
    std::int32_t Score = 0;
    std::int32_t Level = 0;
};

struct C2G_SIEGE_MYDATA_ACK {
    std::uint16_t Result = 0;
    std::int32_t Siege_AtkWinCount = 0;
    std::int32_t Siege_AtkLoseCount = 0;
    SSiegeRank MyRank{};
    std::vector<SiegeData> TopRankList{};
    std::int32_t MaxCount = 0;  // total number of ranked players
};

// Starts a siege with the given formation and weapons
struct C2G_SIEGE_STARTBATTLE_REQ {
    std::int8_t BoardType = 0;                       // formation board (tab) of the attack formation
    std::vector<std::int64_t> Soldier_PK_List{};     // the soldiers of the attack formation
    std::vector<std::int8_t> Soldier_Place_List{};   // slot of each soldier, counted from 0
    std::vector<std::int8_t> DefWeapon_CodeList{};   // the placed defence weapons
    std::vector<std::int8_t> DefWeapon_PlaceList{};  // slot of each weapon, counted from 0
    std::vector<std::int8_t> AtkWeapon_CodeList{};   // the placed attack weapons
    std::vector<std::int8_t> AtkWeapon_PlaceList{};  // slot of each weapon, counted from 0
    std::uint8_t ChangeBoard = 0;                    // 1 if formation or weapons differ from the previous attack
    std::uint8_t SpendCarat = 0;                     // 1 if the player pays with crystals
};

// The opponent's town and its defenders
struct C2G_SIEGE_STARTBATTLE_ACK {
    std::uint16_t Result = 0;
    std::uint8_t SpendCarat = 0;     // 1 if the player has paid with crystals
    std::int32_t ChangeCash = 0;     // the player's free crystals after the start
    std::int32_t ChangeBuyCash = 0;  // the player's bought crystals after the start
    SiegeDefence MatchUser_Defence{};
    std::vector<Defence_SoldierData> MatchUser_Soldier{};
    std::vector<Defence_SoldierItemData> MatchUser_SoldierItem{};  // the items of those soldiers
    std::int64_t MatchUser_Rank = 0;
    SClientCorrect mydata{};           // stat values of the player's soldiers; ignored by the client
    SClientCorrect enemydata{};        // stat values of the opponent's soldiers; ignored by the client
    SClientCorrect mydweaponata{};     // stat values of the player's siege weapons; ignored by the client
    SClientCorrect enemyweapondata{};  // stat values of the opponent's siege weapons; ignored by the client
};

struct C2G_SIEGE_ENDBATTLE_REQ {
    std::int64_t OtherUserPK = 0;  // the opponent
    std::int8_t BattleReward = 0;  // 0 if the attack was won, 1 if it was lost or given up
    std::int8_t RunAway = 0;       // 1 if the connection was lost while the player was in another app
    std::int8_t Check = 0;         // the game sends 1
};

struct C2G_SIEGE_ENDBATTLE_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeHonor = 0;                         // the player's honor after the battle
    std::int32_t Siege_AtkCount = 0;                      // the player's siege attacks today
    std::vector<SMaterialItemData> ChangeMaterialItem{};  // the material items won, with their new counts
    std::int32_t ChangeScore = 0;                         // the player's siege score after the battle
};

struct C2G_SIEGE_BATTLERECORD_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

// A past siege battle of the player
struct SSiegeBattleRecord {
    std::int64_t user_pk = 0;
    std::int64_t anotheruser_pk = 0;  // the opponent
    String username{};                // the opponent's nickname
    std::int32_t AnotherUser_Level = 0;
    // 0: the player attacked the other's town. 1: the other attacked the player's town. 2: the other started the siege
    // in a defence week, and defended their own town.
    std::int8_t battletype = 0;
    std::int8_t battlereward = 0;  // 0 if the player won
    DateTime battletime{};
    std::vector<Defence_SoldierData> SoldierList{};
    std::vector<Defence_SoldierItemData> SoldierItemList{};  // the items of those soldiers
    std::vector<SSiegeWeapon> Def_Weapon{};
    std::vector<SSiegeWeapon> Atk_Weapon{};
    std::int32_t AnotherUser_LeaderSoldier_Enchant = 0;
    std::int32_t AnotherUser_LeaderSoldier_Level = 0;
    std::int32_t AnotherUser_LeaderSoldier_Code = 0;
    std::int32_t AddScore = 0;      // change of the siege score
    std::int32_t BoardType = 0;     // the opponent's formation board
    std::int32_t BoardLevel = 0;    // level of the opponent's formation board
    std::int64_t user_s_rank = 0;   // the opponent's rank
    std::int32_t user_s_score = 0;  // the opponent's siege score
};

struct C2G_SIEGE_BATTLERECORD_ACK {
    std::uint16_t Result = 0;
    std::vector<SSiegeBattleRecord> SiegeBattleRecordDataList{};  // shown in reverse order
};

// Pushed by the server: somebody has attacked the player's town
struct C2G_SIEGE_BATTLEEND_NTF {
    std::int8_t InvadeSiege = 0;         // always 1; not read by the client
    std::int32_t Siege_DefWinCount = 0;  // the player's successful defences; not read by the client
};

// Draws new rewards for the panther hall's board
struct C2G_PANTER_REFRESH_REQ {
    std::uint8_t CheckCash = 0;  // 1 if the player pays with crystals
    std::uint8_t check = 0;      // the game sends 1
};

struct C2G_PANTER_REFRESH_ACK {
    std::uint16_t Result = 0;
    SPanterData PanterData{};
    std::int32_t UpdateCash = 0;  // the player's crystals after the refresh
};

// Claims the next reward of the panther hall
struct C2G_PANTER_RECEIPT_REQ {
    std::uint8_t CheckCash = 0;  // 0 if the reward is ready; otherwise the price: 1 crystals, 2 honor
    std::uint8_t check = 0;      // the game sends 1
};

// A slot of the panther hall's board
struct SPanterRewardInfo {
    std::int32_t Receipt = 0;      // 0: not taken, 1: taken just now, 2: taken before
    std::int32_t RewardType = 0;   // 0 empty slot, 1 soldier, 2 item with the options below; there are more
    std::int32_t RewardCode = 0;   // code of the soldier or item
    std::int32_t RewardValue = 0;  // amount
    std::int32_t RewardMainOp = 0;
    std::int32_t RewardMainOpValue = 0;
    std::int32_t RewardSubOp1 = 0;
    std::int32_t RewardSubOpValue1 = 0;
    std::int32_t RewardSubOp2 = 0;
    std::int32_t RewardSubOpValue2 = 0;
};

struct C2G_PANTER_RECEIPT_ACK {
    std::uint16_t Result = 0;
    std::vector<SPanterRewardInfo> PanterRewardList{};
    std::int32_t GetNumber = 0;            // index of the reward received
    std::uint8_t CheckCash = 0;            // not read by the client
    SSoldierData SoldierData{};            // the soldier received; none if soldier_code is 0
    SItemData ItemData{};                  // the item received; none if item_code is 0
    SMaterialItemData MaterialItemData{};  // the material item received; none if item_code is 0
    SPanterData PanterData{};
    std::int32_t UpdateCash = 0;        // the player's free crystals after the claim
    std::int32_t UpdateBuyCash = 0;     // the player's bought crystals after the claim
    std::int32_t UpdateGold = 0;        // the player's gold after the claim
    std::int32_t UpdateHonor = 0;       // the player's honor after the claim
    std::int32_t UpdateAurelLight = 0;  // the player's Aurel light after the claim
};

// Founds a guild
struct C2G_GUILD_BUILD_REQ {
    String Name{};
    String Text{};  // introduction text
    std::int8_t Emblem = 0;
};

struct C2G_GUILD_BUILD_ACK {
    std::uint16_t Result = 0;
    std::int32_t UpdateGold = 0;  // the player's gold after paying the founding cost
};

struct C2G_GUILD_DISBAND_REQ {
    std::int64_t Guild_PK = 0;
};

struct C2G_GUILD_DISBAND_ACK {
    std::uint16_t Result = 0;
    std::int64_t Guild_PK = 0;
};

// Changes a member's position: appoints or dismisses a sub-master, or transfers the guild
struct C2G_GUILD_MASTER_REQ {
    std::int64_t User_PK = 0;  // the member
    std::int8_t Position = 0;  // 0 member, 1 master, 2 sub-master
};

struct C2G_GUILD_MASTER_ACK {
    std::uint16_t Result = 0;
    std::int64_t User_PK = 0;  // the member
    std::int8_t Position = 0;  // the member's new position; if it is 1, the player is no longer the master
};

}  // namespace ServerNet::Protocol::Tcp
