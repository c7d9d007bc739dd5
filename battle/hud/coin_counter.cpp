#include "battle/hud/coin_counter.h"

#include "battle/effects/effect_manager.h"
#include "battle/effects/trigger_manager.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/tween.h"

void CoinCounter::collect(vec3 from, int amount) {
    waiting.push_back({amount});
    const auto* field = director().MemCamChr.get();
    auto* coin = field && icon->visible() ? spawnEffect("sfx-ui@coinget", *icon, 0.8f) : nullptr;
    if (!coin) return;
    coin->worldPlace(Camera::of(*icon)->toWorld(field->toScreen(from)));
    tween(*coin).move(vec3(0), 0.3f).ease(sineIn).real();
}

void CoinCounter::add(int amount) { label->text(count += amount); }

// Adds at most one coin a frame.
void CoinCounter::Update() {
    for (auto coin = waiting.begin(); coin != waiting.end(); ++coin) {
        if ((coin->MemSec -= Clock::dt()) > 0) continue;
        add(coin->MemMoney);
        waiting.erase(coin);
        spawnEffect("sfx-ui@coinget2", *icon, 5);
        return;
    }
}
