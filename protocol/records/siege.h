#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

// Raises the enchant level of an attack weapon
struct C2G_SIEGE_ATTACK_ENCHANT_REQ {
    std::int8_t SiegeAtkCode = 0;  // code of the attack weapon, as siegeatkweapon_code of SSiegeAtkWeapon
    std::int8_t Check = 0;         // always 1
};

struct C2G_SIEGE_ATTACK_ENCHANT_ACK {
    std::uint16_t Result = 0;
    SSiegeAtkWeapon SiegeAtkData{};  // the weapon after it
    std::int32_t ChangeGold = 0;     // the player's gold after paying the cost
    std::int8_t Check = 0;           // not read by the client
};

// Raises the enchant level of a defence weapon
struct C2G_SIEGE_DEFENCE_ENCHANT_REQ {
    std::int8_t SiegeDefCode = 0;  // code of the defence weapon
    std::int8_t Check = 0;         // always 1
};

struct C2G_SIEGE_DEFENCE_ENCHANT_ACK {
    std::uint16_t Result = 0;
    SSiegeDefWeapon SiegeDefData{};  // the weapon after it
    std::int32_t ChangeGold = 0;     // the player's gold after paying the cost
    std::uint8_t Check = 0;          // not read by the client
};

// Raises the rank of an attack weapon, for materials and gold
struct C2G_SIEGE_ATTACK_ADVANCE_REQ {
    std::int8_t SiegeAtkCode = 0;  // code of the attack weapon
    std::int32_t RacipeType = 0;   // id of the weapon's advance recipe in the siege weapon recipe table
    std::int8_t Check = 0;         // always 1
};

struct C2G_SIEGE_ATTACK_ADVANCE_ACK {
    std::uint16_t Result = 0;
    SSiegeAtkWeapon SiegeAtkData{};                     // the weapon after it
    std::vector<std::int64_t> MaterialItemPKList{};     // ids of the material items used
    std::vector<std::int32_t> MaterialItemCountList{};  // the new count of each item, in the same order
    std::int32_t ChangeGold = 0;                        // the player's gold after paying the cost
    std::int8_t Check = 0;                              // not read by the client
};

// Raises the rank of a defence weapon, for materials and gold
struct C2G_SIEGE_DEFENCE_ADVANCE_REQ {
    std::int8_t SiegeDefCode = 0;  // code of the defence weapon
    std::int32_t RacipeType = 0;   // id of the weapon's advance recipe
    std::int8_t Check = 0;         // always 1
};

// Number 3 is not in use, unlike in the attack weapon's answer
struct C2G_SIEGE_DEFENCE_ADVANCE_ACK {
    std::uint16_t Result = 0;
    SSiegeDefWeapon SiegeDefData{};                     // the weapon after it
    std::vector<std::int64_t> MaterialItemPKList{};     // ids of the material items used
    std::vector<std::int32_t> MaterialItemCountList{};  // the new count of each item, in the same order
    std::int32_t ChangeGold = 0;                        // the player's gold after paying the cost
    std::int8_t Check = 0;                              // not read by the client
    static constexpr std::uint32_t numbers[] = {1, 2, 4, 5, 6, 7};
};

// Asks for the player's siege standing and the season's best
struct C2G_SIEGE_MYDATA_REQ {
    std::int8_t Check = 0;  // always 1
};

// A siege score and its rank
struct SSiegeRank {
    std::int64_t SC = 0;  // siege score
    std::int32_t RK = 0;  // rank
};

// One row of a siege ranking
struct SiegeData {
    std::int64_t UserPK = 0;
    String Name{};  // nickname
    std::int32_t Rank = 0;
    std::int64_t LeaderSoldier_PK = 0;
    std::int32_t LeaderSoldier_Enchant = 0;
    std::int32_t LeaderSoldier_Level = 0;
    std::int32_t LeaderSoldier_Code = 0;
    std::int32_t Score = 0;  // siege score
    std::int32_t Level = 0;
};

struct C2G_SIEGE_MYDATA_ACK {
    std::uint16_t Result = 0;
    std::int32_t Siege_AtkWinCount = 0;    // the player's attack wins
    std::int32_t Siege_AtkLoseCount = 0;   // the player's attack losses
    SSiegeRank MyRank{};                   // the player's own score and rank
    std::vector<SiegeData> TopRankList{};  // the season's top-ranked players
    std::int32_t MaxCount = 0;             // number of ranked players in all
};

// Starts a siege attack with the given formation and weapons
struct C2G_SIEGE_STARTBATTLE_REQ {
    std::int8_t BoardType = 0;                       // formation board (tab) chosen for the attack formation
    std::vector<std::int64_t> Soldier_PK_List{};     // ids of the soldiers placed in the attack formation
    std::vector<std::int8_t> Soldier_Place_List{};   // slot of each of them, from 0
    std::vector<std::int8_t> DefWeapon_CodeList{};   // the placed defence weapons
    std::vector<std::int8_t> DefWeapon_PlaceList{};  // slot of each of them, from 0
    std::vector<std::int8_t> AtkWeapon_CodeList{};   // the placed attack weapons
    std::vector<std::int8_t> AtkWeapon_PlaceList{};  // slot of each of them, from 0
    std::uint8_t ChangeBoard = 0;                    // 1 when anything differs from the previous start
    std::uint8_t SpendCarat = 0;                     // 1 when paid with premium currency
};

// The opponent's town and its defenders
struct C2G_SIEGE_STARTBATTLE_ACK {
    std::uint16_t Result = 0;
    std::uint8_t SpendCarat = 0;       // 1 when premium currency was spent, of which the next two are left
    std::int32_t ChangeCash = 0;       // the player's free premium currency after the start
    std::int32_t ChangeBuyCash = 0;    // the player's bought premium currency after the start
    SiegeDefence MatchUser_Defence{};  // the opponent's town defence
    std::vector<Defence_SoldierData> MatchUser_Soldier{};          // the opponent's defending soldiers
    std::vector<Defence_SoldierItemData> MatchUser_SoldierItem{};  // the equipment of those soldiers
    std::int64_t MatchUser_Rank = 0;                               // the opponent's rank
    SClientCorrect mydata{};           // corrections for the player's soldiers; the client does not apply them
    SClientCorrect enemydata{};        // the same for the opponent's soldiers
    SClientCorrect mydweaponata{};     // the same for the player's siege weapons
    SClientCorrect enemyweapondata{};  // the same for the opponent's siege weapons
};

struct C2G_SIEGE_ENDBATTLE_REQ {
    std::int64_t OtherUserPK = 0;  // id of the opponent player
    std::int8_t BattleReward = 0;  // 0 when the attack was won, 1 when it was lost or given up
    std::int8_t RunAway = 0;       // 1 when the battle ended because the application was paused, else 0
    std::int8_t Check = 0;         // always 1
};

struct C2G_SIEGE_ENDBATTLE_ACK {
    std::uint16_t Result = 0;
    std::int32_t ChangeHonor = 0;                         // the player's honor after the battle
    std::int32_t Siege_AtkCount = 0;                      // the player's siege attack count after the battle
    std::vector<SMaterialItemData> ChangeMaterialItem{};  // the material items won, with their new counts
    std::int32_t ChangeScore = 0;                         // the player's siege score after the battle
};

struct C2G_SIEGE_BATTLERECORD_REQ {
    std::int8_t Check = 0;  // always 1
};

// One past siege battle of the player
struct SSiegeBattleRecord {
    std::int64_t user_pk = 0;
    std::int64_t anotheruser_pk = 0;     // the opponent's player id
    String username{};                   // the opponent's nickname
    std::int32_t AnotherUser_Level = 0;  // the opponent's player level
    std::int8_t battletype = 0;          // battle kind
    std::int8_t battlereward = 0;        // 0 when the player won, any other value when the player lost
    DateTime battletime{};
    std::vector<Defence_SoldierData> SoldierList{};          // the opponent's soldiers in that battle
    std::vector<Defence_SoldierItemData> SoldierItemList{};  // the equipment of those soldiers
    std::vector<SSiegeWeapon> Def_Weapon{};                  // the defence weapons of that battle
    std::vector<SSiegeWeapon> Atk_Weapon{};                  // the attack weapons of that battle
    std::int32_t AnotherUser_LeaderSoldier_Enchant = 0;      // enchant level of the opponent's leader soldier
    std::int32_t AnotherUser_LeaderSoldier_Level = 0;        // level of the opponent's leader soldier
    std::int32_t AnotherUser_LeaderSoldier_Code = 0;         // soldier code of the opponent's leader soldier
    std::int32_t AddScore = 0;                               // siege score change of the battle
    std::int32_t BoardType = 0;                              // the opponent's formation board
    std::int32_t BoardLevel = 0;                             // level of the opponent's formation board
    std::int64_t user_s_rank = 0;                            // rank shown for the opponent
    std::int32_t user_s_score = 0;                           // siege score shown for the opponent
};

struct C2G_SIEGE_BATTLERECORD_ACK {
    std::uint16_t Result = 0;
    std::vector<SSiegeBattleRecord> SiegeBattleRecordDataList{};  // shown from the last to the first
};

// Somebody has attacked the player's town
struct C2G_SIEGE_BATTLEEND_NTF {
    std::int8_t InvadeSiege = 0;
    std::int32_t Siege_DefWinCount = 0;  // the player's defence win count
};

// Draws new rewards for the panther hall's board
struct C2G_PANTER_REFRESH_REQ {
    std::uint8_t CheckCash = 0;  // premium-currency flag given by the caller
    std::uint8_t check = 0;      // always 1 (lower-case name)
};

struct C2G_PANTER_REFRESH_ACK {
    std::uint16_t Result = 0;
    SPanterData PanterData{};     // the hall's timing (next receipt time)
    std::int32_t UpdateCash = 0;  // the player's premium currency after the refresh
};

// Takes the panther hall's next reward
struct C2G_PANTER_RECEIPT_REQ {
    std::uint8_t CheckCash = 0;  // 0 free once it is ready, at once for 1 premium currency or 2 honor
    std::uint8_t check = 0;      // always 1 (lower-case name)
};

// One slot of the panther hall's board
struct SPanterRewardInfo {
    std::int32_t Receipt = 0;            // 1 when the slot's reward has already been received, else 0
    std::int32_t RewardType = 0;         // 0 empty slot, 1 soldier, 2 item with the options below; there are more
    std::int32_t RewardCode = 0;         // soldier or item code of the reward
    std::int32_t RewardValue = 0;        // amount of the reward
    std::int32_t RewardMainOp = 0;       // main option of an equipment reward
    std::int32_t RewardMainOpValue = 0;  // value of the main option
    std::int32_t RewardSubOp1 = 0;       // first sub-option
    std::int32_t RewardSubOpValue1 = 0;  // value of the first sub-option
    std::int32_t RewardSubOp2 = 0;       // second sub-option
    std::int32_t RewardSubOpValue2 = 0;  // value of the second sub-option
};

struct C2G_PANTER_RECEIPT_ACK {
    std::uint16_t Result = 0;
    std::vector<SPanterRewardInfo> PanterRewardList{};  // the reward slots of the board
    std::int32_t GetNumber = 0;                         // index of the reward just received
    std::uint8_t CheckCash = 0;                         // not read by the client
    SSoldierData SoldierData{};                         // the soldier received; a soldier_code of 0 means none
    SItemData ItemData{};                               // the equipment item received; an item_code of 0 means none
    SMaterialItemData MaterialItemData{};               // the material item received; an item_code of 0 means none
    SPanterData PanterData{};                           // the hall's next receipt time
    std::int32_t UpdateCash = 0;                        // the player's free premium currency after the receipt
    std::int32_t UpdateBuyCash = 0;                     // the player's bought premium currency after the receipt
    std::int32_t UpdateGold = 0;                        // the player's gold after the receipt
    std::int32_t UpdateHonor = 0;                       // the player's honor after the receipt
    std::int32_t UpdateAurelLight = 0;                  // the player's Aurel-light event currency after the receipt
};

// Founds a guild
struct C2G_GUILD_BUILD_REQ {
    String Name{};           // guild name as typed
    String Text{};           // guild introduction text as typed
    std::int8_t Emblem = 0;  // number of the chosen emblem picture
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
    std::int64_t Guild_PK = 0;  // id of the disbanded guild
};

// Changes a member's position: names or removes a sub-master, or hands the guild over
struct C2G_GUILD_MASTER_REQ {
    std::int64_t User_PK = 0;  // player id of the member
    std::int8_t Position = 0;  // 0 plain member, 1 master, 2 sub-master
};

struct C2G_GUILD_MASTER_ACK {
    std::uint16_t Result = 0;
    std::int64_t User_PK = 0;  // player id of the member
    std::int8_t Position = 0;  // the member's new position; 1 ends the player's own mastership
};

}  // namespace ServerNet::Protocol::Tcp
