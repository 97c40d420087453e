/*
 * Times filling a fresh pool with 135 cubes, after checking that their template loads.
 */
#include <benchmark/benchmark.h>

#include "app/pool/Pooling.h"
#include "engine/test/TestEngine.h"
#include "items/CubeItem.h"

/// As many cubes as are made when the game starts: at most 1 ms.
static void FillCubePool(benchmark::State& state) {
    TestEngine engine;
    const auto cube = LoadTemplate<CubeItem>("Items/CubeItem");
    if (!cube) return state.SkipWithError("no cube template");
    for (auto _ : state) {
        SceneObject* const container = CreateObject("pool");
        PoolingManager pool(container);
        pool.InitializePool(*cube.Get(), 135);
        // Destroying the container and stepping the engine stay untimed, and each pass starts
        // without the cubes of the last.
        state.PauseTiming();
        Destroy(container);
        engine.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(FillCubePool)->Unit(benchmark::kMillisecond)->Iterations(20);
