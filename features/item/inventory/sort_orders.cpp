#include "features/item/inventory/sort_orders.h"

#include "features/item/inventory_mngr.h"
#include "player/in_formation.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

using namespace Common::SoldierKeys;

namespace {
std::int64_t valueOf(const CSoldierDataBase& soldier, Key key) {
    const auto& kind = *soldier.MemMercenaryBase;
    switch (key) {
        case isNew: return soldier.MemNew;
        case leader: return roster().LeaderYtoN(soldier.MemServerId);
        case inFormation: return isInAttackFormation(soldier.MemServerId);
        case rank: return kind.MemRank;
        case enchant: return soldier.MemLevel;
        case code: return kind.MemCode;
        case job: return static_cast<int>(kind.MemType);
        case useTime: return soldier.MemUseTime;
        case attack: return kind.MemAttack;
        case attackSpeed: return kind.MemAttackSpeed;
        case defence: return kind.MemDefence;
        case hp: return kind.MemHp;
        case id: break;
    }
    return soldier.MemServerId;
}

const CBaseItem& kindOf(const CItem& item) { return item.BaseItem ? *item.BaseItem : CItem::none; }
}

bool Common::SoldierKeys::before(const CSoldierDataBase& a, const CSoldierDataBase& b,
                                 std::initializer_list<Step> steps) {
    for (auto [key, down] : steps)
        if (const auto x = valueOf(a, key), y = valueOf(b, key); x != y) return down ? x > y : x < y;
    return false;
}

bool Common::SellSoldierSort::operator()(const SellPopupInfo& a, const SellPopupInfo& b) const {
    const auto& locks = inventory().MemLockList;
    const bool locked = locks.contains(a.SerID);
    if (locked != locks.contains(b.SerID)) return !locked;
    const auto x = roster().FindSoldierPKData(a.SerID), y = roster().FindSoldierPKData(b.SerID);
    if (!locked && valueOf(*x, inFormation) != valueOf(*y, inFormation)) return !valueOf(*x, inFormation);
    return before(*x, *y, {up(rank), up(enchant), down(code), up(id)});
}

bool Common::CItemSort::operator()(const CItem& a, const CItem& b) const {
    const auto &x = kindOf(a), &y = kindOf(b);
    if (x.Type != y.Type) return x.Type < y.Type;
    if (x.Grade != y.Grade) return x.Grade > y.Grade;
    if (a.Level != b.Level) return a.Level > b.Level;
    return x.Code != y.Code ? x.Code < y.Code : a.ItemPk < b.ItemPk;
}

bool Common::CItemSort2::operator()(const ItemPtr& a, const ItemPtr& b) const {
    const auto &x = kindOf(*a), &y = kindOf(*b);
    return std::tie(x.Type, y.Grade, b->Level, y.Code, a->ItemPk) <
           std::tie(y.Type, x.Grade, a->Level, x.Code, b->ItemPk);
}

bool Common::SellItemSort::operator()(const SellPopupInfo& a, const SellPopupInfo& b) const {
    const auto one = ownItems().GetItem(a.SerID), other = ownItems().GetItem(b.SerID);
    const auto &x = kindOf(*one), &y = kindOf(*other);
    return std::tie(x.Grade, x.Type, one->Level, y.Code, a.SerID) <
           std::tie(y.Grade, y.Type, other->Level, x.Code, b.SerID);
}
