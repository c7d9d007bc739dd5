#include "features/siege/siege_upgrade_popup.h"

#include "data/tables.h"

void CNGUISiegeUpgradePopup::Open() {
    StagePopup::Open();
    const auto* kind = tables().GetMercenaryData(MemResult.UnitID);
    if (!kind) return;
    MemNameText->text(kind->MemName.now(), MemResult.Enchant ? fmt::format(" +{}", MemResult.Enchant) : "");
    MemStars.set(*kind);
    const auto before = tables().GetTownUnitState(MemBefore.UnitID, MemBefore.Enchant);
    const auto now = tables().GetTownUnitState(MemResult.UnitID, MemResult.Enchant);
    const auto set = [](ResultLine& line, int was, int is) { line.set(wholeOrEmpty(was), wholeOrEmpty(is), is > was); };
    set(MemLines[0], before.UnitAtt, now.UnitAtt);
    set(MemLines[1], before.UnitDef, now.UnitDef);
    set(MemLines[2], before.UnitHP, now.UnitHP);
}

int CNGUISiegeUpgradePopup::rank() const {
    const auto* kind = tables().GetMercenaryData(MemResult.UnitID);
    return kind ? static_cast<int>(kind->MemRank) : 0;
}

static const WindowClass<CNGUISiegeUpgradePopup> known{"CNGUISiegeUpgradePopup"};
