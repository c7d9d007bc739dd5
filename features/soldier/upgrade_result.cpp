// The part of the upgrade window that shows results.
#include "features/soldier/soldier_upgrade.h"
#include "features/soldier/upgrade_end_popup.h"
#include "features/soldier/upgrade_scene.h"
#include "player/soldier_data_manager.h"

namespace {
std::uint32_t codeOf(std::int64_t pk) {
    const auto soldier = roster().FindSoldierPKData(pk);
    return soldier ? soldier->MemMercenaryBase->MemCode : 0;
}
}

// Called before the roster changes, since the scene shows the soldiers as they were.
void CGUISoldierUpgrade::ViewClear() {
    if (MemTabState == Tab::None) return;
    const UpgradeKind operations[] = {UpgradeKind::enchant,
                                      evolution.SelectMatPK > 0 ? UpgradeKind::awakening : UpgradeKind::evolution,
                                      UpgradeKind::combine, UpgradeKind::transcendence};
    const auto [first, second] = panel().actors();
    MemEffectObj = UpgradeScene::create(operations[static_cast<int>(MemTabState)], codeOf(first), codeOf(second));
}

// The panel keeps its choice while the scene covers it. The popup clears it when it closes, by opening the tab again.
void CGUISoldierUpgrade::StartEffect(int code, int suc) {
    auto* popup = CNGUISoldierUpreadeEndPopup::find();
    if (!MemEffectObj || !popup) {  // without the popup, nothing would end the scene
        if (MemEffectObj) MemEffectObj->object().destroy();
        if (MemTabState != Tab::None) openTab(MemTabState);
        return SetBluckPanel(false);
    }
    popup->play(*MemEffectObj, code, suc);
}

void CGUISoldierUpgrade::StartSucEffect() {
    auto* popup = CNGUISoldierUpreadeEndPopup::find();
    if (!MemEffectObj || !popup) return;
    MemEffectObj->celebrate(popup->GetResultRank());
    popup->StartTween();
}
