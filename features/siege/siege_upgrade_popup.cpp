#include "features/siege/siege_upgrade_popup.h"

#include "data/tables.h"

void CGUISiegeUpgradeEnd_Body::SetData(const Common::sTownUnit& before, const Common::sTownUnit& now) {
    const auto old = tables().GetTownUnitState(before.UnitID, before.Enchant);
    const auto grown = tables().GetTownUnitState(now.UnitID, now.Enchant);
    const std::pair<int, int> stats[] = {
        {old.UnitAtt, grown.UnitAtt}, {old.UnitDef, grown.UnitDef}, {old.UnitHP, grown.UnitHP}};
    for (int i = 0; const auto& [from, to] : stats) lines[i++].set(numberOrEmpty(from), numberOrEmpty(to), to > from);
}

void CNGUISiegeUpgradePopup::Open() {
    UpgradeResultPopup::Open();
    const auto* kind = tables().GetMercenaryData(MemResult.UnitID);
    if (!kind) return;  // opened without an engine
    MemNameText->text(kind->MemName.localized(), MemResult.Enchant ? fmt::format(" +{}", MemResult.Enchant) : "");
    MemStars.set(*kind);
    MemUpgradeEndPopup.SetData(MemBefore, MemResult);
}

static const WindowClass<CNGUISiegeUpgradePopup> known{"CNGUISiegeUpgradePopup"};
