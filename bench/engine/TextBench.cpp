/*
 * Measures three costs of text: layout alone, whole frames with 200 labels, and making a single
 * glyph. Labels builds the same grid of texts for the first two. Layout is timed without stepping
 * the engine, whereas drawing steps it and takes the time from the frame counts. The glyph
 * benchmark needs neither engine nor texts.
 */
#include <benchmark/benchmark.h>

#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/test/TestEngine.h"
#include "engine/text/FontFace.h"
#include "engine/text/GlyphField.h"
#include "engine/text/Text.h"

namespace {

constexpr int TextCount = 200;

/// The texts of a busy screen: numbers on icons, buttons, names.
std::vector<Text*> Labels() {
    const char* const words[] = {"24", "x3", "Play", "12:59", "Level 128", "Büyük", "Continue", "+250"};
    const char* const materials[] = {"Materials/CountText", "Materials/ButtonText", "Materials/BodyText"};
    std::vector<Text*> texts;
    // Eight words and three materials have no common factor, so all 24 pairs occur. The grid has
    // 10 columns from x = -4.5 to 4.5 and 20 rows from y = -7 to 6.3.
    for (int i = 0; i < TextCount; ++i) {
        auto* const text = CreateObject("Text")->AddComponent<Text>();
        text->SetText(words[i % 8]);
        text->SetSharedMaterial(Load<Material>(materials[i % 3]));
        text->Object()->SetLocalPosition({float(i % 10) - 4.5f, float(i / 10) * 0.7f - 7});
        texts.push_back(text);
    }
    return texts;
}

}  // namespace

static void LayOut200Texts(benchmark::State& state) {
    TestEngine engine;
    const std::vector<Text*> texts = Labels();
    float change = 0;
    for (auto _ : state) {
        // The size differs in each pass, 4.001 and then 4.002, so a width kept from the previous
        // pass is of no use.
        change += 0.001f;
        for (Text* const text : texts) {
            text->SetFontSize(4 + change);
            // Asking for the width is what calls for the layout here, as no frame runs.
            benchmark::DoNotOptimize(text->PreferredWidth());
        }
    }
}
BENCHMARK(LayOut200Texts)->Unit(benchmark::kMillisecond);

/// The time until all vertices are handed over, the driver's own drawing left out; with the texts at rest or all
/// moving.
static void Draw200Texts(benchmark::State& state) {
    TestEngine engine({.graphics = true, .width = 720, .height = 1280});
    CreateObject("Camera")->AddComponent<Camera>()->SetOrthographicSize(8);
    const std::vector<Text*> texts = Labels();
    engine.Step(3);
    std::vector<double> times;
    for (auto _ : state) {
        // The argument is 0 or 1. Moving adds 0.00001 per frame, about 0.003 after 300 frames, so
        // positions change but the picture hardly does.
        if (state.range(0))
            for (Text* const text : texts) text->Object()->SetLocalX(text->Object()->LocalPosition().x + 1e-5f);
        engine.Step();
        times.push_back(LastFrameCounts().cpuMilliseconds * 1000);
        state.SetIterationTime(times.back() / 1e6);
    }
    // Puts the median in its place without sorting the rest: index 150 of 300 times.
    std::nth_element(times.begin(), times.begin() + long(times.size() / 2), times.end());
    state.counters["median_us"] = times[times.size() / 2];
    state.counters["calls"] = LastFrameCounts().drawCalls;
    state.counters["quads"] = LastFrameCounts().quads;
}
BENCHMARK(Draw200Texts)
    ->ArgName("moving")
    ->Arg(0)
    ->Arg(1)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(300);

/// Measures generating the glyph for a typed character that no shipped text contains.
static void MakeGlyph(benchmark::State& state) {
    // Opened once outside the loop, so reading the font isn't timed.
    FontFace* const face = FontFace::Open("truetype/noto/NotoSans-Bold.ttf");
    const std::u32string_view letters = U"ЖжЩФфЯ";
    // Cycles through the six letters, so the average covers simple and intricate shapes.
    size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(GlyphField::Make(face->Handle(), face->Find(letters[i++ % letters.size()]), 0));
}
BENCHMARK(MakeGlyph)->Unit(benchmark::kMillisecond);
