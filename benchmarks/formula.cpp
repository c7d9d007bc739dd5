#include "data/formula.h"

#include <benchmark/benchmark.h>

// A blow of the battle: attack against defence, with all that raises and lowers it.
static void damage(benchmark::State& state) {
    double attack = 812.4;
    for (auto _ : state) {
        attack += 0.1;
        benchmark::DoNotOptimize(CAurelFunction::FunctionA(
            "a*b*c*d/10000*f/10000*g/10000*h*k", {attack, 0.713, 1.25, 11300, 0, 10400, 9870, 1.07, 0, 0, 0.98}));
    }
}
BENCHMARK(damage)->Name("formula/damage");
