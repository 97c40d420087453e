#pragma once

#include <fcntl.h>
#include <sys/file.h>

#include <filesystem>

#include "ChildServer.h"
#include "app/platform/Settings.h"
#include "backend/channel/TessarBackendService.h"
#include "engine/platform/Files.h"
#include "game/WholeGame.h"

/// The whole game against the server's program, over real sockets. The server lists no events.
class ServerProgram : public WholeGame {
protected:
    /// With a port, it uses the server that runs there instead of starting one.
    explicit ServerProgram(const char* port = nullptr) : _port(port ? port : "0") {
        EXPECT_TRUE(mkdtemp(_folder.data()));
        // The server ends with this lock, also if the test crashes.
        _lock = open((_folder + "/lock").c_str(), O_CREAT | O_RDONLY | O_CLOEXEC, 0600);
        flock(_lock, LOCK_SH);
        if (!port) Start();
    }
    ~ServerProgram() override {
        program.reset();
        close(_lock);
        Files::Delete(_folder);
    }

    void Start() {
        const std::string path = std::filesystem::read_symlink("/proc/self/exe").replace_filename("server");
        program.emplace(std::vector<std::string>{path, "--port", _port, "--state", _folder + "/state.json",
                                                 "--while-locked", _folder + "/lock", "--events", "none"});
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
    std::string _port;
    int _lock = -1;
};
