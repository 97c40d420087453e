/*
 * Provides the common ground of the build steps: a count of problems, whole-file reading and
 * writing, compression, hashing and line numbers. The problem count and the serial number of
 * temporary files are shared by the threads of a run; the first is guarded by a mutex, the second
 * is atomic.
 */
#include "Build.h"

#include <lz4.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <mutex>
#include <sstream>
#include <stdexcept>

namespace {
std::mutex mutex;
// The count never goes back, so callers compare it before and after a step to learn whether that
// step had problems.
int count = 0;
}  // namespace

void Problems::Add(const std::filesystem::path& file, int line, const std::string& text) {
    // The lock also covers the printing, so messages from several threads come out one after the
    // other.
    const std::lock_guard lock(mutex);
    ++count;
    if (line > 0)
        std::fprintf(stderr, "%s:%d: error: %s\n", file.c_str(), line, text.c_str());
    else
        std::fprintf(stderr, "%s: error: %s\n", file.c_str(), text.c_str());
}

int Problems::Count() {
    const std::lock_guard lock(mutex);
    return count;
}

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    // For an empty file peek sets the end flag, and the result is an empty string. A file that
    // couldn't be opened has the fail flag without the end flag, and throws.
    if (file.peek() != std::ifstream::traits_type::eof()) text << file.rdbuf();
    if (!file.good() && !file.eof()) throw std::runtime_error("cannot read " + path.string());
    return std::move(text).str();
}

void WriteFile(const std::filesystem::path& path, std::string_view content) {
    std::filesystem::create_directories(path.parent_path());
    static std::atomic<int> serial = 0;
    // Process id and serial number keep writers in other processes and threads apart. The file
    // lies in the target's folder because a rename replaces a file in one step just within a file
    // system.
    const std::filesystem::path temporary =
        path.string() + "." + std::to_string(getpid()) + "-" + std::to_string(++serial) + ".tmp";
    std::ofstream file(temporary, std::ios::binary);
    file.write(content.data(), std::streamsize(content.size()));
    // Closing flushes the buffer, so a full disk may show up only here; the check has to come
    // after it.
    file.close();
    if (!file) {
        std::filesystem::remove(temporary);
        throw std::runtime_error("cannot write " + path.string());
    }
    std::filesystem::rename(temporary, path);
}

std::string Compress(const void* bytes, size_t size) {
    std::string block(size_t(LZ4_compressBound(int(size))), '\0');
    block.resize(
        size_t(LZ4_compress_default(static_cast<const char*>(bytes), block.data(), int(size), int(block.size()))));
    return block;
}

bool Decompress(std::string_view block, void* bytes, size_t size) {
    return LZ4_decompress_safe(block.data(), static_cast<char*>(bytes), int(block.size()), int(size)) == int(size);
}

uint64_t Hash(std::string_view bytes, uint64_t seed) {
    const auto mix = [](uint64_t a, uint64_t b) {
        const auto product = static_cast<unsigned __int128>(a) * b;
        return uint64_t(product) ^ uint64_t(product >> 64);
    };
    // The length goes into the start because the last word is filled up with zeros: 11 bytes are
    // read as 8 and 3, and without it trailing zero bytes would not count.
    uint64_t hash = mix(seed ^ 0x9E3779B97F4A7C15, bytes.size() ^ 0xD1B54A32D192ED03);
    while (!bytes.empty()) {
        uint64_t word = 0;
        const size_t length = std::min<size_t>(8, bytes.size());
        std::memcpy(&word, bytes.data(), length);
        hash = mix(hash ^ word, 0x8BB84B93962EACC9) + 0x2D358DCCAA6C78A5;
        bytes.remove_prefix(length);
    }
    return mix(hash, 0xD6E8FEB86659FD93);
}

std::string HexName(uint64_t hash) {
    char text[17];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
    return text;
}

int LineAt(std::string_view text, size_t position) {
    return 1 + int(std::count(text.begin(), text.begin() + ptrdiff_t(std::min(position, text.size())), '\n'));
}
