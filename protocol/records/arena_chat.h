#pragma once
#include "../types.h"
#include "core.h"
#include "player_state.h"

namespace ServerNet::Protocol::Tcp {

struct C2G_ARENA_ENTER_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

enum class ArenaInvadeState : std::int32_t { NoBattle, InBattle, last = InBattle };

// A player's arena standing, in rankings and among opponents
struct ArenaData {
    std::int64_t UserPK = 0;
    String Name{};
    std::int32_t Rank = 0;    // the daily ranking is ordered by it
    std::int32_t S_Rank = 0;  // season rank; all other rankings are ordered by it
    std::int64_t LeaderSoldier_PK = 0;
    std::int32_t LeaderSoldier_Enchant = 0;
    std::int32_t LeaderSoldier_Level = 0;
    std::int32_t LeaderSoldier_Code = 0;
    ArenaInvadeState InvadeArena{};  // whether the player is under attack now
    DateTime AtkStartTime{};         // start of the current attack
    std::int8_t AtkCondition = 0;
    std::int8_t AtkCount = 0;
    std::int32_t Lv = 0;
    std::int32_t S_Score = 0;  // season score
};

struct C2G_ARENA_ENTER_ACK {
    std::uint16_t Result = 0;
    ArenaData MyData{};
    std::vector<ArenaData> TopRankList{};  // season ranking entries
    std::int32_t MaxCount = 0;             // total number of ranking entries
};

// Saves the player's arena defence formation
struct C2G_ARENA_BOARDCHANGE_REQ {
    std::int8_t BoardType = 0;                     // formation board of the defence, counted from 1
    std::vector<std::int64_t> Soldier_PKList{};    // server ids of the formation's soldiers, in slot order
    std::vector<std::int8_t> Soldier_PlaceList{};  // slot of each soldier, from 0
};

struct C2G_ARENA_BOARDCHANGE_ACK {
    std::uint16_t Result = 0;
    std::uint8_t Check = 0;
};

// Requests opponents to choose from
struct C2G_ARENA_FIND_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

struct C2G_ARENA_FIND_ACK {
    std::uint16_t Result = 0;
    std::vector<ArenaData> MatchUserDataList{};
};

struct C2G_ARENA_BATTLESTART_REQ {
    std::int64_t AtkUserPK = 0;                    // user id of the opponent to attack
    std::int8_t BoardType = 0;                     // formation board of the attack, counted from 0
    std::vector<std::int64_t> Soldier_PKList{};    // server ids of the attack formation's soldiers, in slot order
    std::vector<std::int8_t> Soldier_PlaceList{};  // slot of each soldier, counted from 0, same order
    std::uint8_t SpendCarat = 0;                   // 1 when the player pays crystals for this battle, else 0
};

struct C2G_ARENA_BATTLESTART_ACK {
    std::uint16_t Result = 0;
    ArenaDefence MatchUserData{};                              // the opponent's defence formation
    std::vector<Defence_SoldierData> MatchUserSoldierList{};   // the opponent's soldiers
    std::vector<Defence_SoldierItemData> MatchUserItemList{};  // the items of the opponent's soldiers
    std::uint8_t SpendCarat = 0;                               // the request's SpendCarat
    std::int32_t ChangeCash = 0;                               // the player's free crystals after the payment
    std::int32_t ChangeBuyCash = 0;                            // the player's bought crystals after the payment
    SClientCorrect mydata{};                                   // stat values of the player's side
    SClientCorrect enemydata{};                                // stat values of the opponent's side
};

struct C2G_ARENA_BATTLEEND_REQ {
    std::int64_t AtkUserPK = 0;    // user id of the opponent that was attacked
    std::int8_t BattleReward = 0;  // 0 if the attack was won, 1 if it was lost
    std::int8_t RunAway = 0;       // 1 when the player left the battle early
    std::int8_t Check = 0;         // always 0
};

struct C2G_ARENA_BATTLEEND_ACK {
    std::uint16_t Result = 0;
    std::int32_t AfterScore = 0;  // arena score after the battle
    std::int32_t AfterRank = 0;   // arena rank after the battle
};

struct C2G_ARENA_RANKING_REQ {
    std::int32_t TapNum = 0;   // ranking tab: 0 season, 1 last week, 2 daily, 3 the player's tier, 4 friends
    std::int32_t PageNum = 0;  // page of the ranking
    std::int8_t Check = 0;     // the game sends 1
};

struct C2G_ARENA_RANKING_ACK {
    std::uint16_t Result = 0;
    std::vector<ArenaData> TopRankList{};  // the entries of the page
    std::int32_t MaxCount = 0;             // total number of entries in the tab
};

struct C2G_ARENA_BATTLERECORD_REQ {
    std::int8_t Check = 0;  // the game sends 1
};

// One past arena battle of the player
struct SArenaBattleRecord {
    std::int64_t user_pk = 0;
    std::int64_t anotheruser_pk = 0;
    String username{};
    std::int32_t anotheruser_level = 0;
    std::int8_t battletype = 0;    // 0 if the player attacked, 1 if the player was attacked
    std::int8_t battlereward = 0;  // 0 if the player won
    DateTime battletime{};
    std::int32_t userrank = 0;  // the other player's rank
    std::int32_t rankgap = 0;   // ranks that the player rose or fell by; the new rank itself if there was none before
    std::int32_t addscore = 0;  // change of score
    std::int32_t AnotherUser_LeaderSoldier_Enchant = 0;
    std::int32_t AnotherUser_LeaderSoldier_Level = 0;
    std::int32_t AnotherUser_LeaderSoldier_Code = 0;
    std::vector<Defence_SoldierData> SoldierList{};          // the other player's soldiers in the battle
    std::vector<Defence_SoldierItemData> SoldierItemList{};  // the items of those soldiers
    std::int32_t user_s_rank = 0;                            // the other player's season rank
    std::int32_t BoardType = 0;                              // the other player's formation board
    std::int32_t BoardLevel = 0;                             // level of that board
};

struct C2G_ARENA_BATTLERECORD_ACK {
    std::uint16_t Result = 0;
    std::vector<SArenaBattleRecord> RecordList{};
};

// Pushed by the server: somebody has attacked the player in the arena
struct C2G_ARENA_BATTLEEND_NTF {
    std::int8_t InvadeArena = 0;
    std::int8_t Check = 0;
};

struct SAttendance {
    std::int16_t chacknum = 0;  // number of today's check-in; after the last reward, it starts again at 1
    std::int16_t straight = 0;  // days in a row
    DateTime gettime{};
};

// Pushed by the server at login and when a new day begins
struct C2G_ATTENDANCE_CHECK_ACK {
    std::uint16_t Result = 0;
    SAttendance AttendanceData{};
    std::int8_t MaxStraight = 0;
    std::int8_t Check = 0;
};

// Joins a chat channel
struct C2G_CHAT_CHANNEL_SETTING_REQ {
    std::int32_t Channel = 0;  // channel to join; the client sends −1 when it names no channel
};

struct C2G_CHAT_CHANNEL_SETTING_ACK {
    std::int16_t Result = 0;
    std::int32_t Channel = 0;
};

struct C2G_CHAT_MESSAGE_REQ {
    String ChatMsg{};
    std::uint8_t SendType = 0;  // always 0
};

// A line for the chat window; the player's own lines arrive this way too
struct C2G_CHAT_MESSAGE_ACK {
    std::int16_t Result = 0;
    std::uint8_t MessageType = 0;  // 1 a player's line: nickname and text; 2 a rare gain: nickname, kind, stage, code
    String ChatMsg{};              // the parts are separated by "\r\n"
};

// A notice pushed by the server
struct C2G_SYSTEM_MESSAGE_ACK {
    std::uint8_t MessageType = 0;  // 1 fades in and out, 2 scrolls across the screen
    std::uint8_t FontSize = 0;
    String Message{};
};

// Pushed by the server whenever an achievement progresses
struct C2G_UPDATE_ACHIEVEMEN_ACK {
    std::uint16_t Result = 0;
    std::int64_t Now_Count = 0;
    std::int64_t Achievement_PK = 0;
    std::int32_t UnLockedSkill = 0;  // code of a global skill whose state changes with it, 0 for none
    std::int8_t UnLockedType = 0;    // new state of that skill
};

struct C2G_ACHIEVEMENT_REWARD_REQ {
    std::int64_t Achievement_PK = 0;
};

struct C2G_ACHIEVEMENT_REWARD_ACK {
    std::uint16_t Result = 0;
    std::int8_t Type = 0;             // 1 keys, 2 gold, 3 free crystals, 4 honor, 5 soldier, 6 item; there are more
    std::int32_t Code = 0;            // for keys the amount gained, for currencies the player's new total
    SAchievement NextAchievement{};   // the next achievement of the chain
    SSoldierData Soldier{};           // the rewarded soldier, for type 5
    SItemData ItemData{};             // the rewarded item, for type 6
    std::int64_t Achievement_PK = 0;  // the achievement whose reward was paid
};

}  // namespace ServerNet::Protocol::Tcp
