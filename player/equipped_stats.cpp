#include "player/equipped_stats.h"

#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

EquippedStats::EquippedStats(const CSoldierDataBase& soldier) {
    using enum Common::eItemStat;
    const auto pk = soldier.MemServerId;
    const auto worn = ownItems().SoliderEquipItemStatValue(pk);
    const auto with = [&](float own, Common::eItemStat flat, Common::eItemStat percent) {
        return own + worn[static_cast<int>(flat)] + own * worn[static_cast<int>(percent)] * 0.01f;
    };
    const int enchant = soldier.MemLevel, level = soldier.MemLevel2;
    const auto rank = soldier.MemMercenaryBase->MemRank;
    attack = with(roster().GetSoldierAttack(pk, enchant, level, rank), eAttack, eAttackPer);
    defence = with(roster().GetSoldierDefence(pk, enchant, level, rank), eDefance, eDefancePer);
    hp = with(roster().GetSoldierMaxHp(pk, enchant, level, rank), eHeath, eHeathPer);
}
