#pragma once

#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

/// Where a level was read from.
NAMED_ENUM(LevelDataEnvironment, Offline, Online, Fallback);

/// Finds and reads level files: folders of running A/B tests first, then the shipped ones, then one fixed level. A file
/// that is unreadable or breaks a rule of the format is logged, and the search goes on.
class FileService final : public ApplicationScoped<FileService> {
public:
    static constexpr const char* FallbackLevelName = "Level033.tessar";
    static constexpr const char* AbTestLevelsFolderName = "AbTestLevels";  // followed by the test's number
    static std::string DownloadedLevelsFolder();
    static std::string MainLevelsFolder();
    static std::string PartyLevelsFolder();
    static std::string FallbackLevelPath();
    /// Holds the folders of A/B tests.
    static std::string AbTestLevelsParentDirectory();

    /// Deletes the downloaded levels.
    FileService();
    void ClearDownloadedLevels();

    /// Whether `LoadLevel` looks into the A/B folders at all.
    void TryLoadAbTestLevels(bool state) { _tryLoadAbTestLevels = state; }

    /// Returns null if not even the fallback level can be read.
    std::shared_ptr<Data::Level::LevelData> LoadLevel(const std::string& levelName, const std::string& levelFolder,
                                                      bool prioritiseAbLevels);
    std::shared_ptr<Data::Level::LevelData> TryLoadLevelData(LevelDataEnvironment environment,
                                                             const std::string& levelPath);
    std::string GetLevelVersion(int levelNo, int levelType);
    /// Paths of all main levels (type 0) or party levels (type 1).
    std::vector<std::string> GetAllLevelNames(int levelType) const;

    /// The callback receives whether the levels are available.
    void DownloadOnlineLevels(std::function<void(bool)> onComplete = {});
    /// Extracts an archive's level files without their folders. Returns false and writes nothing if the archive is
    /// broken or has invalid content.
    static bool ExtractZipToFolder(std::string_view archive, const std::string& outPath);

    /// Sorts the folder of the later test first. Returns a negative number, zero or a positive number.
    static int DirectorySorterDescending(const std::string& x, const std::string& y);

private:
    bool StoreDownloadedLevels(const struct HttpResponse& response);
    bool _tryLoadAbTestLevels = false;
};
