#pragma once

#include <zstd.h>

#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

/// The file of a sprite page: one Zstandard frame of RGBA pixels, each channel stored as its difference from the pixel
/// before, which makes gradients repeat. Inline, since the asset build doesn't link the engine.
namespace PageCodec {

inline std::string Encode(std::span<const uint8_t> pixels) {
    constexpr int Level = 16;  // about half a second for a full page; lower levels give 10 to 15 % larger files
    std::vector<uint8_t> differences(pixels.begin(), pixels.end());
    for (size_t i = 4; i < pixels.size(); ++i) differences[i] = uint8_t(pixels[i] - pixels[i - 4]);
    std::string file(ZSTD_compressBound(differences.size()), '\0');
    const size_t size = ZSTD_compress(file.data(), file.size(), differences.data(), differences.size(), Level);
    if (ZSTD_isError(size)) throw std::runtime_error(ZSTD_getErrorName(size));
    file.resize(size);
    return file;
}

/// Returns false unless the file fills `pixels` exactly.
inline bool Decode(std::string_view file, std::span<uint8_t> pixels) {
    if (ZSTD_decompress(pixels.data(), pixels.size(), file.data(), file.size()) != pixels.size()) return false;
    using Pixel = uint8_t __attribute__((vector_size(4)));  // adds all four channels at once
    Pixel sum{}, difference;
    for (size_t i = 0; i + sizeof sum <= pixels.size(); i += sizeof sum) {
        std::memcpy(&difference, &pixels[i], sizeof sum);
        sum += difference;
        std::memcpy(&pixels[i], &sum, sizeof sum);
    }
    return true;
}

}  // namespace PageCodec
