#include "app/files/FileService.h"

#include <charconv>

#include "app/AppHost.h"
#include "app/files/LevelArchive.h"
#include "app/levels/LevelType.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/platform/Settings.h"
#include "engine/network/Http.h"
#include "engine/platform/Files.h"
#include "protocol/MessageCodec.h"
#include "protocol/level/LevelData.pb.h"

using Data::Level::LevelData;

std::string FileService::AbTestLevelsParentDirectory() { return Files::PersistentFolder() + "/Levels"; }
std::string FileService::DownloadedLevelsFolder() { return Files::PersistentFolder() + "/Levels/Downloaded"; }
std::string FileService::MainLevelsFolder() { return Constants::StreamingAssetsPath() + "/Levels/Game"; }
std::string FileService::PartyLevelsFolder() { return Constants::StreamingAssetsPath() + "/Levels/Party"; }
std::string FileService::FallbackLevelPath() { return MainLevelsFolder() + "/" + FallbackLevelName; }

FileService::FileService() { ClearDownloadedLevels(); }

void FileService::ClearDownloadedLevels() {
    Files::Delete(DownloadedLevelsFolder());
    Files::CreateFolder(DownloadedLevelsFolder());
}

std::shared_ptr<LevelData> FileService::LoadLevel(const std::string& levelName, const std::string& levelFolder,
                                                  bool prioritiseAbLevels) {
    if (prioritiseAbLevels && _tryLoadAbTestLevels) {
        const std::string parent = AbTestLevelsParentDirectory();
        std::vector<std::string> folders = Files::List(parent);
        std::erase_if(folders, [&](const std::string& name) {
            return !name.starts_with(AbTestLevelsFolderName) || !Files::IsFolder(parent + "/" + name);
        });
        std::stable_sort(folders.begin(), folders.end(),
                         [](const auto& x, const auto& y) { return DirectorySorterDescending(x, y) < 0; });
        for (const std::string& folder : folders)
            if (auto levelData =
                    TryLoadLevelData(LevelDataEnvironment::Offline, parent + "/" + folder + "/" + levelName))
                return levelData;
    }
    if (auto levelData = TryLoadLevelData(LevelDataEnvironment::Offline, levelFolder + "/" + levelName))
        return levelData;
    return TryLoadLevelData(LevelDataEnvironment::Fallback, FallbackLevelPath());
}

/// Returns an error message, or an empty string on success.
static std::string Read(const std::string& path, LevelData& levelData) {
    if (Files::Size(path) > int64_t(LevelArchive::MaxFileBytes)) return "larger than any level";
    const auto bytes = Files::Read(path);
    if (!bytes) return "can't be read";
    if (!Protocol::DecodeInto(levelData, *bytes)) return "no level data";
    return AppHost::Instance().FindLevelFault(levelData);
}

std::shared_ptr<LevelData> FileService::TryLoadLevelData(LevelDataEnvironment environment,
                                                         const std::string& levelPath) {
    if (!Files::Exists(levelPath) || Files::IsFolder(levelPath)) return nullptr;
    auto levelData = std::make_shared<LevelData>();
    if (const std::string fault = Read(levelPath, *levelData); !fault.empty()) {
        if (environment != LevelDataEnvironment::Online) {
            LogManager::LogError(LogTag::Level, "Error loading level file. Path: " + levelPath + " Error: " + fault);
            AppHost::Instance().ReportUnreadableLevel();
        }
        return nullptr;
    }
    AppHost::Instance().CompleteLevel(*levelData);
    levelData->set_levelenvironment(int(environment));
    LogManager::LogInfo(LogTag::Level, "Level data loaded from: " + levelPath);
    return levelData;
}

std::string FileService::GetLevelVersion(int levelNo, int levelType) {
    const AppHost::LevelFile file = AppHost::Instance().LevelFileOf(levelNo, levelType);
    const auto levelData = LoadLevel(file.name, file.folder, true);
    return levelData ? levelData->version() : "";
}

std::vector<std::string> FileService::GetAllLevelNames(int levelType) const {
    if (levelType != LevelType::Main && levelType != LevelType::Puzzle) return {};
    const std::string folder = levelType == LevelType::Main ? MainLevelsFolder() : PartyLevelsFolder();
    std::vector<std::string> paths;
    for (const std::string& name : Files::List(folder))
        if (name.ends_with(LevelArchive::LevelFileEnding)) paths.push_back(folder + "/" + name);
    return paths;
}

void FileService::DownloadOnlineLevels(std::function<void(bool)> onComplete) {
    std::string host = Settings::Get("level_download");
    if (host.ends_with('/')) host.pop_back();
    Http::Send({.address = host + "/levels/download"}, [onComplete = std::move(onComplete)](HttpResponse response) {
        FileService* const files = Find();
        if (!files) return;  // the application scope has ended
        const bool isDownloaded = files->StoreDownloadedLevels(response);
        if (onComplete) onComplete(isDownloaded);
    });
}

bool FileService::StoreDownloadedLevels(const HttpResponse& response) {
    if (!response.IsSuccess()) {
        LogManager::LogError(LogTag::Debug,
                             response.status ? Format("HTTP status {0}", response.status) : response.error);
        return false;
    }
    if (!ExtractZipToFolder(response.body, DownloadedLevelsFolder())) {
        LogManager::LogError(LogTag::Debug, "The downloaded levels can't be unpacked.");
        return false;
    }
    LogManager::LogInfo(LogTag::Level, "Online levels are downloaded.");
    return true;
}

bool FileService::ExtractZipToFolder(std::string_view archive, const std::string& outPath) {
    const auto levels = LevelArchive::Read(archive);
    if (!levels) return false;
    bool written = outPath.empty() || Files::CreateFolder(outPath);
    for (const auto& [name, content] : *levels)
        written = written && Files::Write(outPath.empty() ? name : outPath + "/" + name, content);
    return written;
}

int FileService::DirectorySorterDescending(const std::string& x, const std::string& y) {
    const auto numberOf = [](const std::string& folder) {
        std::string name = folder.substr(folder.rfind('/') + 1);
        const size_t length = std::string_view(AbTestLevelsFolderName).size();
        for (size_t at = 0; (at = name.find(AbTestLevelsFolderName, at)) != name.npos;) name.erase(at, length);
        int number = 0;
        const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
        return error == std::errc() && end == name.data() + name.size() ? number : 0;
    };
    const int first = numberOf(x), second = numberOf(y);
    return (second > first) - (second < first);
}
