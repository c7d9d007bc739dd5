#include "player/soldier_order.h"

#include "player/soldier_data_manager.h"

bool SoldierOrder::operator()(const SoldierPtr& x, const SoldierPtr& y) const {
    const auto sortKey = [&](const CSoldierDataBase& soldier) {
        const std::int64_t rank = soldier.MemMercenaryBase->MemRank, enchant = soldier.MemLevel;
        return std::tuple(!fallenLast || soldier.MemBurningHP > 0,
                          first && roster().FindFormation(soldier.MemServerId, *first), enchantFirst ? enchant : rank,
                          enchantFirst ? rank : enchant, -std::int64_t{soldier.MemMercenaryBase->MemCode},
                          veteranFirst ? soldier.MemLevel2 : 0, soldier.MemServerId);
    };
    return sortKey(*x) > sortKey(*y);
}

// Not called by the game

using enum eMercenaryType;

namespace {
int compareByPreference(eMercenaryType best, eMercenaryType worst, eMercenaryType x, eMercenaryType y) {
    return x == best ? 1 : x == worst || y == best ? -1 : 0;
}
int comparePair(eMercenaryType better, eMercenaryType worse, eMercenaryType x, eMercenaryType y) {
    return x == better && y == worse ? 1 : x == worse && y == better ? -1 : 0;
}
}

int Common::CSoldierFomationSort_TypeAttack(eMercenaryType x, eMercenaryType y) {
    if (x == y) return 0;
    if (const int order = compareByPreference(Dealer, Tanker, x, y)) return order;
    return y == Tanker ? 1 : comparePair(Balance, Supporter, x, y);
}

int Common::CSoldierFomationSort_TypeBalance(eMercenaryType x, eMercenaryType y) {
    return compareByPreference(Balance, Tanker, x, y);
}

int Common::CSoldierFomationSort_TypeDefence(eMercenaryType x, eMercenaryType y) {
    const int order = compareByPreference(Tanker, Dealer, x, y);
    return order ? order : comparePair(Balance, Supporter, x, y);
}

int Common::CSoldierFomationSort_TypeSupport(eMercenaryType x, eMercenaryType y) {
    const int order = compareByPreference(Supporter, Dealer, x, y);
    return order ? order : comparePair(Balance, Tanker, x, y);
}
