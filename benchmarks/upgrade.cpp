// Opens and closes the upgrade window with 300 soldiers, without drawing. This should take at most twice as long as
// "frame/blend".
#include <benchmark/benchmark.h>

#include "benchmarks/lobby_fixture.h"
#include "features/soldier/upgrade_open_type.h"
#include "player/soldier_data_manager.h"

namespace {
class Upgrade : LobbyFixture {
public:
    Upgrade() {
        std::vector<std::int32_t> codes;
        for (auto& [pk, soldier] : roster().MemSoldierData) codes.push_back(soldier->MemMercenaryBase->MemCode);
        roster().MemMaxSoldierCount = 300;
        for (int i = 0; !roster().CheckMaxCount(); ++i)
            roster().InputData(1'000'000 + i, codes[i % codes.size()], false, 1 + i % 20, false, i % 30);
    }

    // The window opens for a certain soldier: so its list is sorted twice, and each row calculates what its soldier
    // would add to the upgrade.
    void openAndClose() {
        windows().OpenWindow("CGUISoldierUpgrade", CSoldierUpgradeOpenType{.pk = 1'000'000});
        runFrame();
        windows().ClouseWindow("CGUISoldierUpgrade");
    }
};

void open(benchmark::State& state) {
    Upgrade upgrade;
    for (auto _ : state) upgrade.openAndClose();
}
BENCHMARK(open)->Name("window/upgrade")->Unit(benchmark::kMicrosecond);
}
