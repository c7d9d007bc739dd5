#pragma once
#include <initializer_list>

#include "player/item.h"
#include "player/soldier_data_base.h"

// An entry in the sell popup's list.
struct SellPopupInfo {
    std::int64_t SerID = 0;  // the key of a soldier, or of an item
    bool BtnState = false;   // ticked for sale
};

// Sort orders for the inventory's lists, used as comparisons:
//   std::ranges::sort(soldiers, Common::SoldierRankDownSort{});
namespace Common {
namespace SoldierKeys {
enum Key { isNew, leader, inFormation, rank, enchant, code, job, useTime, attack, attackSpeed, defence, hp, id };
struct Step {
    Key key;
    bool down;
};
constexpr Step up(Key key) { return {key, false}; }
constexpr Step down(Key key) { return {key, true}; }
constexpr Step first(Key flag) { return down(flag); }  // soldiers with this flag come first

// Compares by the first key in which the two soldiers differ. True: `a` comes before `b`.
bool before(const CSoldierDataBase& a, const CSoldierDataBase& b, std::initializer_list<Step> steps);

// The same as a type, for sorting.
template <Step... steps>
struct By {
    bool operator()(const SoldierPtr& a, const SoldierPtr& b) const { return before(*a, *b, {steps...}); }
};

using SoldierRankDownSort = By<first(isNew), first(inFormation), down(rank), down(enchant), up(code), down(id)>;
using SoldierRankDownSort2 = By<first(leader), down(rank), down(enchant), down(id)>;
using SoldierLevelDownSort = By<first(isNew), first(inFormation), down(enchant), down(rank), up(code), down(id)>;
}
using SoldierKeys::SoldierLevelDownSort, SoldierKeys::SoldierRankDownSort, SoldierKeys::SoldierRankDownSort2;

// By type, then the highest grade and level first.
struct CItemSort {
    bool operator()(const CItem& a, const CItem& b) const;
    bool operator()(const ItemPtr& a, const ItemPtr& b) const { return (*this)(*a, *b); }
};

// Like CItemSort, but with equal grade and level the higher code comes first.
struct CItemSort2 {
    bool operator()(const ItemPtr& a, const ItemPtr& b) const;
};

// Orders for the sell popup: the least valuable entries come first. At the end are the soldiers in attack formations,
// and after them the locked soldiers. Each entry must refer to a soldier or an item that the player owns.
struct SellSoldierSort {
    bool operator()(const SellPopupInfo& a, const SellPopupInfo& b) const;
};
struct SellItemSort {
    bool operator()(const SellPopupInfo& a, const SellPopupInfo& b) const;
};

// Not used by the game:
namespace SoldierKeys {
using SoldierRankUpSort = By<first(isNew), first(leader), up(rank), down(enchant), down(id)>;
using SoldierLevelUpSort = By<first(isNew), first(leader), up(enchant), up(id)>;
using SoldierAttackDownSort = By<down(attack), down(rank), down(enchant), down(id)>;
using SoldierAttackUpSort = By<up(attack), up(rank), up(enchant), up(id)>;
using SoldierAttackSpeedDownSort = By<down(attackSpeed), down(rank), down(enchant), down(id)>;
using SoldierAttackSpeedUpSort = By<up(attackSpeed), up(rank), up(enchant), up(id)>;
using SoldierDefenceDownSort = By<down(defence), down(rank), down(enchant), down(id)>;
using SoldierDefenceUpSort = By<up(defence), up(rank), up(enchant), up(id)>;
using SoldierHpDownSort = By<down(hp), down(rank), down(enchant), down(id)>;
using SoldierHpUpSort = By<up(hp), up(rank), up(enchant), up(id)>;
using SoldierEnchantDownSort = By<down(rank), down(enchant), down(id)>;
using SoldierEnchantUpSort = By<up(rank), up(enchant), up(id)>;
using SoldierJobDownSort = By<first(isNew), first(leader), down(job), down(enchant), down(id)>;
using SoldierJobUpSort = By<first(isNew), up(job), up(enchant), up(id)>;
using SoldierUseTimeDownSort = By<first(leader), down(useTime), down(rank), down(enchant), down(job), down(id)>;
using SoldierUseTimeUpSort = By<first(leader), up(useTime), down(rank), down(enchant), down(id)>;
}
}
