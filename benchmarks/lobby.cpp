// The lobby's frame without a graphics card, with its banner sliding and its leader speaking. Its limits are those of
// "frame/draw" and "frame/step".
#include <benchmark/benchmark.h>

#include "app/frame_manager.h"
#include "app/time_manager.h"
#include "data/load.h"
#include "data/string_manager.h"
#include "engine/assets.h"
#include "engine/image.h"
#include "engine/screen.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "features/lobby/banner_slider.h"
#include "player/player_manager.h"
#include "tests/game/player.h"
#include "ui/window_manager.h"

namespace {
class Lobby {
public:
    Lobby() {
        Assets::folders({}, std::filesystem::temp_directory_path() / "hearthmarch-bench");
        loadData(Assets::content());
        Label::texts([](int id) { return std::pair(GetString(id), CStringManager::GetInst().GetStringSize(id)); });
        Screen::open({.window = false});
        World::reset();
        Assets::builtin<Object>("scenes/lobby")->child("UI Root")->copy(World::root());
        CStringManager::GetInst().Init(Common::eStringType::ja);
        logIn();
        CPlayerManager::GetInst().MemOpenAttendce = false;
        CFrameManager::GetInst().ChangeSceneID(Common::eSceneID::Frame_Lobby, false, Common::eSceneEffectType::NotFade,
                                               0);
        while (CFrameManager::GetInst().ChangingScene()) move();

        World::find("Banner")->show();
        banner = World::root().find<CBannerSlider>();
        banner->Init(Image::read(Assets::read("web/Texture_LobbyBannerBG_ja.png").value()), 289, 114, 2, 4);
        leader = World::find("Character");
        for (int i = 0; i < 120; ++i) step(), Screen::draw();
    }
    ~Lobby() {
        CFrameManager::GetInst().DestroyInst();
        World::reset();
        Screen::close();
    }

    void step() {
        banner->RightMove(banner->cell(), 2);
        leader->click()(*leader);
        move();
    }

private:
    static void move() {
        INGUIWinMgr::GetInst().INGUIWinMgrUpdate();
        CFrameManager::GetInst().UpdateFrame();
        CTimeManager::GetInst().Update();
        World::step(1 / 60.f);
    }

    Ref<CBannerSlider> banner;
    Ref<Object> leader;
};

void whole(benchmark::State& state) {
    Lobby lobby;
    for (auto _ : state) lobby.step(), Screen::draw();
}
BENCHMARK(whole)->Name("frame/lobby")->Unit(benchmark::kMicrosecond);

void step(benchmark::State& state) {
    Lobby lobby;
    for (auto _ : state) lobby.step();
}
BENCHMARK(step)->Name("frame/lobby_step")->Unit(benchmark::kMicrosecond);
}
