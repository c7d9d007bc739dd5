#include "features/raid/raid_alram_manager.h"

#include "battle/engine/frame_battle.h"
#include "engine/clock.h"

namespace {
constexpr float showTime = 3, slideInTime = 0.55f, slideOutTime = 1;
constexpr float hiddenY = -387, visibleY = -332;

const ComponentClass<CRaidAlramManager> alarm{"CRaidAlramManager"};
}

void CRaidAlramManager::SetAlram(std::string title) { MemAlramList.push_back(std::move(title)); }

void CRaidAlramManager::start() { object().place(0, hiddenY); }

void CRaidAlramManager::update() {
    // In a battle, the banner would cover the names of the skills. Afterwards, the lobby shows that there are beasts.
    if (IFrameBattle::current()) {
        MemAlramList.clear();
        MemTimer = 0;
        return object().place(0, hiddenY);
    }
    if (MemTimer <= 0) {
        if (MemAlramList.empty()) return;
        MemTitle->text(MemAlramList.front());
        MemAlramList.pop_front();
        MemTimer = showTime;
    }
    const float visible = std::min((showTime - MemTimer) / slideInTime, MemTimer / slideOutTime);
    object().place(0, glm::mix(hiddenY, visibleY, std::clamp(visible, 0.f, 1.f)));
    MemTimer -= Clock::realDt();
    if (MemTimer <= 0) object().place(0, hiddenY);  // exactly, however long the frame was
}
