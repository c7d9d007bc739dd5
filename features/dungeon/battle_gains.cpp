#include "features/dungeon/battle_gains.h"

#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "player/soldier_data_manager.h"

void growFighters(const std::vector<SSoldierData>& fighters, Grown what) {
    std::size_t place = 0;
    for (auto& now : fighters) {
        const auto soldier = roster().FindSoldierPKData(now.soldier_pk);
        if (!soldier) {
            Log::note("the soldier {} has fought, but is not the player's", now.soldier_pk);
            continue;
        }
        const auto& row = *soldier->MemMercenaryBase;
        battle().SetClearExpSoldier(place++, {.maxLv = CSoldierDataManager::basemaxlevel + 2 * soldier->MemTranscend,
                                              .IconImg = row.MemTexture,
                                              .Name = std::string(row.MemName.now()),
                                              .OldExp = soldier->MemExp2,
                                              .NewExp = static_cast<std::uint32_t>(now.exp),
                                              .Rank = row.MemRank});
        soldier->MemLevel2 = now.level;
        soldier->MemExp2 = now.exp;
        soldier->MemTranscend = now.transcend;
        if (what == Grown::level) continue;
        soldier->MemLevel = now.enchant;
        soldier->MemExp = now.enchantexp;
    }
}

void startBattleReward() {
    if (auto* frame = IFrameBattle::awaitingAnswer(Common::eSceneID::Frame_Battle)) frame->StartBattleReward();
}
