#include "features/quest/event_manager.h"
#include "tests/data/samples.h"

using namespace std::chrono_literals;

TEST(OwnRows, ShopUsesTheRowsOfTheRunningEvent) {
    const auto& tables = loadGame();
    const DateTime start(2024, 5, 5, 12);
    events().MemEventList = {{EVENT_TYPE::SHOP, start, start + 1h, 2.9f}};
    for (auto [time, event] : {std::pair{start - 1s, 1u}, {start, 2u}, {start + 1h, 1u}}) {
        CTimeManager::GetInst().DestroyInst();
        CTimeManager::GetInst().SetServerTime(time.ticks);
        EXPECT_EQ(tables.GetShopData(4).at(0)->EventCode, event);
    }
    events().DestroyInst();
}
