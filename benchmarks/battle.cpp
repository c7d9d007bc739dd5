// Five soldiers fight a boss stage by themselves, in the real scene with its HUD.
#include <benchmark/benchmark.h>

#include "app/define.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/frame_battle.h"
#include "benchmarks/lobby_fixture.h"
#include "data/formation_data.h"
#include "data/tables.h"
#include "engine/prefs.h"
#include "engine/random.h"
#include "features/dungeon/loading.h"
#include "player/soldier_data_manager.h"

namespace {
class Battle : LobbyFixture {
public:
    Battle() {
        Define::BATTLE_CAM_BASE_SIZE = 1;
        World::scenes({"intro", "path", "title", "lobby", "load", "battle"});
        Prefs::set("AutoSkill", 1);
        Formation formation{};
        for (std::int64_t key = 9000;
             auto [place, code] : {std::pair(1, 1056), {0, 1076}, {5, 1016}, {6, 1026}, {8, 1046}}) {
            const CSoldierDataBase soldier{tables().GetMercenaryData(code), ++key, 10, 0, 40};
            roster().ChangeSoldier(key, std::make_shared<CSoldierDataBase>(soldier));
            formation[place] = key;
        }
        roster().SetFormation(Common::eFormationSlot::Dungeon, formation);
        CFormationData::GetInst().SetFormation();
    }
    ~Battle() { leave(); }

    void begin() {
        leave();
        Random::seed(1);
        dungeonRun().SelectDungeon = 1306010;
        player().MemClearDungoenData[1306010];  // marks the stage as won, so that no dialogue waits for a tap
        change<CFrameLoad_Battle>();
        while (!IFrameBattle::current() || frames().ChangingScene()) step();
    }
    static void step() { runFrame(1 / 30.f); }
    static bool isOver() { return IFrameBattle::current()->IsEndGame(); }

private:
    template <class Frame>
    static void change() {
        frames().ChangeSceneClass<Frame>(Common::eSceneID::Frame_Load, false, Common::eSceneEffectType::NotFade, 0, 0);
        while (frames().ChangingScene()) step();
    }
    static void leave() {
        struct EmptyFrame : IFrameBase {};
        if (IFrameBattle::current()) change<EmptyFrame>();
    }
};

// times_real: seconds of battle for each second of processor time. It should be at least 1,000.
void story(benchmark::State& state) {
    Battle battle;
    double simulatedSecs = 0;
    for (auto _ : state) {
        state.PauseTiming();
        battle.begin();
        state.ResumeTiming();
        for (; !battle.isOver(); simulatedSecs += 1 / 30.) battle.step();
    }
    state.counters["times_real"] = benchmark::Counter(simulatedSecs, benchmark::Counter::kIsRate);
    state.counters["waves"] = CBattleManager::GetInst().MemNowWave;
    state.counters["seconds"] = benchmark::Counter(simulatedSecs, benchmark::Counter::kAvgIterations);
}
BENCHMARK(story)->Name("battle/story")->Unit(benchmark::kMillisecond);

// Frames of the first wave, as long as everybody is alive. A frame should take less than twice as long as
// "frame/blend".
void frame(benchmark::State& state) {
    Battle battle;
    const auto& field = CBattleManager::GetInst();
    const auto begin = [&] {
        battle.begin();
        // Adds three enemies to the two of the first wave, so that five figures fight on each side.
        auto& figures = CCharMngr::GetInst();
        for (int place : {3, 5, 6})
            figures.Create({.code = 7145, .key = 2000000 + place, .team = Common::Enemy, .place = place, .level = 30});
        while (field.MemNowTurn == 0) battle.step();
        Screen::draw();
    };
    begin();
    for (auto _ : state) {
        battle.step();
        Screen::draw();
        if (std::ranges::all_of(field.MemCharData, &Fighter::alive)) continue;
        state.PauseTiming();
        begin();
        state.ResumeTiming();
    }
    state.counters["figures"] = static_cast<double>(field.MemCharData.size());
}
BENCHMARK(frame)->Name("frame/battle")->Unit(benchmark::kMicrosecond);
}
