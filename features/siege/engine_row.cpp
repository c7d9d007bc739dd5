#include "features/siege/engine_row.h"

void EngineRow::set(const MatchEngines& engines) {
    for (int place = 0; auto& engine : engines) MemUnits[place++].set(Reward::soldier(engine.UnitCode), engine.Enchant);
}
