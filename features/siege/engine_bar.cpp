#include "features/siege/engine_bar.h"

#include "data/tables.h"

void EngineBar::set(const Common::sTownUnit& unit) {
    icon.set(Reward::soldier(unit.UnitID), unit.Enchant);
    const auto& kind = *tables().GetMercenaryData(unit.UnitID);
    name->text(kind.MemName.localized());
    info->text(kind.MemStory.localized());
}
