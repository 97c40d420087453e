#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// What a sound file holds. Short ones are kept decoded; long ones (music) are decoded while they play.
struct AudioSamples {
    int channels = 0, rate = 0;
    int64_t frames = 0;        // samples of one channel
    std::vector<int16_t> pcm;  // interleaved; empty when decoded while playing
    std::string file;          // the whole file, when decoded while playing

    double Seconds() const { return double(frames) / rate; }

    /// Reads only channels, rate and frame count. Returns false if the file can't be played.
    bool ReadHeader(const std::string& content);
    /// Returns null if the file is broken.
    static std::shared_ptr<const AudioSamples> Decode(std::string content);
};

/// Hands out the frames of a sound one after the other, in stereo.
class AudioReader {
public:
    AudioReader(std::shared_ptr<const AudioSamples> samples, int64_t firstFrame);
    ~AudioReader();
    /// At the end a loop restarts without a gap; otherwise the rest is filled with silence.
    void Read(float* stereo, int frames, bool loop);

private:
    struct Stream;
    int ReadSome(float* stereo, int frames);
    void Seek(int64_t frame);

    std::shared_ptr<const AudioSamples> _samples;
    std::unique_ptr<Stream> _stream;
    int64_t _next = 0;
};
