#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

struct LevelArchiveOptions {
    /// Refuses the whole archive if an entry has an absolute path or one with "..".
    bool refusesEscapingPaths = false;
};

/// Reads level files from an untrusted zip archive.
class LevelArchive {
public:
    static constexpr const char* LevelFileEnding = ".tessar";
    static constexpr size_t MaxFileBytes = 1 << 20, MaxTotalBytes = 32 << 20;
    static constexpr int MaxEntries = 5000;

    /// Returns the contents by file name, without folders; other files are skipped. Returns nullopt if the archive is
    /// broken or implausibly large.
    static std::optional<std::map<std::string, std::string>> Read(std::string_view archive,
                                                                  LevelArchiveOptions options = {});

private:
    static bool IsLevelFileName(std::string_view name);
};
