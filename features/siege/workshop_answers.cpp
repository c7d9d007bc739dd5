// Responses for the siege workshop: an engine of either side has gained a level or a rank.
#include "features/siege/siege_upgrade.h"
#include "net/answer.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/open_window.h"

namespace {
using Side = SiegeRules::Side;
CTownUnitManager& engines() { return CTownUnitManager::GetInst(); }

template <class Answered>
void engineUpgraded(const Answered& ack, Side side, int number, auto update) {
    const auto before = engines().unit(side, number);
    update();
    CPlayerManager::GetInst().PlayerGold(ack.ChangeGold);
    if constexpr (requires { ack.MaterialItemPKList; })
        for (std::size_t i = 0; i < std::min(ack.MaterialItemPKList.size(), ack.MaterialItemCountList.size()); ++i)
            ownItems().StoneItemCountSelect(ack.MaterialItemPKList[i], ack.MaterialItemCountList[i]);
    if (auto* workshop = findOpenWindow<CGUISiegeUpgradeWin>("CGUISiegeUpgradeWin"))
        workshop->StartEffect(before, engines().unit(side, number));
}

constexpr auto attacker = [](const auto& ack) {
    engineUpgraded(ack, Side::Siege, ack.SiegeAtkData.siegeatkweapon_code,
                   [&] { engines().SetAttUnitList(ack.SiegeAtkData); });
};
constexpr auto defender = [](const auto& ack) {
    engineUpgraded(ack, Side::Garrison, ack.SiegeDefData.siegedefweapon_code,
                   [&] { engines().SetDefUnitList(ack.SiegeDefData); });
};

const Answer<C2G_SIEGE_ATTACK_ENCHANT_ACK> attackerEnchanted{attacker};
const Answer<C2G_SIEGE_ATTACK_ADVANCE_ACK> attackerPromoted{attacker};
const Answer<C2G_SIEGE_DEFENCE_ENCHANT_ACK> defenderEnchanted{defender};
const Answer<C2G_SIEGE_DEFENCE_ADVANCE_ACK> defenderPromoted{defender};
}
