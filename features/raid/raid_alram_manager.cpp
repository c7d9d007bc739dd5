#include "features/raid/raid_alram_manager.h"

#include "engine/clock.h"

namespace {
constexpr float shows = 3, slidesIn = 0.55f, slidesOut = 1;
constexpr float below = -387, inView = -332;

const ComponentClass<CRaidAlramManager> alarm{"CRaidAlramManager"};
}

void CRaidAlramManager::SetAlram(std::string title) { MemAlramList.push_back(std::move(title)); }

void CRaidAlramManager::start() { object().place(0, below); }

void CRaidAlramManager::update() {
    if (MemTimer <= 0) {
        if (MemAlramList.empty()) return;
        MemTitle->text(MemAlramList.front());
        MemAlramList.pop_front();
        MemTimer = shows;
    }
    const float part = std::min((shows - MemTimer) / slidesIn, MemTimer / slidesOut);
    object().place(0, glm::mix(below, inView, std::clamp(part, 0.f, 1.f)));
    MemTimer -= Clock::realDt();
    if (MemTimer <= 0) object().place(0, below);  // exactly, however long the frame was
}
