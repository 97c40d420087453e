/*
 * Loads and unloads a tag's clips with its scope and picks the one to play. GetAudioClip leaves
 * the pick to the subclass's Choose, which it calls only when clips are loaded.
 */
#include "device/audio/AudioResource.h"

#include <numeric>

#include "app/log/LogManager.h"
#include "app/resources/ResourcesService.h"
#include "engine/util/Random.h"

static Asset<AudioClip> LoadClip(const std::string& path) {
    Asset<AudioClip> clip = ResourcesService::Instance().GetAudioFile(path);
    if (clip)
        clip->Preload();
    else
        LogManager::LogWarning(LogTag::Audio, "Audio file not found: " + path);
    return clip;
}

Asset<AudioClip> AudioResource::GetAudioClip() { return _clips.empty() ? nullptr : _clips[Choose()]; }

double AudioResource::Length() const { return !_clips.empty() && _clips.front() ? _clips.front()->Length() : 0; }

void AudioResource::CheckScope() { ScopeManager::IsScopeActive(_scopeEnum) ? TryLoad() : TryUnload(); }

void AudioResource::TryLoad() {
    // A clip that was not found stays in the list as null, so indexes still match the paths and
    // weights.
    if (_clips.empty()) std::ranges::transform(_paths, std::back_inserter(_clips), LoadClip);
}

int AudioBundle::Choose() { return Random::Integer(0, ClipCount()); }

// With weights 1 and 3, a draw of 2.5 leaves 1.5 after the first clip, so the second is chosen.
// The last clip needs no test, which also absorbs rounding errors.
int AudioBundleRatio::Choose() {
    float rest = Random::Number(0, std::accumulate(_ratio.begin(), _ratio.end(), 0.f));
    for (int index = 0; index < ClipCount() - 1; ++index) {
        rest -= _ratio[index];
        if (rest <= 0) return index;
    }
    return ClipCount() - 1;
}

AudioBundleIterative::AudioBundleIterative(Paths paths, Start start) : AudioResource(std::move(paths)) {
    if (start == Start::Random) _index = Random::Integer(0, ClipCount());
}

// Quick repeats climb through the clips and stay on the last: three clips give 0, 1, 2, 2. A
// longer pause starts again at 0.
int AudioBundlePitch::Choose() {
    const bool continuesSeries = LastPlayingTime + _pitchInterval > Time::Real();
    _clipIndex = continuesSeries ? std::min(_clipIndex + 1, ClipCount() - 1) : 0;
    return _clipIndex;
}
