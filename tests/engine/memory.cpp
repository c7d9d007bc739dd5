#include <gtest/gtest.h>
#include <malloc.h>

#include "engine/camera.h"
#include "engine/layout.h"
#include "engine/screen.h"
#include "engine/widgets.h"
#include "engine/world.h"

// Opens and closes ten thousand windows, and draws some. Afterwards none of their objects, pictures or other memory may
// be left.
TEST(Memory, ClosedWindowsFreeTheirMemory) {
    World::reset();
    Screen::open({.window = false, .width = 64, .height = 36});
    auto& camera = World::create("Camera_1");
    camera.add<Camera>();
    const auto window = Layout::read("window",
                                     "Body panel 20x10 board fade 0..1 0.1s\n"
                                     "  0_Row..4_Row button 6x4 card\n"
                                     "    Name label 6x4 \"Name\"\n"
                                     "  List list 10x10\n"
                                     "    Grid grid\n"
                                     "    Bar row 5x5 bar\n");
    std::size_t used = 0, slots = 0;
    for (int round = 0; round <= 11000; ++round) {
        auto& open = window.object->copy(camera);
        open.child("Body/0_Row/Name")->get<Label>()->text("Lv.", round % 100);
        open.start([]() -> Routine { co_await seconds(60); }());
        World::step(1 / 30.f);
        if (round % 10 == 0) Screen::draw();
        open.destroy();
        World::step(1 / 30.f);
        if (round == 1000) {
            used = mallinfo2().uordblks;
            slots = World::create("Probe").handle().slot;
        }
    }
    EXPECT_LT(mallinfo2().uordblks, used + 50'000);
    EXPECT_LE(World::create("Probe").handle().slot, slots + 1);
    Screen::close();
    World::reset();
}
