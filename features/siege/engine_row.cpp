#include "features/siege/engine_row.h"

void EngineRow::set(const MatchEngines& engines) {
    for (int place = 0; auto& engine : engines) {
        auto& card = MemUnits[place++];
        card.set(Reward::soldier(engine.UnitCode));
        if (engine.UnitCode && engine.Enchant >= 1) card.enchant->text("+", engine.Enchant);
    }
}
