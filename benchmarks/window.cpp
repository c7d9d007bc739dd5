// The time to open and close a window with 200 children.
#include <benchmark/benchmark.h>

#include "engine/camera.h"
#include "engine/layout.h"
#include "engine/world.h"

static void openAndClose(benchmark::State& state) {
    World::reset();
    auto& camera = World::create("Camera_1");
    camera.add<Camera>();
    const auto window = Layout::read("window",
                                     "Body panel 720x460 board\n"
                                     "  Grid grid cell 70x40 across 10\n"
                                     "    0_Row..65_Row button 60x30 card\n"
                                     "      Icon picture 20x20 sword\n"
                                     "      Name label 30x20 \"Name\"\n");
    for (auto _ : state) {
        auto& open = window.object->copy(camera);
        World::step(1 / 30.f);
        open.destroy();
        World::step(1 / 30.f);
    }
}
BENCHMARK(openAndClose)->Name("window/open_close")->Unit(benchmark::kMicrosecond);
