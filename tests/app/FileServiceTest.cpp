#include "app/files/FileService.h"

#include "app/MakeArchive.h"
#include "app/ReadLog.h"
#include "app/files/LevelArchive.h"
#include "board/MakeLevel.h"
#include "engine/test/TestEngine.h"
#include "protocol/MessageCodec.h"
#include "server/InProcessServer.h"
#include "server/features/SessionRules.h"

using Data::Level::LevelData;

class LevelFiles : public testing::Test {
protected:
    LevelFiles() { ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope); }

    void Write(const std::string& folder, const std::string& version) {
        LevelData level = MakeSmallLevel();
        level.set_version(version);
        level.set_levelenvironment(7);
        Files::Write(root + folder + "/Level999.tessar", Protocol::Encode(level));
    }
    std::string Load(bool prioritiseAbLevels = true) {
        const auto level = FileService::Instance().LoadLevel("Level999.tessar", root + "Shipped", prioritiseAbLevels);
        return level ? level->version() + ", " + std::to_string(level->levelenvironment()) : "none";
    }

    TestEngine engine;
    const std::string root = Files::PersistentFolder() + "/Levels/";
};

TEST_F(LevelFiles, AreSearchedFromTheLatestTestToTheFallback) {
    for (const char* folder : {"AbTestLevels3", "AbTestLevels12", "AbTestLevelsX", "Shipped"}) Write(folder, folder);
    EXPECT_EQ(Load(), "Shipped, 0");  // no test is running
    FileService::Instance().TryLoadAbTestLevels(true);
    EXPECT_EQ(Load(), "AbTestLevels12, 0");
    EXPECT_EQ(Load(false), "Shipped, 0");

    Files::Write(root + "AbTestLevels12/Level999.tessar", "no level at all");
    EXPECT_EQ(Load(), "AbTestLevels3, 0");
    EXPECT_EQ(ReadLog("Error |"), std::vector{"Error | Level: Error loading level file. Path: " + root +
                                              "AbTestLevels12/Level999.tessar Error: no level data"});
    for (const char* folder : {"AbTestLevels3", "AbTestLevelsX", "Shipped"}) Files::Delete(root + folder);
    const auto fallback = FileService::Instance().LoadLevel("Level999.tessar", root + "Shipped", true);
    ASSERT_TRUE(fallback);
    EXPECT_EQ(fallback->levelenvironment(), int(LevelDataEnvironment::Fallback));
}

// Everything under Levels/ in the packaged folder can be played.
TEST_F(LevelFiles, ShippedWithTheGameAreValid) {
    int count = 0;
    for (const int levelType : {0, 1})
        for (const std::string& path : FileService::Instance().GetAllLevelNames(levelType)) {
            EXPECT_TRUE(FileService::Instance().TryLoadLevelData(LevelDataEnvironment::Offline, path)) << path;
            ++count;
        }
    EXPECT_GE(count, 2);
    EXPECT_EQ(ReadLog("Error |"), std::vector<std::string>());
}

TEST_F(LevelFiles, ComeFlattenedOutOfAnArchive) {
    const std::string target = root + "Downloaded";
    const auto unpacked = [&] { return Files::List(target); };
    const std::string good = MakeArchive({{"a/", ""},
                                          {"a/b/Level007.tessar", "seven"},
                                          {"../../Level008.tessar", "eight"},
                                          {"a/..", "up"},
                                          {"a\\Level009.tessar", "nine"},
                                          {"notes.txt", "hello"},
                                          {".tessar", "nameless"}});
    EXPECT_TRUE(FileService::ExtractZipToFolder(good, target));
    EXPECT_EQ(unpacked(), (std::vector<std::string>{"Level007.tessar", "Level008.tessar"}));
    EXPECT_EQ(Files::Read(target + "/Level007.tessar"), "seven");
    EXPECT_FALSE(Files::Exists(Files::PersistentFolder() + "/Level008.tessar"));

    FileService::Instance().ClearDownloadedLevels();
    EXPECT_FALSE(FileService::ExtractZipToFolder(good.substr(0, good.size() / 2), target));
    EXPECT_FALSE(FileService::ExtractZipToFolder("", target));
    EXPECT_FALSE(FileService::ExtractZipToFolder(
        MakeArchive(
            {{"Level001.tessar", "one"}, {"Level002.tessar", std::string(LevelArchive::MaxFileBytes + 1, ' ')}}),
        target));
    EXPECT_EQ(unpacked(), std::vector<std::string>());
}

TEST_F(LevelFiles, AreDownloadedAndUnpacked) {
    InProcessServer server;
    server.Attach();
    const auto download = [&](std::string archive) {
        server.Get<StandIn::SessionRules>().LevelArchive = std::move(archive);
        std::optional<bool> result;
        FileService::Instance().DownloadOnlineLevels([&](bool isDownloaded) { result = isDownloaded; });
        engine.Step(2);
        return result;
    };
    EXPECT_EQ(download(""), false);  // the server answers 404
    EXPECT_EQ(download("not a zip"), false);
    EXPECT_EQ(download(MakeArchive({{"new/Level007.tessar", "seven"}})), true);
    EXPECT_EQ(Files::Read(FileService::DownloadedLevelsFolder() + "/Level007.tessar"), "seven");
}
