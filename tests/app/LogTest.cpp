#include "app/log/LogFileWriter.h"

#include <zip.h>

#include "app/ReadLog.h"
#include "engine/test/TestEngine.h"

class GameLog : public testing::Test {
protected:
    TestEngine engine;
    const std::string folder = Files::PersistentFolder(), logs = folder + "/logs/";
    std::string Read(const char* name) const { return Files::Read(logs + name).value_or("(none)"); }
};

TEST_F(GameLog, WritesLinesUpToTheLast) {
    engine.SetUtc(1'767'225'600'042);
    LogManager::OnBeforeSplashScreen();
    LogManager::LogTrace(LogTag("Regatta"), "fine");
    LogManager::HandleNativeLogMessages({EngineLogKind::Exception, "oops", "here"});
    LogManager::HandleNativeLogMessages({EngineLogKind::Info, "chatter", ""});
    LogManager::LogWarning(LogTag::Scene, "bye");
    LogManager::Dispose();
    const std::string text = Read("tessar.log");
    EXPECT_TRUE(text.starts_with("01-01-2026 | 00:00:00.042 | Info | Logger: \n")) << text;
    EXPECT_NE(text.find("Info | Logger: FileLogger is initialized.\n"), std::string::npos);
    EXPECT_TRUE(text.ends_with("| Info | Regatta: fine\n01-01-2026 | 00:00:00.042 | Error | Engine: oops\nhere\n"
                               "01-01-2026 | 00:00:00.042 | Warning | Scene: bye\n"))
        << text;
}

TEST_F(GameLog, RollsWhenFull) {
    Files::Write(logs + "tessar_archive.log", "very old");
    Files::Write(logs + "tessar.log", std::string(size_t(LogFileWriter::MaxFileSizeInByte) - 1, 'x'));
    LogFileWriter writer(folder);
    writer.Write(LogLevel::Info, LogTag::Debug, "last of the old");
    writer.Write(LogLevel::Info, LogTag::Debug, "first of the new");
    writer.Dispose();
    EXPECT_TRUE(Read("tessar_archive.log").ends_with("last of the old\n"));
    EXPECT_TRUE(Read("tessar.log").ends_with("first of the new\n"));
    EXPECT_EQ(Read("tessar.log").find("old"), std::string::npos);
}

TEST_F(GameLog, ZipsAllButTheOpenFile) {
    LogFileWriter writer(folder);
    for (const char* line : {"one", "two"}) {  // without an archive, and with one
        writer.Write(LogLevel::Info, LogTag::Debug, line);
        ASSERT_TRUE(writer.Compress());
    }
    zip_t* const archive = zip_open((folder + "/logs.zip").c_str(), ZIP_RDONLY, nullptr);
    ASSERT_TRUE(archive);
    EXPECT_EQ(zip_get_num_entries(archive, 0), 1);
    zip_file_t* const file = zip_fopen(archive, "tessar_archive.log", 0);
    ASSERT_TRUE(file);
    std::string text(1000, '\0');
    text.resize(size_t(zip_fread(file, text.data(), text.size())));
    EXPECT_NE(text.find("Debug: one\n"), std::string::npos);
    EXPECT_TRUE(text.ends_with("Debug: two\n"));
    zip_fclose(file);
    zip_discard(archive);
}

TEST_F(GameLog, KeepsWorkingWhenNothingCanBeWritten) {
    Files::Write(folder + "/logs", "a file in the folder's place");
    for (size_t i = 0; i < LogFileWriter::MaxWaitingCount + 10; ++i) LogManager::LogInfo(LogTag::Debug, "waiting");
    std::optional<bool> isMade;
    LogManager::Compress([&](bool isGood) { isMade = isGood; });
    EXPECT_TRUE(engine.StepUntil([&] {
        usleep(1000);
        return isMade.has_value();
    }));
    EXPECT_EQ(isMade, false);
    const std::clock_t before = std::clock();
    usleep(200'000);
    EXPECT_LT(std::clock() - before, CLOCKS_PER_SEC / 10);  // the writer sleeps instead of retrying constantly
    // Once the folder is writable again, the newest lines are written.
    Files::Delete(folder + "/logs");
    const auto lines = ReadLog();
    ASSERT_EQ(lines.size(), LogFileWriter::MaxWaitingCount + 1);
    EXPECT_NE(lines[0].find("lines lost"), std::string::npos);
}

TEST_F(GameLog, SaysOnceOnTheConsoleThatItsFileCanNotBeOpened) {
    Files::CreateFolder(folder + "/blocked/logs/tessar.log");
    testing::internal::CaptureStderr();
    LogFileWriter writer(folder + "/blocked");
    writer.Flush();
    writer.Dispose();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Exception on creating StreamWriter: Is a directory\n");
}
