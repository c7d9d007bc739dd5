#include "features/siege/town_engines.h"

void TownEngines::set(const MatchEngines& engines, const Tapped& tapped) {
    for (int place = 0; auto& engine : engines) {
        auto& card = MemUnits[place++];
        card.set(Reward::soldier(engine.UnitCode), engine.Enchant);
        card.onClick(engine.UnitCode && tapped ? OnClick([=] { tapped(engine); }) : OnClick());
    }
}
