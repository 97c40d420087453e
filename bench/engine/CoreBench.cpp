/*
 * Times 135 clones of one template under an inactive parent, and skips with an error if the
 * template can't be loaded.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/Template.h"
#include "engine/test/TestEngine.h"

/// Clones the cube's template as many times as the pool needs at start-up.
static void CloneCubes(benchmark::State& state) {
    TestEngine engine;
    const auto cube = LoadTemplate<SceneObject>("Prefabs/Items/CubeItem");
    if (!cube) return state.SkipWithError("no cube template");
    for (auto _ : state) {
        SceneObject* const parent = CreateObject("pool");
        parent->SetActive(false);
        for (int i = 0; i < 135; ++i) Instantiate(cube, parent);
        // Removal stays untimed, and the step keeps clones of earlier passes from piling up.
        state.PauseTiming();
        Destroy(parent);
        engine.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(CloneCubes)->Unit(benchmark::kMillisecond);
