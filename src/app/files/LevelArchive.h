#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

/// Level files out of a zip archive that came from outside.
class LevelArchive {
public:
    static constexpr const char* LevelFileEnding = ".tessar";
    static constexpr size_t MaxFileBytes = 1 << 20, MaxTotalBytes = 32 << 20;
    static constexpr int MaxEntries = 5000;

    /// Contents by file name, without the folders they lie in; other files are passed over. None when the archive is
    /// broken or larger than any real one.
    static std::optional<std::map<std::string, std::string>> Read(std::string_view archive);

private:
    static bool IsLevelFileName(std::string_view name);
};
