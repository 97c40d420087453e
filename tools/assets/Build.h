#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <exception>
#include <filesystem>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

/// What the steps of the asset build share.

/// Increase it when the same assets produce different data: every build folder then makes its data anew.
constexpr int DataVersion = 5;

/// Collects the problems in the assets, so that one run reports them all. Thread-safe.
class Problems {
public:
    /// `line` 0: the whole file.
    static void Add(const std::filesystem::path& file, int line, const std::string& text);
    static int Count();
};

std::string ReadFile(const std::filesystem::path& path);
/// Writes beside the target and renames: readers see the old file or the new one.
void WriteFile(const std::filesystem::path& path, std::string_view content);

std::string Compress(const void* bytes, size_t size);  // as one LZ4 block
/// Returns false unless the result is exactly `size` bytes.
bool Decompress(std::string_view block, void* bytes, size_t size);

uint64_t Hash(std::string_view bytes, uint64_t seed = 0);
std::string HexName(uint64_t hash);

int LineAt(std::string_view text, size_t position);

/// Runs `work(i)` for every i below `count` on all cores. Exceptions are reported as problems.
template <class F> void InParallel(size_t count, F&& work) {
    std::atomic<size_t> next = 0;
    const auto run = [&] {
        for (size_t i = next++; i < count; i = next++) {
            try {
                work(i);
            } catch (const std::exception& failure) {
                Problems::Add("assets", 0, failure.what());
            }
        }
    };
    std::vector<std::jthread> threads;
    const size_t wanted = std::min<size_t>(count, std::thread::hardware_concurrency());
    for (size_t i = 1; i < wanted; ++i) threads.emplace_back(run);
    run();
}
