#include "features/item/growth/growth_effect.h"

#include <utility>

#include "engine/animator.h"
#include "net/server_manager.h"
#include "ui/exit_manager.h"

// In the upgrade windows, nothing but this animation blocks the back key.
bool GrowthEffect::isRunning() { return CExitManager::GetInst().GetCloseFlag(); }

void GrowthEffect::play(Object& on, Routine show) {
    running_.stop();
    server().holdScreen(holds_ = true);
    running_ = on.start(std::move(show));
}

bool GrowthEffect::end() {
    if (!std::exchange(holds_, false)) return false;
    running_.stop();
    server().holdScreen(false);
    return true;
}

until playToEnd(Object& effect) {
    effect.show();
    return {[animator = Ref<Animator>(effect.find<Animator>())] { return !animator || animator->progress() >= 1; }};
}
