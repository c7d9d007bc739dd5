#include "features/item/growth/growth_effect.h"

#include <utility>

#include "engine/animator.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "ui/exit_manager.h"

namespace {
void hold(bool on) {
    CPlayerManager::GetInst().ItemUpgradeStart(on);
    CExitManager::GetInst().SetCloseFlag(on);
    server().m_PauseReconnect = on;
}
}

bool GrowthEffect::runs() { return CPlayerManager::GetInst().ItemUpgradeStart(); }

void GrowthEffect::play(Object& on, Routine show) {
    running_.stop();
    hold(holds_ = true);
    running_ = on.start(std::move(show));
}

bool GrowthEffect::end() {
    if (!std::exchange(holds_, false)) return false;
    running_.stop();
    hold(false);
    return true;
}

until played(Object& effect) {
    effect.show();
    return {[animator = Ref<Animator>(effect.find<Animator>())] { return !animator || animator->progress() >= 1; }};
}
