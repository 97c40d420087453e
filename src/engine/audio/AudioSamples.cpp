/*
 * Turns the bytes of an OGG Vorbis or WAV file into 16-bit frames and hands them out as stereo
 * floats. ReadHeader chooses the format by its first bytes, and Decode runs it first because both
 * decoders size their buffer from its channels and frames. A WAV or a short OGG ends up in pcm; a
 * longer OGG keeps its file bytes and leaves pcm empty, which tells AudioReader to open a decoder
 * of its own. Position and decoder belong to the reader, so several readers can share one
 * AudioSamples.
 */
#include "engine/audio/AudioSamples.h"

#include <vorbis/vorbisfile.h>

#include <cstring>

// Only an OGG is measured against this. Stereo at 48000 Hz takes 8 * 48000 * 2 * 2 bytes here,
// about 1.5 MB.
static constexpr double LongestDecoded = 8;  // seconds

// A read past the end gives 0 instead of failing, so a cut-off header shows up as zero fields that
// later checks refuse. The copy also allows unaligned offsets.
template <class T> static T Number(const std::string& content, size_t at) {
    T value = 0;
    if (at + sizeof value <= content.size()) std::memcpy(&value, content.data() + at, sizeof value);
    return value;  // both formats are little-endian, like all our devices
}

// ---- OGG Vorbis ----

static bool IsOgg(const std::string& content) { return content.starts_with("OggS"); }

/// The first page gives the channels and rate; the last page's header gives the total number of frames.
static bool ReadOggHeader(const std::string& content, AudioSamples& header) {
    // The match is 7 bytes long and a 4-byte version follows, which puts the channel count at 7 +
    // 4 = 11 and the rate behind it.
    const size_t identity = content.find("\x01vorbis");
    if (identity == content.npos || identity > 300) return false;
    header.channels = Number<uint8_t>(content, identity + 11);
    header.rate = Number<int32_t>(content, identity + 12);
    // Goes backwards because the last page can lack a usable position, such as -1 when no packet
    // ends on it. Stopping at page 0 also keeps page - 1 from wrapping round.
    for (size_t page = content.rfind("OggS"); page != content.npos && page > 0; page = content.rfind("OggS", page - 1))
        if (header.frames = Number<int64_t>(content, page + 6); header.frames > 0) return true;
    return false;
}

namespace {

/// An OGG file in memory.
struct OggFile {
    explicit OggFile(const std::string& content) : content(content) {
        isOpen = ov_open_callbacks(this, &file, nullptr, 0, {Read, SeekTo, nullptr, Tell}) == 0;
    }
    // The decoder was given this object's address for its callbacks, so a copy would still read
    // through the old one.
    OggFile(const OggFile&) = delete;
    ~OggFile() {
        if (isOpen) ov_clear(&file);
    }

    /// Reads up to `frames` frames and returns their number, or 0 at the end.
    int ReadFrames(int16_t* pcm, int frames, int channels) {
        while (isOpen) {
            int section = 0;
            const long bytes = ov_read(&file, reinterpret_cast<char*>(pcm), frames * channels * 2, 0, 2, 1, &section);
            // Other errors are negative too and come out as 0, so callers can't tell them from the
            // end.
            if (bytes != OV_HOLE) return bytes > 0 ? int(bytes / (channels * 2)) : 0;  // damaged data is skipped
        }
        return 0;
    }

    static size_t Read(void* to, size_t size, size_t count, void* self) {
        auto& file = *static_cast<OggFile*>(self);
        const size_t bytes = std::min(size * count, file.content.size() - file.at);
        std::memcpy(to, file.content.data() + file.at, bytes);
        file.at += bytes;
        return size ? bytes / size : 0;
    }
    static int SeekTo(void* self, ogg_int64_t offset, int from) {
        auto& file = *static_cast<OggFile*>(self);
        const int64_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? int64_t(file.at) : int64_t(file.content.size());
        // Seeking exactly to the end is allowed. Keeping at within the content is what stops the
        // subtraction in Read from wrapping.
        if (base + offset < 0 || base + offset > int64_t(file.content.size())) return -1;
        file.at = size_t(base + offset);
        return 0;
    }
    static long Tell(void* self) { return long(static_cast<OggFile*>(self)->at); }

    // The string must outlive this object. AudioReader ensures it by declaring _samples before
    // _stream, so the stream is destroyed first.
    const std::string& content;
    size_t at = 0;
    OggVorbis_File file{};
    bool isOpen = false;
};

}  // namespace

static bool DecodeOgg(AudioSamples& samples, const std::string& content) {
    OggFile file(content);
    // The new samples are zero, so whatever a truncated file fails to fill stays silent.
    samples.pcm.resize(size_t(samples.frames * samples.channels));
    int64_t done = 0;
    while (done < samples.frames) {
        const int count =
            file.ReadFrames(samples.pcm.data() + done * samples.channels, int(samples.frames - done), samples.channels);
        if (count == 0) break;
        done += count;
    }
    return done > 0;  // a truncated file still plays and keeps its length
}

// ---- WAV ----

namespace {

struct WavData {
    size_t at = 0;  // where the samples begin
    int bits = 0;
    bool isFraction = false;
};

}  // namespace

static bool ReadWavHeader(const std::string& content, AudioSamples& header, WavData& data) {
    for (size_t at = 12; at + 8 <= content.size();) {
        const std::string_view name(content.data() + at, 4);
        const uint32_t size = Number<uint32_t>(content, at + 4);
        at += 8;
        if (name == "fmt ") {
            int format = Number<uint16_t>(content, at);
            // The extensible format keeps its real code at the start of the sub-format field, 24
            // bytes in.
            if (format == 0xFFFE) format = Number<uint16_t>(content, at + 24);
            header.channels = Number<uint16_t>(content, at + 2);
            header.rate = Number<int32_t>(content, at + 4);
            data.bits = Number<uint16_t>(content, at + 14);
            data.isFraction = format == 3;
            // Zero bits pass this test, but the data chunk is then not accepted.
            if (format == 3 ? data.bits != 32 : format != 1 || data.bits % 8 != 0 || data.bits > 32) return false;
        } else if (name == "data" && header.channels > 0 && data.bits > 0) {
            data.at = at;
            // The stated size can exceed what is there, so the smaller one counts. For 16-bit
            // stereo a frame is 2 * 16 / 8 = 4 bytes: 1003 bytes give 250 frames and the last 3
            // are dropped.
            header.frames = int64_t(std::min<size_t>(size, content.size() - at)) / (header.channels * data.bits / 8);
            return header.frames > 0;
        }
        // Chunks are padded to an even length, so a size of 5 moves on by 6.
        at += size_t(size) + (size & 1);
    }
    return false;
}

static bool DecodeWav(AudioSamples& samples, const std::string& content) {
    WavData data;
    if (!ReadWavHeader(content, samples, data)) return false;
    samples.pcm.resize(size_t(samples.frames * samples.channels));
    const size_t bytes = size_t(data.bits / 8);
    size_t at = data.at;
    for (int16_t& sample : samples.pcm) {
        // 8-bit samples are unsigned around 128: 0 becomes -32768 and 255 becomes 32512. Wider
        // integers lose their low bytes, so a 24-bit sample is read from its second byte on.
        if (data.isFraction)
            sample = int16_t(std::lround(std::clamp(Number<float>(content, at), -1.f, 1.f) * 32767));
        else if (bytes == 1)
            sample = int16_t((uint8_t(content[at]) - 128) * 256);
        else
            sample = Number<int16_t>(content, at + bytes - 2);  // the two upper bytes
        at += bytes;
    }
    return true;
}

// ---- both ----

bool AudioSamples::ReadHeader(const std::string& content) {
    const bool isWav = content.starts_with("RIFF") && content.size() > 12 && content.compare(8, 4, "WAVE") == 0;
    WavData data;
    const bool isRead = IsOgg(content) ? ReadOggHeader(content, *this) : isWav && ReadWavHeader(content, *this, data);
    // ReadSome relies on one or two channels, and Seconds on a rate that isn't zero. The limit of
    // an hour also bounds the size of pcm.
    return isRead && (channels == 1 || channels == 2) && rate >= 8000 && rate <= 192000 &&
           frames <= int64_t(rate) * 3600;
}

std::shared_ptr<const AudioSamples> AudioSamples::Decode(std::string content) {
    auto samples = std::make_shared<AudioSamples>();
    if (!samples->ReadHeader(content)) return nullptr;
    if (!IsOgg(content)) return DecodeWav(*samples, content) ? samples : nullptr;
    if (samples->Seconds() <= LongestDecoded) return DecodeOgg(*samples, content) ? samples : nullptr;
    // Only the header has been read by now, so a body that can't be decoded goes unnoticed here
    // and plays as silence.
    samples->file = std::move(content);
    return samples;
}

// ---- reading ----

struct AudioReader::Stream : OggFile {
    using OggFile::OggFile;
    std::vector<int16_t> pcm;
};

AudioReader::AudioReader(std::shared_ptr<const AudioSamples> samples, int64_t firstFrame)
    : _samples(std::move(samples)) {
    if (_samples->pcm.empty()) _stream = std::make_unique<Stream>(_samples->file);
    Seek(firstFrame);  // for a stream this also builds the decoder's tables, which is the slow part of opening it
}

// Defined here because destroying the unique_ptr needs the complete Stream type.
AudioReader::~AudioReader() = default;

void AudioReader::Seek(int64_t frame) {
    _next = frame;
    if (_stream && _stream->isOpen) ov_pcm_seek(&_stream->file, frame);
}

int AudioReader::ReadSome(float* stereo, int frames) {
    const int channels = _samples->channels;
    frames = int(std::min<int64_t>(frames, _samples->frames - _next));
    const int16_t* pcm;
    if (_stream) {
        _stream->pcm.resize(size_t(frames * channels));
        frames = frames > 0 ? _stream->ReadFrames(_stream->pcm.data(), frames, channels) : 0;
        pcm = _stream->pcm.data();
    } else {
        pcm = _samples->pcm.data() + _next * channels;
    }
    for (int i = 0; i < frames; ++i) {
        stereo[2 * i] = float(pcm[i * channels]) / 32768;
        // With one channel this index is the same as the left one, so mono sounds on both sides.
        stereo[2 * i + 1] = float(pcm[i * channels + channels - 1]) / 32768;
    }
    _next += frames;
    return frames;
}

void AudioReader::Read(float* stereo, int frames, bool loop) {
    // A second empty read right after a rewind ends the loop, which would otherwise spin forever.
    // A 100-frame loop asked for 250 frames gives 100, 100 and 50, with a rewind between them.
    bool isRewound = false;
    while (frames > 0) {
        const int count = ReadSome(stereo, frames);
        stereo += 2 * count;
        frames -= count;
        if (count > 0)
            isRewound = false;
        else if (loop && !isRewound)
            Seek(0), isRewound = true;
        else
            break;  // the end, or a file that gives nothing at all
    }
    std::fill_n(stereo, 2 * frames, 0.f);
}
