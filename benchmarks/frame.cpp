// The time that a frame takes without a graphics card. "frame/blend" is the reference for other benchmarks.
#include <benchmark/benchmark.h>

#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/image.h"
#include "engine/screen.h"
#include "engine/tween.h"
#include "engine/widgets.h"
#include "engine/world.h"

namespace {
// A screen of 1280 × 720 in memory, with one camera on which a unit is a pixel.
class Canvas {
public:
    Canvas() {
        Assets::setFolders({}, std::filesystem::temp_directory_path() / "hearthmarch-bench");
        Screen::open({.window = false});
        World::reset();
        World::create("Camera").add<Camera>().size = 360;
    }
    ~Canvas() {
        World::reset();
        Screen::close();
    }

    Object& picture(const char* name, vec2 size, vec2 place = {}) {
        auto& object = put(size, place);
        object.add<Picture>().name(name);
        return object;
    }
    Object& label(int number, vec2 place) {
        auto& object = put({120, 30}, place);
        object.add<Label>().text("Lv.", number, " 勇者");
        return object;
    }

private:
    Object& put(vec2 size, vec2 place) {
        auto& object = World::find("Camera")->create("Widget");
        object.size(size);
        object.place(place.x, place.y);
        return object;
    }
};

// Adds 200 pictures, whose total area is four times that of the screen, and 100 labels. Every tenth widget moves.
void addWidgets(Canvas& canvas) {
    int count = 0;
    const auto animateSome = [&](Object& object) {
        if (count++ % 10) return;
        auto& motion = object.add<Motion>();
        motion.kind = Motion::Kind::move;
        motion.to = {20, 10, 0};
        motion.loop = true;
    };
    const auto cell = [](int i) { return vec2(i % 10 - 4.5f, i / 10 % 10 - 4.5f) * vec2(120, 60); };
    const char* const names[] = {"card", "button_gold", "pill", "🐺"};
    for (int i = 0; i < 200; ++i) animateSome(canvas.picture(names[i % 4], {144, 128}, cell(i)));
    for (int i = 0; i < 100; ++i) animateSome(canvas.label(i, cell(i)));
    World::step(0);
}

void step(benchmark::State& state) {
    Canvas canvas;
    addWidgets(canvas);
    for (auto _ : state) World::step(1 / 60.f);
}
BENCHMARK(step)->Name("frame/step")->Unit(benchmark::kMicrosecond);

void draw(benchmark::State& state) {
    Canvas canvas;
    addWidgets(canvas);
    Screen::draw();
    for (auto _ : state) {
        World::step(1 / 60.f);  // takes a thousandth of the drawing time; without it nothing would move
        Screen::draw();
    }
}
BENCHMARK(draw)->Name("frame/draw")->Unit(benchmark::kMicrosecond);

void blend(benchmark::State& state) {
    Canvas canvas;
    auto veil = std::make_shared<Image>(1280, 720);
    std::ranges::fill(veil->pixels, 0x80406080);
    canvas.picture("", Screen::size()).get<Picture>()->image(veil);
    Screen::draw();
    for (auto _ : state) Screen::draw();
}
BENCHMARK(blend)->Name("frame/blend")->Unit(benchmark::kMicrosecond);
}
