#include "features/quest/asscess_time_manager.h"

#include "app/news.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/log.h"

void CAsscessTimeManager::Reset() {
    MemAsscessTime = MemGetReward = 0;
    notBuiltYet("the marks in the open window of rewards for time online");
}

void CAsscessTimeManager::Update() { MemAsscessTime += Clock::realDt(); }

bool CAsscessTimeManager::GetAccessRewardState() const {
    for (int i = 0; i < 5; ++i) {
        const auto* step = COtherXMLParser::GetInst().MemAccessTimeRewardData.find(i + 1);
        if (step && !(MemGetReward >> i & 1) && step->Time <= MemAsscessTime) return true;
    }
    return false;
}

static const Listener eachFrame{News::frameRan, [] { CAsscessTimeManager::GetInst().Update(); }, 3};
