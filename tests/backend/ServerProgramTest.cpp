#include <fcntl.h>
#include <sys/file.h>

#include <filesystem>

#include "ChildServer.h"
#include "app/ReadLog.h"
#include "app/platform/Settings.h"
#include "backend/channel/TessarBackendService.h"
#include "backend/socket/SocketService.h"
#include "data/inventory/InventoryService.h"
#include "game/WholeGame.h"

/// The whole game against the server's program, over real sockets.
class ServerProgram : public WholeGame {
protected:
    ServerProgram() {
        EXPECT_TRUE(mkdtemp(_folder.data()));
        // The server ends with this lock, also if the test crashes.
        _lock = open((_folder + "/lock").c_str(), O_CREAT | O_RDONLY | O_CLOEXEC, 0600);
        flock(_lock, LOCK_SH);
        Start();
    }
    ~ServerProgram() override {
        program.reset();
        close(_lock);
        Files::Delete(_folder);
    }

    void Start() {
        const std::string path = std::filesystem::read_symlink("/proc/self/exe").replace_filename("server");
        program.emplace(std::vector<std::string>{path, "--port", _port, "--state", _folder + "/state.json",
                                                 "--while-locked", _folder + "/lock"});
        ASSERT_FALSE(program->Port().empty());
        _port = program->Port();
    }
    void BeforeFirstFrame() override {
        Settings::Override("backend", "http://127.0.0.1:" + _port + "/");
        Settings::Override("socket", "http://127.0.0.1:" + _port + "/socket/");
    }
    /// Keeps the game's clock from running far ahead of the network's.
    bool WaitUntil(const std::function<bool()>& condition) {
        return engine->StepUntil([&] { return condition() || usleep(8000) != 0; });
    }
    bool WaitUntilIdle() {
        return WaitUntil([] { return TessarBackendService::Instance().IsIdle(); });
    }
    std::string StateFile() const { return Files::Read(_folder + "/state.json").value_or(""); }

    std::optional<ChildServer> program;

private:
    std::string _folder = std::filesystem::temp_directory_path() / "server-XXXXXX";
    std::string _port = "0";
    int _lock = -1;
};

TEST_F(ServerProgram, PlayGoesOnWhenTheServerIsMissingKilledAndStartedAgain) {
    program.reset();
    OpenLevel(7);
    ASSERT_TRUE(WaitUntil([] { return !ReadLog("Command failed: LoginMsg").empty(); }));
    Start();
    while (Time::Game() < 60) engine->StepUneven(0.1f);
    ASSERT_TRUE(WaitUntilIdle());
    const int userId = UserId();
    EXPECT_NE(userId, 0);

    program.reset();
    WinAndLeave();
    ASSERT_TRUE(WaitUntilIdle());
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 8);

    Start();
    InventoryService::Instance().SetCoins(4321);
    ASSERT_TRUE(WaitUntilIdle());
    EXPECT_NE(StateFile().find("\"coins\": 4321"), std::string::npos);
    EXPECT_EQ(ReadLog("Login reply arrived.").size(), 1u) << "the state file keeps the session";
    EXPECT_EQ(UserId(), userId);
}

TEST_F(ServerProgram, TheChannelRefusesAnUnknownToken) {
    OpenHome(3);
    SocketService::Instance().SetAuthenticationData(Json::Parse(R"({"team_id":7,"token":"guessed"})"));
    SocketService::Instance().Connect();
    EXPECT_TRUE(WaitUntil([] { return !ReadLog("socket connection! Error: Not authorized").empty(); }));
}
