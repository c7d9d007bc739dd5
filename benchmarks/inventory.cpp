// Opens and closes the inventory with 300 soldiers and 500 items, without drawing. This should take at most twice as
// long as "frame/blend".
#include <benchmark/benchmark.h>

#include "benchmarks/lobby_fixture.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

namespace {
struct FullInventory : LobbyFixture {
    FullInventory() {
        constexpr int soldiers[] = {1015, 1054, 1044, 1024, 1033, 1063, 1083, 1163, 2072, 2091};
        constexpr int items[] = {10002, 10003, 10022, 20003, 20022, 20032, 30012, 30023, 40011, 40022};
        roster().MemMaxSoldierCount = 300;
        ownItems().ItemInvenCount = 500;
        for (int i = 0; roster().MemSoldierData.size() < 300; ++i)
            roster().InputData_First(
                {.soldier_pk = 10'000 + i, .soldier_code = soldiers[i % 10], .level = 1, .enchant = i % 7});
        for (int i = 0; ownItems().MemItemDataList.size() < 500; ++i)
            ownItems().AddNewItem({.item_pk = 20'000 + i, .item_code = items[i % 10]}, false);
    }

    void openAndClose() {
        windows().OpenWindow("CGUIInventoryWin");
        runFrame();
        windows().CloseWindow();
    }
};

void openAndClose(benchmark::State& state) {
    FullInventory inventory;
    for (auto _ : state) inventory.openAndClose();
}
BENCHMARK(openAndClose)->Name("window/inventory")->Unit(benchmark::kMicrosecond);
}
