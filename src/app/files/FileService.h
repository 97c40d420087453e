#pragma once

#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

/// Where a level was read from.
enum class LevelDataEnvironment { Offline, Online, Fallback };
DESCRIBE_ENUM(LevelDataEnvironment, Offline, Online, Fallback);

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

    /// Empties the downloaded levels.
    FileService();
    void ClearDownloadedLevels();

    /// Whether `LoadLevel` looks into the A/B folders at all.
    void TryLoadAbTestLevels(bool state) { _tryLoadAbTestLevels = state; }

    /// None when not even the fallback level can be read.
    std::shared_ptr<Data::Level::LevelData> LoadLevel(const std::string& levelName, const std::string& levelFolder,
                                                      bool prioritiseAbLevels);
    std::shared_ptr<Data::Level::LevelData> TryLoadLevelData(LevelDataEnvironment environment,
                                                             const std::string& levelPath);
    std::string GetLevelVersion(int levelNo, int levelType);
    /// Paths of all main levels (type 0) or party levels (type 1).
    std::vector<std::string> GetAllLevelNames(int levelType) const;

    /// Calls back with whether the levels are there.
    void DownloadOnlineLevels(std::function<void(bool)> onComplete = {});
    /// Level files of an archive, without their folders. False when it is broken or holds anything unfit; nothing is
    /// written then.
    static bool ExtractZipToFolder(std::string_view archive, const std::string& outPath);

    /// The folder of the later test comes first. Negative, zero or positive.
    static int DirectorySorterDescending(const std::string& x, const std::string& y);

private:
    bool _tryLoadAbTestLevels = false;
};
