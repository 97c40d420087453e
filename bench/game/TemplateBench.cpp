/*
 * Times the loading of every JSON template below the packaged `Prefabs` folder. The paths are
 * gathered once beforehand, so the search isn't timed, and the first template that fails ends the
 * run with an error.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/assets/TemplateLoader.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"

/// Loads all templates and their assets from a cold start. Budget: 100 ms for 300 templates.
static void LoadTemplates(benchmark::State& state) {
    TestEngine engine;
    const std::filesystem::path folder = Files::PackagedFolder();
    std::vector<std::string> paths;
    // A file `Prefabs/a/b.json` becomes the path `Prefabs/a/b`, relative to the packaged folder
    // and with forward slashes on each platform.
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder / "Prefabs"))
        if (file.path().extension() == ".json")
            paths.push_back(std::filesystem::relative(file.path(), folder).replace_extension().generic_string());
    for (auto _ : state) {
        for (const std::string& path : paths)
            if (!LoadTemplate<SceneObject>(path)) return state.SkipWithError((path + " can't be loaded").c_str());
        // Emptying the store isn't part of loading, but without it later rounds could find the
        // assets of earlier ones.
        state.PauseTiming();
        AssetStore::Clear();
        state.ResumeTiming();
    }
    state.counters["templates"] = double(paths.size());
    // Scales the time of a round to 300 templates. If 150 templates take 0.04 s, the rate is 0.5 /
    // 0.04 = 12.5, and its inverse gives 0.08 s.
    state.counters["s_for_300"] = benchmark::Counter(
        double(paths.size()) / 300, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
BENCHMARK(LoadTemplates)->Unit(benchmark::kMillisecond);
