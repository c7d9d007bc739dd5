#include "features/dungeon/battle_gains.h"

#include "app/frame_manager.h"
#include "battle/battle_manager.h"
#include "player/soldier_data_manager.h"

void growFighters(const std::vector<SSoldierData>& fighters, Grown what) {
    auto& results = CBattleManager::GetInst().MemClearExpSoldier;
    int place = 0;
    for (auto& now : fighters) {
        const auto soldier = CSoldierDataManager::GetInst().FindSoldierPKData(now.soldier_pk);
        if (!soldier) {
            Log::note("the soldier {} has fought, but is not the player's", now.soldier_pk);
            continue;
        }
        const auto& row = *soldier->MemMercenaryBase;
        if (place < std::ssize(results))
            results[place++] = {.name = std::string(row.MemName.now()),
                                .maxLevel = CSoldierDataManager::basemaxlevel + 2 * soldier->MemTranscend,
                                .icon = row.MemTexture,
                                .oldExp = soldier->MemExp2,
                                .newExp = static_cast<std::uint32_t>(now.exp),
                                .rank = row.MemRank};
        soldier->MemLevel2 = now.level;
        soldier->MemExp2 = now.exp;
        soldier->MemTranscend = now.transcend;
        if (what == Grown::level) continue;
        soldier->MemLevel = now.enchant;
        soldier->MemExp = now.enchantexp;
    }
}

void startBattleReward() {
    if (CFrameManager::GetInst().GetNowSceneID() == Common::eSceneID::Frame_Battle)
        notBuiltYet("the result of a won battle");
}
