#pragma once
#include "devserver/world.h"

struct QuestReward;

// The one way to pay, and the one way to give.
namespace Server {

enum class Goods {
    nothing,
    // What can be paid, too
    keys,
    siegeKeys,
    gold,
    honor,
    crystals,  // given as earned ones; paid with those first, then with bought ones
    boughtCrystals,
    gallons,
    medals,
    trophies,
    aurelLight,
    tickets,

    exp,      // of the player
    soldier,  // of the code
    item,     // of the code: equipment, books or stones
    summon,   // a soldier whose rank is at least the code
    chest,    // equipment whose grade is at least the code
    mail      // with the reward of the code
};

// Refuses the request when the user has too little, by default with the usual code of those goods. Gives what is left;
// of crystals, the earned ones.
std::int32_t pay(World& world, User& user, Goods goods, std::int64_t price, ERR_CODE lack = ERR_SUCCESS);
SMaterialItemData payStones(User& user, std::int32_t code, int count, ERR_CODE lack);  // gives the stack, also at 0

struct Gift {
    Goods goods = Goods::nothing;
    std::int32_t amount = 1, code = 0;
    bool operator==(const Gift&) const = default;

    // Each table numbers the kinds in its own way.
    static Gift ofMail(std::int32_t reward);
    static Gift ofQuest(const QuestReward& reward);
    static Gift ofAchievement(int kind, std::int32_t value);
    static Gift ofAccessTime(int kind, std::int32_t amount);
};
struct Granted {
    std::int32_t total = 0;  // of a currency, of experience, of a stack
    std::vector<SSoldierData> soldiers{};
    std::vector<SItemData> items{};
    SMaterialItemData stack{};

    SSoldierData soldier() const { return soldiers.empty() ? SSoldierData{} : soldiers.front(); }
    SItemData item() const { return items.empty() ? SItemData{} : items.front(); }
};
Granted grant(World& world, User& user, const Gift& gift);
// Of a summon or a chest, the very soldier or item; all else stays. The company is who has come with the same summon.
Gift drawn(Dice& dice, const Gift& gift, const std::vector<SSoldierData>& company = {});

// Neither these nor grant ask for room: what was won is never lost. A request that must not overfill asks first.
void requireRoom(const User& user, int soldiers, int items);
SSoldierData gainSoldier(World& world, User& user, std::int32_t code);
SItemData gainItem(World& world, User& user, std::int32_t code);                       // with rolled options
SMaterialItemData gainStones(World& world, User& user, std::int32_t code, int count);  // gives the whole stack
void gainExp(World& world, User& user, int exp);                                       // a new level fills the keys
void gainExp(const User& user, SSoldierData& soldier, int exp);  // up to the player's level and the soldier's own limit

// One that the user lacks refuses the request. Good until the list changes.
SSoldierData& soldierOf(User& user, Key pk, ERR_CODE lack = ERR_SOLDIER_ISNOTFOUNT);
SItemData& itemOf(User& user, Key pk, ERR_CODE lack = ERR_ITEM_ISNOTFOUNT);
std::vector<SItemData> wornBy(const User& user, Key soldier);

// A soldier leaves for good, also the defences, and takes along what it wore. The leader can't.
DELETE_SOLDIER dismiss(User& user, Key soldier);
// The code of one from the collection book. Nobody joins their like before all others of that rank have come.
std::int32_t anySoldier(Dice& dice, std::uint32_t rank, const std::vector<SSoldierData>& company = {});

SItemData makeItem(std::int32_t code, Key pk, Dice* dice = nullptr);  // without dice: the first options, at their least
void setEnchant(SItemData& item, int level);
SSoldierData makeSoldier(std::int32_t code, Key pk, int level, int enchant, int transcend = 0);

// As somebody who has just got there, with no more experience than that needs. False: there is no such level.
bool reachLevel(User& user, int level);
bool reachVip(User& user, int level);

}
