#pragma once
#include "devserver/world.h"

struct QuestReward;

// How users pay, and get soldiers, items and currencies.
namespace Server {

enum class Goods {
    nothing,
    // These can also be used to pay:
    keys,
    siegeKeys,
    gold,
    honor,
    crystals,  // granted as earned crystals; pay() takes these first, then the bought ones
    boughtCrystals,
    gallons,
    medals,
    trophies,
    aurelLight,
    tickets,

    exp,      // the player's experience
    soldier,  // the soldier Gift::code
    item,     // Gift::code: equipment, a skill book or stones
    summon,   // a random soldier of at least the rank Gift::code
    chest,    // random equipment of at least the grade Gift::code
    mail      // a mail with the reward Gift::code
};

// Takes the price, and returns how much the user has left; for crystals, without the bought ones. If the user has too
// little, refuses the request with `error`, or by default with the usual error code for these goods.
std::int32_t pay(World& world, User& user, Goods goods, std::int64_t price, ERR_CODE error = ERR_SUCCESS);
SMaterialItemData payStones(User& user, std::int32_t code, int count, ERR_CODE error);  // returns the stack, even at 0

struct Gift {
    Goods goods = Goods::nothing;
    std::int32_t amount = 1, code = 0;
    bool operator==(const Gift&) const = default;

    // Each of these tables has its own numbers for the kinds of goods.
    static Gift ofMail(std::int32_t reward);
    static Gift ofQuest(const QuestReward& reward);
    static Gift ofAchievement(int kind, std::int32_t value);
    static Gift ofAccessTime(int kind, std::int32_t amount);
};
struct Granted {
    std::int32_t total = 0;  // new total of the currency, the experience or the stack
    std::vector<SSoldierData> soldiers{};
    std::vector<SItemData> items{};
    SMaterialItemData stack{};

    SSoldierData soldier() const { return soldiers.empty() ? SSoldierData{} : soldiers.front(); }
    SItemData item() const { return items.empty() ? SItemData{} : items.front(); }
};
Granted grant(World& world, User& user, const Gift& gift);
// Draws the soldier of a summon or the item of a chest; returns any other gift as it is. `alreadyDrawn` are the
// soldiers that the same summon has already brought: see drawSoldier.
Gift drawGift(Dice& dice, const Gift& gift, const std::vector<SSoldierData>& alreadyDrawn = {});

// Refuses the request if there is no room for so many more soldiers and items. The functions below and grant() don't
// check that, so that nothing that was won is lost: a request that must not overfill the inventory calls this first.
void requireRoom(const User& user, int soldiers, int items);
SSoldierData gainSoldier(World& world, User& user, std::int32_t code);
SItemData gainItem(World& world, User& user, std::int32_t code);                       // with random options
SMaterialItemData gainStones(World& world, User& user, std::int32_t code, int count);  // returns the whole stack
void gainExp(World& world, User& user, int exp);                                       // a new level refills the keys
void gainExp(const User& user, SSoldierData& soldier, int exp);  // up to the player's level and the soldier's own cap

// Both refuse the request if the user has no such soldier or item. The reference is valid until the list changes.
SSoldierData& soldierOf(User& user, Key pk, ERR_CODE error = ERR_SOLDIER_ISNOTFOUNT);
SItemData& itemOf(User& user, Key pk, ERR_CODE error = ERR_ITEM_ISNOTFOUNT);
std::vector<SItemData> wornBy(const User& user, Key soldier);

// Removes a soldier for good, with all that it wears, and from the arena defence. Refuses to remove the leader.
DELETE_SOLDIER dismiss(User& user, Key soldier);
// Returns the code of a random soldier of this rank from the collection book. Codes in `alreadyDrawn` are drawn again
// only after all others of that rank.
std::int32_t drawSoldier(Dice& dice, std::uint32_t rank, const std::vector<SSoldierData>& alreadyDrawn = {});

// Without dice, the item gets the first possible options with their lowest values.
SItemData makeItem(std::int32_t code, Key pk, Dice* dice = nullptr);
void setEnchant(SItemData& item, int level);
SSoldierData makeSoldier(std::int32_t code, Key pk, int level, int enchant, int transcend = 0);

// Set the player's level or VIP level, with the least experience for it. Return false if there is no such level.
bool setLevel(User& user, int level);
bool setVipLevel(User& user, int level);

}
