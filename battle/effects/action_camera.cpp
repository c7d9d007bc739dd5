#include "battle/effects/trigger_manager.h"
#include "engine/log.h"

void CTriggerManager::Update() {
    if (CamRoot) runQueues();
}
bool CTriggerManager::BattleCameraEffect(CBattleChr&, bool, bool, bool) { return notBuiltYet("cut-in cameras"), true; }
bool CTriggerManager::IsEffectCam() const { return false; }
void CTriggerManager::StartEndBattleEffect(CBattleChr&) {
    notBuiltYet("the view of the victory");
    MemEndBattle = Common::eEndBattleEffect::Reward;
}
