#pragma once
#include "../types.h"

namespace ServerNet::Protocol::Tcp {

// The player's own record. Crystals are the currency that is also sold for real money; many names call them cash or
// carat.
struct SUserData {
    std::int64_t user_pk = 0;
    std::int64_t account_pk = 0;
    String nickname{};
    std::int32_t level = 0;
    std::int32_t exp = 0;
    std::int32_t cash = 0;     // crystals received for free
    std::int32_t buycash = 0;  // crystals bought for real money
    std::int32_t gold = 0;
    std::int32_t honor = 0;
    std::int8_t tutorial = 0;
    std::int16_t item_inven = 0;       // capacity of the item inventory
    std::int16_t mercenary_inven = 0;  // capacity of the soldier inventory
    std::int64_t leadersoldier_pk = 0;
    std::int8_t leadersoldier_enchant = 0;
    std::int32_t leadersoldier_level = 0;
    std::int32_t leadersoldier_code = 0;
    std::int64_t town_pk = 0;  // 1 for a returning player, 2 for a new one (each has an attendance event), otherwise 0
    std::int32_t last_clear_dungeon = 0;
    DateTime last_access_time{};
    DateTime last_logout_time{};
    DateTime last_townout_time{};    // end of the returning or new player's period, see town_pk
    std::int8_t boardlevel_atk = 0;  // level of the attack formation board
    std::int8_t boardlevel_def = 0;  // level of the defence formation board
    std::int8_t boardlevel_ave = 0;  // level of the third formation board
    std::int8_t vip_level = 0;
    std::int64_t vip_exp = 0;
    std::int32_t globalskillpoint = 0;
    std::int32_t premiumcode = 0;   // code of the premium offer reached; the shop offers the next one
    std::int8_t dailybot = 0;       // 1 if today's sample friend was already borrowed
    std::uint8_t review = 0;        // 1 if the reward for a store review was already claimed
    std::int32_t accesssec = 0;     // time online today, in seconds
    std::int64_t sidetutorial = 0;  // finished side tutorials, one bit each
    std::int32_t arena_medal = 0;   // arena points
    std::int32_t siege_trophy = 0;  // siege trophies
    std::int32_t aurellight = 0;
    std::int32_t DG_Ticket = 0;   // weekly dungeon tickets, which open dungeons
    std::int32_t mileage = 0;     // summon mileage
    DateTime new_package_time{};  // end of the new-player package offer
    std::int32_t vppoint = 0;     // points of the outside item market
};

// A dungeon stage that the player has cleared
struct SClearDungoenData {
    std::int64_t user_pk = 0;
    std::int64_t dungeon_pk = 0;
    std::int32_t mapid = 0;          // id of the stage
    std::int8_t star = 0;            // 0 to 3
    std::int32_t clearcount = 0;     // number of wins; for a hell stage, only today's
    std::int16_t cleartimetick = 0;  // duration of the battle in seconds
    DateTime cleartime{};
};

// A tower floor that the player has cleared
struct SDestinyTower {
    std::int64_t user_pk = 0;
    std::int64_t tower_pk = 0;
    std::int64_t mapid = 0;  // id of the floor
    DateTime clear_time{};
};

// An entry of the soldier collection
struct SSoldierCollection {
    std::int64_t user_pk = 0;
    std::int64_t collection_pk = 0;
    std::int32_t soldiercode = 0;
    std::int8_t statelevel = 0;
};

// An entry of the item collection
struct SItemCollection {
    std::int64_t user_pk = 0;
    std::int64_t collection_pk = 0;
    std::int32_t Itemcode = 0;
};

// An achievement and its progress
struct SAchievement {
    std::int64_t user_pk = 0;
    std::int64_t achievement_pk = 0;
    std::int32_t achievement_code = 0;
    std::int64_t now_count = 0;         // progress; complete at the table's maximum
    std::int8_t achievement_state = 0;  // 2: reward claimed
};

// An accepted quest and its progress
struct SQuest {
    std::int64_t user_pk = 0;
    std::int32_t quest_id = 0;
    std::int32_t progress_count = 0;  // progress towards the quest's condition
    std::int8_t progress_state = 0;   // 0 none, 1 in progress, 2 condition met, 3 reward claimed
};

// A friend of the player
struct SAcceptFriend {
    std::int64_t user_pk = 0;
    std::int64_t frienduser_pk = 0;
    DateTime friendhonortime{};   // when honor can be sent to this friend again
    DateTime friendrent{};        // when the friend's leader soldier can be borrowed again
    String otheruser_nickname{};  // of the friend, like all below
    std::int32_t otheruser_level = 0;
    std::int32_t otheruser_leadersoldier_code = 0;
    std::int32_t otheruser_leadersoldier_level = 0;
    std::int8_t otheruser_leadersoldier_enchant = 0;
    DateTime otheruser_lastlogouttime{};
};

// A friend request that the player hasn't answered yet
struct SRequestFriend {
    std::int64_t requestuser_pk = 0;  // the player who sent the request
    std::int64_t touser_pk = 0;       // the player who received it
    DateTime requesttime{};
    String otheruser_nickname{};  // of the player who sent the request, like all below
    std::int32_t otheruser_level = 0;
    std::int32_t otheruser_leadersoldier_code = 0;
    std::int32_t otheruser_leadersoldier_level = 0;
    std::int8_t otheruser_leadersoldier_enchant = 0;
    DateTime otheruser_lastlogouttime{};
};

// A player suggested as a friend
struct SRecommendFriend {
    std::int64_t pk = 0;
    String nickname{};
    std::int32_t level = 0;
    std::int32_t leadersoldier_code = 0;
    std::int32_t leadersoldier_level = 0;
    std::int32_t leadersoldier_enchant = 0;
    DateTime lastlogouttime{};
};

// A siege weapon placed in a town or an attack
struct SSiegeWeapon {
    std::int8_t Code = 0;  // position in the list of weapon kinds, counted from 1; 0 for an empty slot
    std::int8_t Enchant = 0;
    std::int8_t Advance = 0;  // advancement step; added to the kind's base unit id it gives the unit id
    std::int8_t Place = 0;
};

// A player's town as a siege target
struct SiegeDefence {
    std::int64_t User_PK = 0;
    String User_Name{};
    std::int32_t User_Level = 0;
    std::int32_t User_Leadersoldier_Code = 0;
    std::int8_t User_BoardLevel = 0;
    std::int8_t User_BoardType = 0;
    std::vector<SSiegeWeapon> Def_Unit{};
    std::vector<SSiegeWeapon> Atk_Unit{};
    std::int32_t ExpectScore = 0;   // points that a successful siege of this town brings
    std::int32_t ExpectScoreL = 0;  // points that a failed one costs
    std::int32_t Score = 0;
};

// The player's upgrades of one kind of attack weapon
struct SSiegeAtkWeapon {
    std::int8_t siegeatkweapon_code = 0;  // position in the list of attack weapon kinds, counted from 1
    std::int8_t enchant = 0;
    std::int8_t advance = 0;  // advancement step; added to the kind's base unit id it gives the unit id
};

// The player's upgrades of one kind of defence weapon
struct SSiegeDefWeapon {
    std::int8_t siegedefweapon_code = 0;  // position in the list of defence weapon kinds, counted from 1
    std::int8_t enchant = 0;
    std::int8_t advance = 0;  // advancement step; added to the kind's base unit id it gives the unit id
};

// Owner and formation board of an arena defence; its soldiers and items are sent separately
struct ArenaDefence {
    std::int64_t User_PK = 0;
    std::int8_t User_BoardLevel = 0;
    std::int8_t User_BoardType = 0;
};

struct SMailBox {
    std::int64_t mailbox_pk = 0;
    String sendusername{};
    std::int32_t sendusericon = 0;
    std::int8_t purpose = 0;      // key of the mail title table
    std::int32_t rewardcode = 0;  // key of the mail reward table
    DateTime remaintime{};        // expiry time
    std::int8_t checkget = 0;     // whether the reward was claimed
};

// How often the player has bought an offer
struct SShopData {
    std::int32_t count = 0;
    std::int32_t shop_index = 0;
    std::int32_t cost_type = 0;
};

// The four offers that can be had for free from time to time
struct SShopTimeBuy {
    std::int32_t goldsoldier_index = 0;  // soldier offer for gold
    DateTime goldsoldiertime{};          // when its next free purchase is possible
    std::int32_t cashsoldier_index = 0;  // soldier offer for crystals
    DateTime cashsoldiertime{};
    std::int32_t golditem_index = 0;  // item offer for gold
    DateTime golditemtime{};
    std::int32_t cashitem_index = 0;  // item offer for crystals
    DateTime cashitemtime{};
};

// The panther hall's timer
struct SPanterData {
    DateTime ReceiptTime{};  // when the next reward is ready
};

// Progress through the rewards for time spent online
struct STR_AccessTime {
    std::int32_t process_count = 0;  // bit n−1 is set once reward n was claimed
};

// Progress through the keys that are given out over time
struct STR_KeyReward {
    std::int8_t process_count = 0;  // step reached in the key reward table
    DateTime lastrewardtime{};      // the waiting time for the step starts here
};

// The player's stars by category
struct SStar {
    std::int64_t pk = 0;
    std::int64_t user_pk = 0;
    std::int32_t dungeon_count = 0;
    std::int32_t arena_count = 0;
    std::int32_t townbattle_count = 0;  // siege stars
    std::int32_t soldier_collection = 0;
};

// A number of stars to reach, and whether its reward was claimed
struct SStarCondition {
    std::int64_t pk = 0;
    std::int64_t user_pk = 0;
    std::int8_t type = 0;
    std::int32_t code = 0;
    std::int8_t state = 0;  // 2: reward claimed
};

struct SGuild {
    std::int64_t guild_pk = 0;  // 0 for no guild
    String name{};
    String text{};  // introduction text
    std::int8_t emblem = 0;
    std::int16_t level = 0;
    std::int32_t exp = 0;
    std::int16_t member_count = 0;
    std::int16_t max_member_count = 0;
    String notice{};
    std::int32_t donategold = 0;
    std::int8_t type = 0;  // join type: 1 open, 2 by approval
    static constexpr std::uint32_t numbers[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 16};
};

struct SGuildMember {
    std::int64_t user_pk = 0;
    std::int64_t guild_pk = 0;
    String nickname{};
    std::int32_t leadersoldier_code = 0;
    std::int32_t level = 0;
    std::int8_t position = 0;  // 0 member, 1 master, 2 sub-master
    std::int32_t donategold = 0;
    DateTime donatetime{};
    std::int32_t coin = 0;
    DateTime last_access_time{};
    DateTime last_logout_time{};
    DateTime attendance_time{};
    std::int32_t skill_1 = 0;  // keys of the guild skill table, one for each slot of the altar; 0 for an empty slot
    std::int32_t skill_2 = 0;
    std::int32_t skill_3 = 0;
    std::int32_t skill_4 = 0;
    std::int16_t draw_count = 0;  // draws from the guild puzzle today
};

}  // namespace ServerNet::Protocol::Tcp
