#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// The player's own record
struct SUserData {
    std::int64_t user_pk = 0;
    std::int64_t account_pk = 0;
    String nickname{};
    std::int32_t level = 0;
    std::int32_t exp = 0;              // player experience
    std::int32_t cash = 0;             // balance of free premium currency
    std::int32_t buycash = 0;          // balance of bought premium currency
    std::int32_t gold = 0;             // gold balance
    std::int32_t honor = 0;            // honor point balance
    std::int8_t tutorial = 0;          // tutorial state
    std::int16_t item_inven = 0;       // item inventory capacity (number of item slots)
    std::int16_t mercenary_inven = 0;  // soldier inventory capacity (maximum number of soldiers)
    std::int64_t leadersoldier_pk = 0;
    std::int8_t leadersoldier_enchant = 0;
    std::int32_t leadersoldier_level = 0;
    std::int32_t leadersoldier_code = 0;
    std::int64_t town_pk = 0;  // 0, or 1 for a returning and 2 for a new player, who each have their attendance event
    std::int32_t last_clear_dungeon = 0;  // last cleared dungeon
    DateTime last_access_time{};
    DateTime last_logout_time{};
    DateTime last_townout_time{};    // end of the returning or new player period told by town_pk
    std::int8_t boardlevel_atk = 0;  // level of the attack formation board
    std::int8_t boardlevel_def = 0;  // level of the defence formation board
    std::int8_t boardlevel_ave = 0;  // level of the third formation board
    std::int8_t vip_level = 0;
    std::int64_t vip_exp = 0;  // VIP experience
    std::int32_t globalskillpoint = 0;
    std::int32_t premiumcode = 0;   // code of the premium offer reached; the shop offers the one that follows it
    std::int8_t dailybot = 0;       // 1 when the day's sample friend has already been borrowed
    std::uint8_t review = 0;        // 1 when the player has already taken the store review reward
    std::int32_t accesssec = 0;     // accumulated connection time in seconds
    std::int64_t sidetutorial = 0;  // bit set of side tutorial progress
    std::int32_t arena_medal = 0;   // arena point balance
    std::int32_t siege_trophy = 0;  // siege trophy count
    std::int32_t aurellight = 0;    // balance of the Aurel light currency
    std::int32_t DG_Ticket = 0;     // weekly dungeon tickets held, spent to open dungeons
    std::int32_t mileage = 0;       // mileage point balance
    DateTime new_package_time{};    // end of the new-package offer, shown as remaining time
    std::int32_t vppoint = 0;       // VP point balance
};

// One dungeon stage that the player has cleared
struct SClearDungoenData {
    std::int64_t user_pk = 0;     // owning player
    std::int64_t dungeon_pk = 0;  // server id of this clear entry
    std::int32_t mapid = 0;       // map id of the dungeon stage
    std::int8_t star = 0;         // stars earned, at most 3
    std::int32_t clearcount = 0;
    std::int16_t cleartimetick = 0;  // battle length of the clear in seconds
    DateTime cleartime{};
};

// One tower floor that the player has cleared
struct SDestinyTower {
    std::int64_t user_pk = 0;   // owning player
    std::int64_t tower_pk = 0;  // server id of this tower entry
    std::int64_t mapid = 0;     // map id of the cleared floor
    DateTime clear_time{};      // time the floor was cleared
};

// One entry of the soldier collection book
struct SSoldierCollection {
    std::int64_t user_pk = 0;        // owning player
    std::int64_t collection_pk = 0;  // server id of the collection entry
    std::int32_t soldiercode = 0;    // soldier code collected
    std::int8_t statelevel = 0;      // state of the collection entry
};

// One entry of the item collection book
struct SItemCollection {
    std::int64_t user_pk = 0;        // owning player
    std::int64_t collection_pk = 0;  // server id of the collection entry
    std::int32_t Itemcode = 0;       // item code collected
};

// One achievement with its progress
struct SAchievement {
    std::int64_t user_pk = 0;         // owning player
    std::int64_t achievement_pk = 0;  // server id of the achievement entry
    std::int32_t achievement_code = 0;
    std::int64_t now_count = 0;         // progress; complete when it equals the table's maximum
    std::int8_t achievement_state = 0;  // state of the entry; 2 marks a finished entry
};

// One accepted quest with its progress
struct SQuest {
    std::int64_t user_pk = 0;  // owning player
    std::int32_t quest_id = 0;
    std::int32_t progress_count = 0;  // progress towards the quest's condition
    std::int8_t progress_state = 0;   // 0 none, 1 in progress, 2 condition met, 3 reward received
};

// A friend of the player
struct SAcceptFriend {
    std::int64_t user_pk = 0;
    std::int64_t frienduser_pk = 0;
    DateTime friendhonortime{};                      // time from which honor can be sent to this friend again
    DateTime friendrent{};                           // rent time of the friend's leader soldier for borrowing in battle
    String otheruser_nickname{};                     // the friend's nickname
    std::int32_t otheruser_level = 0;                // the friend's level
    std::int32_t otheruser_leadersoldier_code = 0;   // soldier code of the friend's leader soldier
    std::int32_t otheruser_leadersoldier_level = 0;  // level of the friend's leader soldier
    std::int8_t otheruser_leadersoldier_enchant = 0;  // enchant level of the friend's leader soldier
    DateTime otheruser_lastlogouttime{};              // the friend's last logout time
};

// A friend request that waits for the player's answer
struct SRequestFriend {
    std::int64_t requestuser_pk = 0;  // user id of the player who sent the request
    std::int64_t touser_pk = 0;       // user id of the player the request was sent to
    DateTime requesttime{};
    String otheruser_nickname{};                      // the requester's nickname
    std::int32_t otheruser_level = 0;                 // the requester's level
    std::int32_t otheruser_leadersoldier_code = 0;    // soldier code of the requester's leader soldier
    std::int32_t otheruser_leadersoldier_level = 0;   // level of the requester's leader soldier
    std::int8_t otheruser_leadersoldier_enchant = 0;  // enchant level of the requester's leader soldier
    DateTime otheruser_lastlogouttime{};              // the requester's last logout time
};

// A player who is offered as a friend
struct SRecommendFriend {
    std::int64_t pk = 0;                     // the candidate's user id
    String nickname{};                       // the candidate's nickname
    std::int32_t level = 0;                  // the candidate's level
    std::int32_t leadersoldier_code = 0;     // soldier code of the candidate's leader soldier
    std::int32_t leadersoldier_level = 0;    // level of the candidate's leader soldier
    std::int32_t leadersoldier_enchant = 0;  // enchant level of the candidate's leader soldier
    DateTime lastlogouttime{};               // the candidate's last logout time
};

// A siege weapon as placed in a town or an attack
struct SSiegeWeapon {
    std::int8_t Code = 0;  // place in the list of weapon kinds, from 1; 0 is an empty slot
    std::int8_t Enchant = 0;
    std::int8_t Advance = 0;  // advancement step, added to the kind's base unit id to give the unit id
    std::int8_t Place = 0;    // placement slot
};

// A player's town as the target of a siege
struct SiegeDefence {
    std::int64_t User_PK = 0;                  // the defending player's user id
    String User_Name{};                        // the defender's nickname
    std::int32_t User_Level = 0;               // the defender's level
    std::int32_t User_Leadersoldier_Code = 0;  // soldier code of the defender's leader soldier
    std::int8_t User_BoardLevel = 0;           // level of the defender's formation board
    std::int8_t User_BoardType = 0;            // type of the defender's formation board
    std::vector<SSiegeWeapon> Def_Unit{};      // defence weapons placed in the town
    std::vector<SSiegeWeapon> Atk_Unit{};      // attack weapons
    std::int32_t ExpectScore = 0;              // expected score of a battle against this defender
    std::int32_t ExpectScoreL = 0;
    std::int32_t Score = 0;  // the defender's siege score
};

// How far the player has raised one kind of attack weapon
struct SSiegeAtkWeapon {
    std::int8_t siegeatkweapon_code = 0;  // place in the list of attack weapon kinds, from 1
    std::int8_t enchant = 0;
    std::int8_t advance = 0;  // advancement step, added to the kind's base unit id to give the unit id
};

// How far the player has raised one kind of defence weapon
struct SSiegeDefWeapon {
    std::int8_t siegedefweapon_code = 0;  // place in the list of defence weapon kinds, from 1
    std::int8_t enchant = 0;
    std::int8_t advance = 0;  // advancement step, added to the kind's base unit id to give the unit id
};

// Owner and board of an arena defence; its soldiers and items travel beside it
struct ArenaDefence {
    std::int64_t User_PK = 0;         // the defending player's user id
    std::int8_t User_BoardLevel = 0;  // level of the formation board
    std::int8_t User_BoardType = 0;   // type of the formation board
};

// One mail
struct SMailBox {
    std::int64_t mailbox_pk = 0;
    String sendusername{};          // sender's name
    std::int32_t sendusericon = 0;  // sender's icon number
    std::int8_t purpose = 0;        // purpose of the mail
    std::int32_t rewardcode = 0;    // code of the attached reward
    DateTime remaintime{};          // expiry time of the mail
    std::int8_t checkget = 0;       // reward-received check
};

// How often the player has bought one offer
struct SShopData {
    std::int32_t count = 0;       // number of times the offer has been bought
    std::int32_t shop_index = 0;  // index of the shop offer
    std::int32_t cost_type = 0;   // cost type of the offer
};

// The four offers that are free from time to time, and when each is free again
struct SShopTimeBuy {
    std::int32_t goldsoldier_index = 0;  // shop index of the gold soldier offer
    DateTime goldsoldiertime{};          // time its free buy opens again
    std::int32_t cashsoldier_index = 0;  // shop index of the premium-currency soldier offer
    DateTime cashsoldiertime{};          // time its free buy opens again
    std::int32_t golditem_index = 0;     // shop index of the gold item offer
    DateTime golditemtime{};             // time its free buy opens again
    std::int32_t cashitem_index = 0;     // shop index of the premium-currency item offer
    DateTime cashitemtime{};             // time its free buy opens again
};

// The panther hall's timer
struct SPanterData {
    DateTime ReceiptTime{};  // when the next reward is ready
};

// Which rewards for time spent online the player has had
struct STR_AccessTime {
    std::int32_t process_count = 0;  // bit i is set once reward i was received
};

// Progress through the keys that are given out over time
struct STR_KeyReward {
    std::int8_t process_count = 0;  // step reached in the time-key reward table
    DateTime lastrewardtime{};      // time of the last key reward; the step's waiting time starts here
};

// The player's stars by category
struct SStar {
    std::int64_t pk = 0;                  // server id of the star entry
    std::int64_t user_pk = 0;             // owning player
    std::int32_t dungeon_count = 0;       // star count of the dungeon category
    std::int32_t arena_count = 0;         // star count of the arena category
    std::int32_t townbattle_count = 0;    // star count of the town battle (siege) category
    std::int32_t soldier_collection = 0;  // star count of the soldier collection category
};

// One star condition and whether it is met
struct SStarCondition {
    std::int64_t pk = 0;       // server id of the condition entry
    std::int64_t user_pk = 0;  // owning player
    std::int8_t type = 0;      // condition type
    std::int32_t code = 0;     // condition code
    std::int8_t state = 0;     // 2 once the condition's star reward has been received
};

// A guild
struct SGuild {
    std::int64_t guild_pk = 0;  // guild id; 0 for no guild
    String name{};
    String text{};  // guild introduction text
    std::int8_t emblem = 0;
    std::int16_t level = 0;
    std::int32_t exp = 0;  // guild experience
    std::int16_t member_count = 0;
    std::int16_t max_member_count = 0;  // member limit
    String notice{};
    std::int32_t donategold = 0;  // gold donated to the guild
    std::int8_t type = 0;         // join type: 1 free, 2 by approval
    static constexpr std::uint32_t numbers[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 16};
};

// A member of a guild
struct SGuildMember {
    std::int64_t user_pk = 0;
    std::int64_t guild_pk = 0;
    String nickname{};
    std::int32_t leadersoldier_code = 0;
    std::int32_t level = 0;
    std::int8_t position = 0;     // guild position: 0 none, 1 master, 2 sub-master
    std::int32_t donategold = 0;  // gold the member has donated
    DateTime donatetime{};        // time of the member's donation
    std::int32_t coin = 0;
    DateTime last_access_time{};
    DateTime last_logout_time{};
    DateTime attendance_time{};
    std::int32_t skill_1 = 0;  // guild skills in the altar's slots, as indices of their table (0 empty)
    std::int32_t skill_2 = 0;
    std::int32_t skill_3 = 0;
    std::int32_t skill_4 = 0;
    std::int16_t draw_count = 0;  // guild puzzle draws the member has made
};

}  // namespace ServerNet::Protocol::Tcp
