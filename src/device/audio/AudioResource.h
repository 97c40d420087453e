#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/audio/Audio.h"

/// The clips behind one tag, and the rule that chooses among them. They are loaded while the resource's scope lives.
class AudioResource {
public:
    using Paths = std::vector<std::string>;  // below "Audio/"

    explicit AudioResource(Paths paths, ServiceScopeEnum scope = ServiceScopeEnum::ApplicationScope)
        : _paths(std::move(paths)), _scopeEnum(scope) {}
    virtual ~AudioResource() = default;

    /// When one of its clips last sounded. `AudioService` writes both to limit repeats.
    double LastPlayingTime = 0;
    int64_t LastFrameCount = 0;

    /// Chooses the clip to play. Returns null if its file is missing or the resource is not loaded.
    Asset<AudioClip> GetAudioClip();
    virtual void AudioPlayed() {}
    /// Seconds of the first clip, or 0. Makes no choice, so it leaves the order of a bundle alone.
    double Length() const;
    const Paths& ClipPaths() const { return _paths; }

    /// Loads or unloads the clips, depending on whether the scope is alive.
    void CheckScope();
    void TryLoad();
    void TryUnload() { _clips.clear(); }

protected:
    /// Returns an index into the paths.
    virtual int Choose() = 0;
    int ClipCount() const { return int(_paths.size()); }

private:
    Paths _paths;
    ServiceScopeEnum _scopeEnum;
    std::vector<Asset<AudioClip>> _clips;  // empty while unloaded
};

class AudioFile final : public AudioResource {
public:
    AudioFile(std::string path, ServiceScopeEnum scope) : AudioResource({std::move(path)}, scope) {}

private:
    int Choose() override { return 0; }
};

/// Any clip, with equal chances.
class AudioBundle final : public AudioResource {
public:
    using AudioResource::AudioResource;

private:
    int Choose() override;
};

/// Any clip, by weight.
class AudioBundleRatio final : public AudioResource {
public:
    AudioBundleRatio(Paths paths, std::vector<float> ratio)
        : AudioResource(std::move(paths)), _ratio(std::move(ratio)) {}

private:
    int Choose() override;

    std::vector<float> _ratio;
};

/// The clips in turn. It moves on only after a play that sounded.
class AudioBundleIterative final : public AudioResource {
public:
    enum class Start { First, Random };

    AudioBundleIterative(Paths paths, Start start);
    void AudioPlayed() override { _index = (_index + 1) % ClipCount(); }

private:
    int Choose() override { return _index; }

    int _index = 0;
};

/// A rising series. Plays that follow each other within the interval climb one clip each and stay on the last; a pause
/// starts over. It climbs on every choice, even if that play is then throttled.
class AudioBundlePitch final : public AudioResource {
public:
    AudioBundlePitch(Paths paths, double interval) : AudioResource(std::move(paths)), _pitchInterval(interval) {}

private:
    int Choose() override;

    double _pitchInterval = 0;  // seconds
    int _clipIndex = 0;
};
