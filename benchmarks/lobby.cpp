// The lobby without a graphics card, while its banner slides and its leader speaks. "frame/lobby" should take no longer
// than "frame/draw", and "frame/lobby_step" no longer than "frame/step".
#include <benchmark/benchmark.h>

#include "benchmarks/lobby_fixture.h"
#include "engine/image.h"
#include "features/lobby/banner_slider.h"

namespace {
class Lobby : LobbyFixture {
public:
    Lobby() {
        World::find("Banner")->show();
        banner = World::root().find<CBannerSlider>();
        banner->Init(Image::read(Assets::read("web/Texture_LobbyBannerBG_ja.png").value()), 289, 114, 2, 4);
        leader = World::find("Character");
        for (int i = 0; i < 120; ++i) {
            step();
            Screen::draw();
        }
    }

    void step() {
        banner->RightMove(banner->cell(), 2);
        leader->click()(*leader);
        runFrame();
    }

private:
    Ref<CBannerSlider> banner;
    Ref<Object> leader;
};

void stepAndDraw(benchmark::State& state) {
    Lobby lobby;
    for (auto _ : state) {
        lobby.step();
        Screen::draw();
    }
}
BENCHMARK(stepAndDraw)->Name("frame/lobby")->Unit(benchmark::kMicrosecond);

void step(benchmark::State& state) {
    Lobby lobby;
    for (auto _ : state) lobby.step();
}
BENCHMARK(step)->Name("frame/lobby_step")->Unit(benchmark::kMicrosecond);
}
