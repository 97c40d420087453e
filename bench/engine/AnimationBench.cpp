/*
 * Times single frames of a world filled with endless tweens, looping animators and waiting
 * routines, each load alone and then all together. Stage writes its own clip and prefab to disk,
 * creates the objects and lets ten steps pass before timing starts. The timed loop then advances
 * the world by a fixed 1/60 s per iteration. The empty case shows what a frame costs without any
 * of the three loads.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/Animator.h"
#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"

// The animation load of a busy level: 500 tweens, 300 animated objects and 200 waiting routines. Budget: 0.3 ms per
// frame.

namespace {

// Track paths begin with "Icon", the child's name in the prefab below, so the two must change
// together. The tracks end on their first value, so the loop closes without a jump.
const char* const Clips = R"({ "clips": { "Bob": { "length": 1, "loop": true, "tracks": {
    "Icon:Object.y": [[0, 0, "InOutSine"], [0.5, 0.2, "InOutSine"], [1, 0]],
    "Icon:Object.scale": [[0, [1, 1], "OutQuad"], [0.3, [1.1, 0.9], "InOutQuad"], [1, [1, 1]]],
    "Icon:Object.rotation": [[0, -5, "InOutSine"], [0.5, 5, "InOutSine"], [1, -5]],
    "Icon:SpriteRenderer.Color": [[0, "#FFFFFF"], [0.5, "#FFFFFFC0"], [1, "#FFFFFF"]] } } } })";

class Stage {
public:
    Stage(int tweens, int animators, int routines) {
        // The folders are set and both files written before LoadTemplate runs, since it loads the
        // prefab by name.
        const std::string folder = Files::PersistentFolder() + "/packaged";
        Files::SetFolders(folder, Files::PersistentFolder());
        Files::Write(folder + "/Animations/Bob.json", Clips);
        Files::Write(folder + "/Prefabs/Bobbing.json",
                     R"({"name": "Bobbing", "components": [{"type": "Animator", "File": "Animations/Bob"}],
            "children": [{"name": "Icon", "components": [{"type": "SpriteRenderer"}]}]})");
        for (int i = 0; i < tweens; ++i) {
            SceneObject* const object = CreateObject("Tweened");
            object->AddComponent<SpriteRenderer>();
            // 500 tweens give 125 of each kind. None ever finishes, so the load stays the same
            // however many frames are timed.
            switch (i % 4) {
                case 0: MoveTo(object, {5, 5}, 1).SetEase(Ease::OutBack).SetLoops(Forever, Loop::Yoyo); break;
                case 1: ScaleTo(object, 1.2f, 0.5f).SetEase(Ease::InOutSine).SetLoops(Forever, Loop::Yoyo); break;
                case 2: RotateBy(object, 360, 2).SetEase(Ease::Linear).SetLoops(Forever); break;
                default:
                    Sequence(object).Append(FadeTo(object, 0, 0.5f)).Append(FadeTo(object, 1, 0.5f)).SetLoops(Forever);
            }
        }
        for (int i = 0; i < animators; ++i) Instantiate(LoadTemplate<Animator>("Bobbing"));
        // Waits range from 0.5 s to 2.49 s for 200 routines, which spreads the wake-ups over many
        // frames.
        for (int i = 0; i < routines; ++i)
            _routines.StartRoutine([i]() -> Routine {
                while (true) co_await Seconds(0.5 + i * 0.01);
            });
        _engine.Step(10);
    }
    void Frame() { World::Get().Frame(1 / 60.); }

private:
    // Declared before the runner, so the engine exists first and is destroyed last.
    TestEngine _engine;
    RoutineRunner _routines;
};

void Frames(benchmark::State& state, int tweens, int animators, int routines) {
    Stage stage(tweens, animators, routines);
    for (auto _ : state) stage.Frame();
}

BENCHMARK_CAPTURE(Frames, nothing, 0, 0, 0)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frames, 500_tweens, 500, 0, 0)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frames, 300_animators, 0, 300, 0)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frames, 200_routines, 0, 0, 200)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frames, all_together, 500, 300, 200)->Unit(benchmark::kMicrosecond);

}  // namespace
