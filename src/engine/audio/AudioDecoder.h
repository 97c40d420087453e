#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "engine/audio/AudioSamples.h"

/// The samples of one clip, decoded at most once, by whichever thread asks first.
class SoundFile {
public:
    explicit SoundFile(std::string path) : _path(std::move(path)) {}

    /// Reads the packaged OGG or WAV file at a path without an extension.
    static std::optional<std::string> Read(const std::string& path);

    /// Blocks until the file is decoded. Returns null, and logs once, if it is broken.
    std::shared_ptr<const AudioSamples> Decode();
    /// Never blocks. Returns null until the file is decoded.
    std::shared_ptr<const AudioSamples> Decoded() const { return _isDecoded ? _samples : nullptr; }

private:
    std::string _path;
    std::once_flag _once;
    std::atomic<bool> _isDecoded = false;
    std::shared_ptr<const AudioSamples> _samples;
};

/// A thread that reads and decodes sound files, so that neither a frame nor the sound device has to wait for one.
class AudioDecoder {
public:
    /// What a voice needs to start. Read the other fields only once `isReady` is true; both are null for a broken file.
    struct Prepared {
        std::atomic<bool> isReady = false;
        std::shared_ptr<const AudioSamples> samples;
        std::unique_ptr<AudioReader> reader;
    };

    /// Requests wait until this is called, so a run without a sound device decodes nothing.
    static void Start();
    static bool IsRunning();
    /// Ends the thread and drops the open requests.
    static void Stop();

    /// For a sound that will be played later.
    static void Preload(std::weak_ptr<SoundFile> file);
    /// For a sound that is played now. It is served before all preloads.
    static std::shared_ptr<Prepared> Prepare(std::shared_ptr<SoundFile> file);
};
