#include <benchmark/benchmark.h>

#include "device/audio/AudioCatalogue.h"
#include "engine/audio/AudioDecoder.h"
#include "engine/audio/AudioMixer.h"
#include "engine/test/TestEngine.h"

namespace {

std::vector<Asset<AudioClip>> AllClips() {
    std::vector<Asset<AudioClip>> clips;
    const AudioCatalogue catalogue;
    for (const auto& [tag, resource] : catalogue.All())
        for (const std::string& path : resource->ClipPaths()) clips.push_back(Load<AudioClip>("Audio/" + path));
    return clips;
}

// One second of a song and 31 effects. Budget: 20 ms, which is 2 % of a core.
void MixOneSecondOf32Voices(benchmark::State& state) {
    const TestEngine engine;
    const std::vector<Asset<AudioClip>> clips = AllClips();
    for (size_t voice = 0; voice < 32; ++voice) {
        auto* const source = CreateObject("Voice")->AddComponent<AudioSource>();
        source->SetClip(clips[voice * 10]);
        source->Clip()->LoadSamples();
        source->SetLoop(true);
        source->Play();
    }
    std::vector<float> block(2 * 480);
    for (auto _ : state)
        for (int i = 0; i < 100; ++i) AudioMixer::Mix(block.data(), 480);
}
BENCHMARK(MixOneSecondOf32Voices)->Unit(benchmark::kMillisecond);

// Plays every clip before it was decoded. Budgets: 1 ms of the main thread for the slowest, 50 MB for all.
void PlayEveryClipForTheFirstTime(benchmark::State& state) {
    const TestEngine engine;
    const Stopwatch loading;
    const std::vector<Asset<AudioClip>> clips = AllClips();
    state.counters["load_all_ms"] = loading.Milliseconds();
    auto* const source = CreateObject("Source")->AddComponent<AudioSource>();
    AudioDecoder::Start();
    double slowest = 0, bytes = 0;
    for (auto _ : state)
        for (const Asset<AudioClip>& clip : clips) {
            timespec before, after;
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &before);
            source->PlayOneShot(clip);
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &after);
            slowest = std::max(
                slowest, double(after.tv_sec - before.tv_sec) * 1e3 + double(after.tv_nsec - before.tv_nsec) / 1e6);
            const auto samples = clip->File()->Decode();
            bytes += double(samples->pcm.capacity() * sizeof(int16_t) + samples->file.capacity());
        }
    state.counters["slowest_ms"] = slowest;
    state.counters["memory_mb"] = bytes / 1e6;
}
BENCHMARK(PlayEveryClipForTheFirstTime)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
