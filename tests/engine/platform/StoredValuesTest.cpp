/*
 * Checks what Preferences and SecretStore keep between two runs of the engine on the same folder.
 * Ending one engine and starting another over the fixture's folder plays the part of a restart.
 * Between or during runs the tests look at the files directly, or alter them, to check
 * permissions, damaged content and recovery.
 */
#include <sys/stat.h>

#include <filesystem>

#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"

namespace {

/// A persistent folder that outlives the engine, as between two starts of the game.
class StoredValues : public testing::Test {
protected:
    // Runs after the test body, whose local engine is gone by then and can no longer write into
    // the folder.
    ~StoredValues() override { std::filesystem::remove_all(folder); }
    std::unique_ptr<TestEngine> Start() {
        return std::make_unique<TestEngine>(TestEngine::Options{.persistentFolder = folder});
    }
    int PermissionsOf(const std::string& name) {
        struct stat info{};
        stat((folder + "/" + name).c_str(), &info);
        // The mask drops the file type and keeps the nine permission bits.
        return info.st_mode & 0777;
    }
    const std::string folder = testing::TempDir() + "stored-" + std::to_string(getpid());
};

}  // namespace

TEST_F(StoredValues, PreferencesSurviveARestart) {
    auto engine = Start();
    Preferences::SetText("GameVersion", "1.34.0");
    Preferences::SetInt("Level", -5);
    Preferences::SetText("Gone", "x");
    Preferences::Delete("Gone");
    engine->Pause(true);
    EXPECT_TRUE(Files::Exists(folder + "/preferences.json"));  // the system may end a paused game
    // Set after the pause has saved, so the 7 found later shows that ending the engine saves too.
    Preferences::SetInt("Level", 7);
    // Ends the old engine first; assigning Start() directly would build the second while the first
    // still exists.
    engine = nullptr;
    engine = Start();
    EXPECT_EQ(Preferences::GetText("GameVersion", "0.0.0"), "1.34.0");
    EXPECT_EQ(Preferences::GetInt("Level"), 7);
    EXPECT_EQ(Preferences::GetInt("GameVersion", -1), -1);  // of another kind
    EXPECT_FALSE(Preferences::Has("Gone"));
}

TEST_F(StoredValues, BrokenPreferencesAreSetAside) {
    const std::string path = folder + "/preferences.json";
    // One text is cut off, the other is valid JSON but not an object.
    for (const char* broken : {"{\"Level\": 12", "[]"}) {
        Files::Write(path, broken);
        const auto engine = Start();
        EXPECT_EQ(Preferences::GetInt("Level", -1), -1);
        Preferences::SetInt("Level", 1);
        Preferences::Save();
        EXPECT_EQ(engine->Log().size(), 1u);
    }
    // Numbered names keep the second broken file from replacing the first.
    EXPECT_EQ(Files::Read(path + ".broken1"), "{\"Level\": 12");
    EXPECT_EQ(Files::Read(path + ".broken2"), "[]");
}

TEST_F(StoredValues, SecretsAreUnreadableForOthers) {
    auto engine = Start();
    SecretStore::Set("token", "correct horse");
    SecretStore::Set("other", "x");
    SecretStore::Set("other", "");
    for (const char* name : {"secrets.key", "secrets.dat"}) EXPECT_EQ(PermissionsOf(name), 0600) << name;
    EXPECT_EQ(PermissionsOf(""), 0700);
    std::string sealed = *Files::Read(folder + "/secrets.dat");
    EXPECT_EQ(sealed.find("horse"), sealed.npos);
    engine = nullptr;
    engine = Start();
    EXPECT_EQ(SecretStore::Get("token"), "correct horse");
    EXPECT_EQ(SecretStore::Get("other"), "");
    engine = nullptr;

    sealed.back() ^= 1;  // one changed bit is noticed
    // Written while no engine runs, so the next start meets the altered bytes.
    Files::Write(folder + "/secrets.dat", sealed);
    engine = Start();
    EXPECT_EQ(SecretStore::Get("token"), "");
    EXPECT_EQ(engine->Log().size(), 1u);
    SecretStore::Set("token", "new");
    EXPECT_EQ(SecretStore::Get("token"), "new");
}
