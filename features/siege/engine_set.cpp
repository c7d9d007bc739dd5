#include "features/siege/engine_set.h"

#include "features/siege/engine_row.h"

void EngineSet::set(const MatchEngines& engines, const Tapped& tapped) {
    for (int place = 0; auto& engine : engines) {
        auto& card = MemUnits[place++];
        showEngine(card, {.UnitID = static_cast<std::uint32_t>(engine.UnitCode), .Enchant = engine.Enchant});
        card.onClick(engine.UnitCode && tapped ? OnClick([=] { tapped(engine); }) : OnClick());
    }
}
