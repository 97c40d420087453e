#include "engine/audio/AudioMixer.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <limits>
#include <mutex>

#include "engine/audio/AudioDecoder.h"
#include "engine/core/World.h"
#include "engine/platform/VisibleWindow.h"

namespace {

constexpr int64_t Never = std::numeric_limits<int64_t>::max();
constexpr float RampPerFrame = 1.f / 240;  // a change of volume takes up to 5 ms, so it makes no click
constexpr float Ceiling = 0.85f;           // -1.4 dB: between two frames the wave rises a little higher
constexpr size_t MaxVoices = 64;
constexpr int DeviceFrames = 512;
constexpr double RetryInterval = 3;  // seconds; each try to open a device holds up a frame

struct Voice {
    AudioMixer::Start start;
    std::shared_ptr<const AudioSamples> samples;  // null while there is no audio output
    std::unique_ptr<AudioReader> reader;
    std::shared_ptr<AudioDecoder::Prepared> awaited;  // set while the decoder is still busy with it
    int64_t begin = 0;                                // on the mixer's clock, like all times here
    int64_t stopAt = Never;
    double length = 0;       // of one pass, in frames of the mixer
    bool isStopped = false;  // fades out, then ends
    float gain = 0;

    // The resampler looks at four frames around the place it has reached; `window` begins with the one before.
    std::vector<float> window{0, 0};
    double fraction = 0;

    float TargetGain() const { return isStopped || start.isMuted ? 0 : start.volume * start.ownerVolume; }
    int64_t End() const { return start.loop ? Never : begin + int64_t(std::ceil(length - 1e-6)); }
    void RequestSamples();
    void TakeAwaitedSamples(int64_t next);
    void Render(float* stereo, int64_t now, int frames);
};

std::mutex mixerLock;  // guards all of this; held for less than a millisecond
std::vector<std::unique_ptr<Voice>> voices;
std::vector<std::unique_ptr<Voice>> ended;  // the main thread frees them
int64_t mixerClock = 0;                     // frames written so far
float limit = 1;                            // gain that keeps the mix from clipping

SDL_AudioDeviceID device = 0;
bool isDeviceTried = false, isDeviceLost = false, isPaused = false;
double nextTry = 0;                       // after a loss, on the clock `Time::Real`
double silentSeconds = 0, frameTime = 0;  // without a device
std::chrono::steady_clock::time_point blockTime;
AudioMixer::Recording* recording = nullptr;
int64_t blockStart = 0;
double lastNow = 0;

/// Calls `visit` for the source's voices, except its one-shots.
template <class Visit> void ForMain(const AudioSource* owner, Visit visit) {
    const std::lock_guard lock(mixerLock);
    for (const auto& voice : voices)
        if (voice->start.owner == owner && !voice->start.isOneShot && !voice->isStopped) visit(*voice);
}

int64_t ToFrames(double seconds) { return std::llround(seconds * AudioMixer::Rate); }

// ---- one voice ----

void Voice::RequestSamples() {
    const std::shared_ptr<SoundFile>& file = start.clip->File();
    samples = recording ? file->Decode() : file->Decoded();
    const bool isInMemory = samples && !samples->pcm.empty();
    if (isInMemory || !AudioDecoder::IsRunning()) return;
    samples = nullptr;
    awaited = AudioDecoder::Prepare(file);
}

/// A voice whose samples are late starts late, so that it keeps its attack.
void Voice::TakeAwaitedSamples(int64_t next) {
    if (!awaited->isReady) {
        begin = std::max(begin, next);
        return;
    }
    samples = std::move(awaited->samples);
    reader = std::move(awaited->reader);
    awaited = nullptr;
}

void Voice::Render(float* stereo, int64_t now, int frames) {
    const double step = double(samples->rate) / AudioMixer::Rate;
    if (!reader) {
        // The voice may have started, or gone on, without any audio output.
        const double passed = std::fmod(std::max<double>(double(now - begin), 0), length) * step;
        reader = std::make_unique<AudioReader>(samples, int64_t(passed));
        window = {0, 0};
        fraction = 0;
    }
    const int advance = int(fraction + frames * step);
    const size_t needed = size_t(std::max(int(fraction + (frames - 1) * step) + 4, advance));
    if (const size_t have = window.size() / 2; have < needed) {
        window.resize(needed * 2);
        reader->Read(window.data() + have * 2, int(needed - have), start.loop);
    }
    const float target = TargetGain();
    for (int i = 0; i < frames; ++i) {
        gain = std::clamp(target, gain - RampPerFrame, gain + RampPerFrame);
        if (step == 1) {
            stereo[2 * i] += gain * window[2 * i + 2];
            stereo[2 * i + 1] += gain * window[2 * i + 3];
            continue;
        }
        const double place = fraction + i * step;
        const float t = float(place - std::floor(place));
        const float* const w = window.data() + size_t(place) * 2;
        for (int side = 0; side < 2; ++side) {  // a cubic through the four; the frame itself when t is 0
            const float a = w[side], b = w[side + 2], c = w[side + 4], d = w[side + 6];
            stereo[2 * i + side] +=
                gain * (b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a))));
        }
    }
    window.erase(window.begin(), window.begin() + advance * 2);
    fraction += frames * step - advance;
}

/// Advances all voices by `frames`. `stereo` is null when there is no audio output.
void Advance(float* stereo, int frames) {
    const int64_t now = mixerClock, next = now + frames;
    for (size_t i = 0; i < voices.size();) {
        Voice& voice = *voices[i];
        if (voice.awaited) voice.TakeAwaitedSamples(next);
        if (!stereo) voice.reader = nullptr;  // it stands still while the clock goes on
        const bool isHeard = stereo && voice.samples;
        for (int64_t from = std::max(now, voice.begin); from < next;) {
            if (from >= voice.stopAt) voice.isStopped = true;
            const int64_t to = voice.stopAt > from ? std::min(voice.stopAt, next) : next;
            if (isHeard) voice.Render(stereo + 2 * (from - now), from, int(to - from));
            from = to;
        }
        if (next >= voice.stopAt) voice.isStopped = true;
        const bool isSilent = !isHeard || voice.gain == 0 || next <= voice.begin;
        if (next >= voice.End() || (voice.isStopped && isSilent)) {
            ended.push_back(std::move(voices[i]));
            voices.erase(voices.begin() + long(i));
        } else {
            ++i;
        }
    }
    mixerClock = next;
}

/// Turns the whole mix down for a moment instead of clipping it, as when many explosions play at once.
void Limit(float* stereo, int frames) {
    float peak = 0;
    for (int i = 0; i < 2 * frames; ++i) peak = std::max(peak, std::abs(stereo[i]));
    const float wanted = peak > Ceiling ? Ceiling / peak : 1;
    if (wanted == 1 && limit == 1) return;
    for (int i = 0; i < frames; ++i) {
        limit = std::clamp(wanted, limit - 1.f / 48, limit + 1.f / (AudioMixer::Rate / 5));  // down in 1 ms, up in 200
        // A peak at the very start of a block comes before the ramp has arrived.
        const float size = std::max(std::abs(stereo[2 * i]), std::abs(stereo[2 * i + 1]));
        if (size * limit > Ceiling) limit = Ceiling / size;
        stereo[2 * i] *= limit;
        stereo[2 * i + 1] *= limit;
    }
}

/// Keeps many copies of one clip from piling up. Copies of a one-shot together stay about as loud as one of them, and
/// copies of a loop start at different places, so that they aren't in phase.
void SetApartFromCopies(Voice& voice) {
    const auto isCopy = [&](const auto& other) {
        return !other->isStopped && other->start.clip == voice.start.clip &&
               other->start.isOneShot == voice.start.isOneShot && other->start.loop == voice.start.loop;
    };
    const auto copies = std::ranges::count_if(voices, isCopy);
    if (copies == 0) return;
    if (voice.start.isOneShot) {
        voice.start.volume /= std::sqrt(1 + float(copies));
        voice.gain = voice.TargetGain();
    } else if (voice.start.loop) {
        constexpr double goldenRatio = 0.618;  // spreads any number of copies over the loop
        voice.begin -= std::llround(std::fmod(double(copies) * goldenRatio, 1) * voice.length);
        voice.gain = 0;  // fades in, since it starts in the middle
    }
}

// ---- the device ----

void PullSound(void*, uint8_t* bytes, int size) {
    AudioMixer::Mix(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
}

void OpenDevice() {
    isDeviceTried = true;
    nextTry = Time::Real() + RetryInterval;
    SDL_AudioSpec wanted{}, given{};
    wanted.freq = AudioMixer::Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = DeviceFrames;
    wanted.callback = PullSound;
    // After a loss: the connection to a sound server that has restarted is dead for good.
    if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    const bool isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    const SDL_AudioDeviceID opened = isReady ? SDL_OpenAudioDevice(nullptr, 0, &wanted, &given, 0) : 0;
    if (!opened && isDeviceLost) return;  // it may come back
    if (!opened) return EngineLog::Warning(std::string("the game runs without sound: ") + SDL_GetError());
    // While a sound server restarts, no other driver may take the sound card from it.
    SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
    {
        const std::lock_guard lock(mixerLock);
        device = opened;
        AudioDecoder::Start();
        for (const auto& voice : voices)
            if (!voice->samples) voice->RequestSamples();
    }
    SDL_PauseAudioDevice(device, isPaused);
}

void CloseDevice() {
    if (device) SDL_CloseAudioDevice(device);  // waits for its thread
    device = 0;
}

void AdvanceWithoutDevice(int frames) {
    if (!recording) return Advance(nullptr, frames);
    const size_t end = recording->size();
    recording->resize(end + size_t(frames) * 2);
    Advance(recording->data() + end, frames);
    Limit(recording->data() + end, frames);
}

const FrameStep step(Phase::Platform, [] {
    // Wait until the first frame is shown: opening the device is slow on some systems.
    const bool isDue = isDeviceLost ? !device && Time::Real() >= nextTry : !isDeviceTried;
    if (isDue && Time::Frame() > 1 && HasVisibleWindow()) OpenDevice();
    if (device && SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED) {
        if (!std::exchange(isDeviceLost, true)) EngineLog::Warning("the sound device is gone");
        CloseDevice();
    }
    const double now = Time::Real(), passed = now - std::exchange(frameTime, now);
    std::vector<std::unique_ptr<Voice>> old;
    const std::lock_guard lock(mixerLock);
    old.swap(ended);
    if (device || isPaused) return;
    silentSeconds += passed;
    const int64_t frames = ToFrames(silentSeconds);
    silentSeconds -= double(frames) / AudioMixer::Rate;
    AdvanceWithoutDevice(int(std::clamp<int64_t>(frames, 0, AudioMixer::Rate * 3600)));
});

const EngineReset reset([] {
    CloseDevice();
    AudioDecoder::Stop();
    recording = nullptr;
    voices.clear();
    ended.clear();
    mixerClock = blockStart = 0;
    limit = 1;
    isDeviceTried = isDeviceLost = isPaused = false;
    nextTry = 0;
    silentSeconds = lastNow = 0;
    frameTime = 0;
});

}  // namespace

void AudioMixer::Mix(float* stereo, int frames) {
    std::fill_n(stereo, 2 * frames, 0.f);
    const std::lock_guard lock(mixerLock);
    blockTime = std::chrono::steady_clock::now();
    blockStart = mixerClock;
    Advance(stereo, frames);
    Limit(stereo, frames);
}

void AudioMixer::Record(Recording* into) { recording = into; }

double AudioMixer::Now() {
    const std::lock_guard lock(mixerLock);
    if (!device) return double(mixerClock) / Rate;
    // Between two blocks the clock is extrapolated, but never past what has been mixed.
    const double passed = std::chrono::duration<double>(std::chrono::steady_clock::now() - blockTime).count();
    const double now = std::min(double(blockStart) / Rate + passed, double(mixerClock) / Rate);
    return lastNow = std::max(lastNow, now);
}

void AudioMixer::SetPaused(bool paused) {
    isPaused = paused;
    frameTime = Time::Real();
    if (device) SDL_PauseAudioDevice(device, paused);
}

void AudioMixer::Play(Start start) {
    auto voice = std::make_unique<Voice>();
    voice->length = start.clip->Length() * Rate;
    voice->start = std::move(start);
    voice->gain = voice->TargetGain();
    voice->RequestSamples();
    const std::lock_guard lock(mixerLock);
    voice->begin = std::max(mixerClock, ToFrames(voice->start.at));
    SetApartFromCopies(*voice);
    if (voices.size() >= MaxVoices) {  // the oldest one-shot makes room
        const auto oldest = std::find_if(voices.begin(), voices.end(),
                                         [](const auto& other) { return other->start.isOneShot && !other->isStopped; });
        if (oldest != voices.end()) (*oldest)->isStopped = true;
    }
    voices.push_back(std::move(voice));
}

bool AudioMixer::IsPlaying(const AudioSource* owner) {
    bool isPlaying = false;
    ForMain(owner, [&](Voice&) { isPlaying = true; });
    return isPlaying;
}

void AudioMixer::Stop(const AudioSource* owner, OneShots oneShots) {
    const std::lock_guard lock(mixerLock);
    for (const auto& voice : voices)
        if (voice->start.owner == owner && (oneShots == OneShots::Stop || !voice->start.isOneShot))
            voice->isStopped = true;
}

void AudioMixer::StopAt(const AudioSource* owner, double time) {
    ForMain(owner, [&](Voice& voice) { voice.stopAt = std::min(voice.stopAt, ToFrames(time)); });
}

void AudioMixer::SetLoop(const AudioSource* owner, bool loop) {
    ForMain(owner, [&](Voice& voice) {
        if (!loop && voice.start.loop && mixerClock > voice.begin)  // the pass that has begun is the last one
            voice.begin += int64_t(std::floor(double(mixerClock - voice.begin) / voice.length) * voice.length);
        voice.start.loop = loop;
    });
}

void AudioMixer::SetMuted(const AudioSource* owner, bool muted) {
    ForMain(owner, [&](Voice& voice) { voice.start.isMuted = muted; });
}

void AudioMixer::SetVolume(const AudioSource* owner, float volume) {
    const std::lock_guard lock(mixerLock);
    for (const auto& voice : voices)
        if (voice->start.owner == owner) voice->start.ownerVolume = volume;
}
