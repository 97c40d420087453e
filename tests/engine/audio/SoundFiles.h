/*
 * Turns a function of the frame number into a one-channel WAV or Ogg Vorbis file. Both writers
 * build the file in memory and hand it to `Files::Write` in one call. The WAV writer that takes a
 * shape converts it to 16-bit samples and passes their bytes to the other one.
 */
#pragma once

#include <vorbis/vorbisenc.h>

#include "engine/platform/Files.h"

/// Generates mono sound files for tests.
namespace SoundFiles {

using Shape = std::function<float(int frame)>;

/// `format` 1 is integer samples, 3 is floating point.
inline void WriteWav(const std::string& path, int rate, int format, int bits, std::string_view samples) {
    std::string file = "RIFF....WAVEfmt ";
    const auto add = [&](auto number) { file.append(reinterpret_cast<const char*>(&number), sizeof number); };
    // The casts set the width of each field. At 44100 Hz and 16 bits the last three are 88200
    // bytes a second, 2 bytes a frame and 16.
    add(uint32_t(16)), add(uint16_t(format)), add(uint16_t(1)), add(uint32_t(rate)), add(uint32_t(rate * bits / 8)),
        add(uint16_t(bits / 8)), add(uint16_t(bits));
    file += "data";
    add(uint32_t(samples.size()));
    Files::Write(path, file.append(samples));
}

inline void WriteWav(const std::string& path, int rate, int frames, const Shape& shape) {
    std::vector<int16_t> pcm;
    // 0.5 becomes 16384 and -1 becomes -32768. A shape must stay below 1, as 32768 does not fit
    // into `int16_t`.
    for (int i = 0; i < frames; ++i) pcm.push_back(int16_t(std::lround(shape(i) * 32768)));
    WriteWav(path, rate, 1, 16, {reinterpret_cast<const char*>(pcm.data()), pcm.size() * 2});
}

inline void WriteOgg(const std::string& path, int rate, int frames, const Shape& shape) {
    vorbis_info info;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 1, rate, 0.8f);
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state encoder;
    vorbis_analysis_init(&encoder, &info);
    vorbis_block block;
    vorbis_block_init(&encoder, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);

    std::string file;
    const auto writePages = [&](auto takePage) {
        ogg_page page;
        while (takePage(&stream, &page)) {
            file.append(reinterpret_cast<const char*>(page.header), size_t(page.header_len));
            file.append(reinterpret_cast<const char*>(page.body), size_t(page.body_len));
        }
    };
    ogg_packet headers[3];
    vorbis_analysis_headerout(&encoder, &comment, &headers[0], &headers[1], &headers[2]);
    for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
    // Flushing ends the page early, since Vorbis wants its audio to begin on a fresh page.
    writePages(ogg_stream_flush);
    // 2500 frames go in as 1024, 1024, 452 and 0; `count` starts at 1 only to enter the loop.
    for (int done = 0, count = 1; count > 0; done += count) {
        count = std::min(frames - done, 1024);  // 0 ends the stream
        float** const buffer = vorbis_analysis_buffer(&encoder, 1024);
        for (int i = 0; i < count; ++i) buffer[0][i] = shape(done + i);
        vorbis_analysis_wrote(&encoder, count);
        while (vorbis_analysis_blockout(&encoder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&encoder, &packet);)
                ogg_stream_packetin(&stream, &packet);
        }
        // Takes only pages that are full, until the packet that ends the stream pushes out the
        // rest.
        writePages(ogg_stream_pageout);
    }
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&encoder);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    Files::Write(path, file);
}

}  // namespace SoundFiles
