#include <benchmark/benchmark.h>

#include "engine/assets/TemplateLoader.h"
#include "engine/platform/Files.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"

/// Copies of the cube's template, as many as fill the pool at start-up.
static void CloneCubes(benchmark::State& state) {
    TestEngine engine;
    const auto cube = LoadTemplate<SceneObject>("Prefabs/Items/CubeItem");
    if (!cube) return state.SkipWithError("no cube template");
    for (auto _ : state) {
        SceneObject* const parent = CreateObject("pool");
        parent->SetActive(false);
        for (int i = 0; i < 135; ++i) Instantiate(cube, parent);
        state.PauseTiming();
        Destroy(parent);
        engine.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(CloneCubes)->Unit(benchmark::kMillisecond);

/// As many templates as the finished game is expected to load in one go.
static void LoadTemplates(benchmark::State& state) {
    TestEngine::Options options;
    const std::string folder = std::string(P_tmpdir) + "/template-bench";
    options.dataFolder = folder;
    TestEngine engine(options);
    std::string children;
    for (int i = 0; i < 12; ++i)
        children += std::string(i ? "," : "") + R"({ "name": "Part)" + std::to_string(i) + R"(", "position": [1, 2, 0], "components": [
            { "type": "SpriteRenderer", "Order": 10, "DrawMode": "Sliced", "Size": [4.2, 1.6], "Color": "#FFFFFFFF" },
            { "type": "BoxCollider", "Size": [4.2, 1.6] } ] })";
    for (int i = 0; i < 300; ++i)
        Files::Write(folder + "/Prefabs/T" + std::to_string(i) + ".json", R"({ "name": "Root", "layer": "UI", "children": [)" + children + "] }");
    for (auto _ : state) {
        for (int i = 0; i < 300; ++i) benchmark::DoNotOptimize(LoadTemplate<SceneObject>("Prefabs/T" + std::to_string(i)));
        state.PauseTiming();
        ClearTemplates();
        state.ResumeTiming();
    }
    Files::Delete(folder);
}
BENCHMARK(LoadTemplates)->Unit(benchmark::kMillisecond);
