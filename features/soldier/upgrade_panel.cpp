#include "features/soldier/soldier_upgrade.h"

#include "features/item/inventory_mngr.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
bool hasGold(std::uint32_t cost) { return std::cmp_greater_equal(player().Gold, cost); }
}

SoldierPtr ISoldierUpgradeLeftWin::findSoldier(std::int64_t pk) { return roster().FindSoldierPKData(pk); }

SoldierPtr ISoldierUpgradeLeftWin::fill(SoldierCard& slot, std::int64_t& pk) {
    auto soldier = findSoldier(pk);
    soldier ? slot.set(*soldier) : slot.setEmpty("place_soldier");
    if (!soldier) pk = 0;
    return soldier;
}

bool ISoldierUpgradeLeftWin::isLeader(std::int64_t pk) { return roster().LeaderYtoN(pk); }

bool ISoldierUpgradeLeftWin::refuseProtected(std::int64_t pk, int title, int leaderText) {
    const bool locked = inventory().MemLockList.contains(pk);
    if (isLeader(pk))
        notice(title, leaderText);
    else if (locked)
        windows().OpenWindow("CGUICharGrowth_UI_Lock_Popup");
    return isLeader(pk) || locked;
}

bool ISoldierUpgradeLeftWin::refuseDefender(std::int64_t pk, int title) {
    const auto flags = roster().CheckDefencePKCheck(pk);
    const bool arena = flags[0], town = flags[1] || flags[2];
    if (arena || town) notice(title, arena && town ? 1895 : arena ? 1894 : 1893);
    return arena || town;
}

bool ISoldierUpgradeLeftWin::refuseWithoutGold(std::uint32_t cost) {
    if (!hasGold(cost)) navi().PopupOpen(Common::eNaviPopUpType::Glod);
    return !hasGold(cost);
}

void ISoldierUpgradeLeftWin::showGold(std::uint32_t cost, std::optional<std::int64_t> shown) {
    MemCost.set(Price::gold, shown.value_or(cost), hasGold(cost));
}

void ISoldierUpgradeLeftWin::ask(int text, std::function<void()> confirmed) {
    constexpr int areYouSure = 2115;
    question(areYouSure, GetString(text), 836, [this, confirmed] {
        confirmed();
        window.SetUpdateScroll();
    });
}

void ISoldierUpgradeLeftWin::refresh() {
    UpdateInfo();
    window.sortList();
}
