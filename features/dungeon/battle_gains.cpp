#include "features/dungeon/battle_gains.h"

#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "player/soldier_data_manager.h"

void updateFighters(const std::vector<SSoldierData>& fighters, Grown grown) {
    std::size_t index = 0;
    for (auto& record : fighters) {
        const auto soldier = roster().FindSoldierPKData(record.soldier_pk);
        if (!soldier) {
            Log::note("the battle's result names the soldier {}, which the player doesn't own", record.soldier_pk);
            continue;
        }
        const auto& row = *soldier->MemMercenaryBase;
        const auto* fighter = battle().find(record.soldier_pk);
        battle().SetClearExpSoldier(index++, {.maxLv = CSoldierDataManager::basemaxlevel + 2 * soldier->MemTranscend,
                                              .IconImg = row.MemTexture,
                                              .Name = std::string(row.MemName.localized()),
                                              .OldExp = soldier->MemExp2,
                                              .NewExp = static_cast<std::uint32_t>(record.exp),
                                              .Rank = row.MemRank,
                                              .fallen = fighter && !fighter->alive()});
        soldier->MemLevel2 = record.level;
        soldier->MemExp2 = record.exp;
        soldier->MemTranscend = record.transcend;
        if (grown == Grown::level) continue;
        soldier->MemLevel = record.enchant;
        soldier->MemExp = record.enchantexp;
    }
}

void startBattleReward() {
    if (auto* frame = IFrameBattle::awaitingResponse(Common::eSceneID::Frame_Battle)) frame->StartBattleReward();
}
