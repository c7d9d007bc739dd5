#include "data/formation_data.h"

#include "data/tables.h"
#include "engine/log.h"

void CFormationData::SetFormation() {
    constexpr int maxWaves = 1000;  // a higher count means that the table is damaged
    for (const auto stage : tables().MemServerDungeonData.keys()) {
        const int count = tables().GetDungeonWaveCount(stage);
        auto& waves = MemFormation[stage];
        waves.assign(count >= 1 && count <= maxWaves ? count : 0, {});
        for (int counter = 0; auto row : tables().GetDungeonMonsterDB(stage)) {
            const int wave = row->MemWave, place = row->MemMonsterPosition, number = counter++;
            if (wave < 1 || wave > std::ssize(waves) || place < 0 || place >= 12) {
                Log::error("table ServerDungeon, stage {}: an enemy is in place {} of wave {}, which doesn't exist",
                           stage, place, wave);
                continue;
            }
            waves[wave - 1][place] = {.MonsterID = static_cast<std::uint32_t>(row->MemMonsterCode),
                                      .Lv = row->MemMonsterLevel,
                                      .Money = static_cast<std::uint32_t>(row->MemDropMoney),
                                      .MapPos = number,
                                      .Boss = row->MemBoss};
        }
    }
}
