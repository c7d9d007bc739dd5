#include "battle/engine/outfitter.h"

#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/rules/buffs.h"
#include "data/tables.h"
#include "player/content_open_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

namespace {
void addBoardBonuses(Fighter& fighter, int board, int level) {
    using Soldiers = CSoldierDataManager;
    if (level == -1 || board < 0 || board > 2) return;
    const auto tab = static_cast<Common::eFormationTab>(board);
    CBuffManager::FormationAddSt(fighter.outfit,
                                 {Soldiers::GetMainFormationBonus(tab, level), Soldiers::GetFormationVBonus(tab, level),
                                  Soldiers::GetFormationHBonus(tab, level), Soldiers::GetFormationDBonus(tab, level)},
                                 battle().MemBingo[fighter.team()], fighter.MemBattleInfo.FormationPos);
}

void addPassive(Fighter& fighter, std::uint32_t code, bool fromBook) {
    if (!code) return;
    const auto* row = tables().GetPasSkillData(code);
    if (!row) return Log::error("a fighter lacks its passive skill {}: PasSkillData has no row for it", code);
    fighter.passives.push_back({row, fromBook});
}
}

void learnSkills(Fighter& fighter) {
    for (std::size_t slot = 0; slot < fighter.skills.size(); ++slot) {
        const auto code = fighter.record->MemActiveSkill[slot];
        auto& skill = fighter.skills[slot];
        skill.row = code ? tables().GetActSkillData(code) : nullptr;
        skill.strength = skill.row ? tables().GetAcRankData(skill.row->SkillIndex, fighter.record->MemRank) : nullptr;
        if (code && !skill)
            Log::error("a fighter lacks its skill {}: ActSkillData has no row for it, or AcRank has none for rank {}",
                       code, fighter.record->MemRank);
    }
    addPassive(fighter, fighter.record->MemPassiveSkill, false);
}

void outfit(Fighter& fighter) {
    learnSkills(fighter);
    fighter.MemChrStatus.MemSpd = static_cast<float>(fighter.record->MemAttackSpeed);
    if (fighter.team() == Common::Ally) {
        const auto sums = ownItems().SoliderEquipItemStatValue(fighter.MemPkID);
        CBuffManager::ItemAddSt(fighter.outfit, sums);
        fighter.MemChrStatus.MemSpd += sums[static_cast<int>(Common::eItemStat::eAttackSpeed)];
        for (const auto code : ownItems().EquipSkillBookCode(fighter.MemPkID)) addPassive(fighter, code, true);
        const auto board = static_cast<int>(roster().GetFormationTap(dungeonRun().FormationSlot));
        addBoardBonuses(fighter, board, roster().MemSoldierFormationLevel[board]);
    } else {
        const auto opponent = IFrameBattle::current() ? IFrameBattle::current()->mode().opponent : Opponent{};
        // The server decides by IOS_UPDATE whether the equipment of opponents counts.
        const auto soldier = std::ranges::find(opponent.soldiers, fighter.MemPkID, &CServerMatchSoldierData::SoldierPK);
        if (soldier != opponent.soldiers.end() &&
            CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::IOS_UPDATE)) {
            CBuffManager::ItemAddSt(fighter.outfit, soldier->ItemState);
            for (const auto code : soldier->ItemPasSkillCode) addPassive(fighter, code, true);
        }
        addBoardBonuses(fighter, opponent.board, opponent.boardLevel);
    }
    static_cast<Bonuses&>(fighter.MemBuffSt) = fighter.outfit;
}
