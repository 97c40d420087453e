// Serves the stand-in on loopback. See ../README.md.

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "server/core/Addresses.h"
#include "server/core/TeamChannel.h"
#include "server/program/Listener.h"

namespace {

using namespace StandIn;

constexpr const char* Usage = R"(Usage: server [options]

  --port N              listen on this port of 127.0.0.1 (default: a free one); the port is printed first
  --state FILE          keep players and teams in this file
  --while-locked FILE   end when no other process holds a lock (flock) on this file
  --answer-after S      hold every answer to commands back for S seconds
  --events all|none     whether the calendar lists its live events and parties (default: all)
  --game-options PORT   print the options that point the game at that port, and quit
)";

struct Arguments {
    int port = 0;
    std::string stateFile;
    std::string lockFile;
    double answerDelay = 0;
    bool listsEvents = true;
    int gameOptionsPort = 0;
};

/// Throws `std::logic_error` for anything that it doesn't understand.
Arguments Parse(const std::vector<std::string>& words) {
    Arguments arguments;
    for (size_t i = 0; i < words.size(); i += 2) {
        const std::string &name = words[i], &value = words.at(i + 1);
        if (name == "--port")
            arguments.port = std::stoi(value);
        else if (name == "--state")
            arguments.stateFile = value;
        else if (name == "--while-locked")
            arguments.lockFile = value;
        else if (name == "--answer-after")
            arguments.answerDelay = std::stod(value);
        else if (name == "--events" && (value == "all" || value == "none"))
            arguments.listsEvents = value == "all";
        else if (name == "--game-options")
            arguments.gameOptionsPort = std::stoi(value);
        else
            throw std::invalid_argument(name);
    }
    return arguments;
}

/// Keeps the server's state in a file. With an empty path it does nothing.
class StateFile {
public:
    /// Throws if the file exists but can't be read, so that it is never overwritten.
    StateFile(Server& server, std::string path) : _server(server), _path(std::move(path)) {
        if (_path.empty() || !std::filesystem::exists(_path)) return;
        std::ostringstream text;
        text << std::ifstream(_path).rdbuf();
        try {
            _server.LoadState(text.str());
        } catch (const std::exception& e) {
            throw std::runtime_error(_path + " is damaged; delete it to start anew: " + e.what());
        }
    }

    void SaveIfChanged() {
        if (_path.empty()) return;
        std::string text = _server.SaveState();
        if (text == _saved) return;
        // Written beside the file and renamed, so that a kill leaves the old state.
        const std::string temporary = _path + ".new";
        if (!(std::ofstream(temporary) << text << std::flush) || std::rename(temporary.c_str(), _path.c_str()) != 0)
            std::fprintf(stderr, "server: can't write %s\n", _path.c_str());
        _saved = std::move(text);
    }

private:
    Server& _server;
    const std::string _path;
    std::string _saved;
};

int64_t SystemClock() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

void Serve(const Arguments& arguments) {
    umask(0077);  // the state holds tokens and login ids
    Server server({.clock = SystemClock, .recordsRequests = false});
    StateFile state(server, arguments.stateFile);
    if (!arguments.listsEvents) server.Calendar().ListOnly({});
    if (arguments.answerDelay > 0)
        server.Order({.kind = Fault::ReplyLate, .seconds = arguments.answerDelay, .count = Fault::Always});
    const int lock = arguments.lockFile.empty() ? -1 : open(arguments.lockFile.c_str(), O_RDONLY);
    if (!arguments.lockFile.empty() && lock < 0) throw std::runtime_error("can't open " + arguments.lockFile);

    TeamChannel& channel = server.Channel();
    int64_t lastSaveTime = 0;
    Listener listener;
    listener.onListening = [](int port) {
        std::printf("%d\n", port);
        std::fflush(stdout);
    };
    listener.onRequest = [&](std::string method, std::string target, std::string body) {
        PlainAnswer answer = server.Answer({std::move(method), std::move(target), std::move(body)});
        state.SaveIfChanged();  // before the game can rely on the answer
        return Listener::Answer{answer.status, std::move(answer.body), answer.delay};
    };
    listener.onOpen = [&](Listener::Send send, std::function<void()> close) { return channel.Open({send, close}); };
    listener.onMessage = std::bind_front(&TeamChannel::Receive, &channel);
    listener.onClose = std::bind_front(&TeamChannel::Close, &channel);
    listener.onTick = [&] {
        server.Advance();
        if (std::exchange(lastSaveTime, server.Now()) != server.Now()) state.SaveIfChanged();
        // The lock is kept until the process ends, so a game that starts now waits for that and starts a new server.
        return lock < 0 || flock(lock, LOCK_EX | LOCK_NB) != 0;
    };
    listener.Run(arguments.port, TeamChannel::Path);
    state.SaveIfChanged();
}

}  // namespace

int main(int count, char** words) {
    Arguments arguments;
    try {
        arguments = Parse({words + 1, words + count});
    } catch (const std::logic_error&) {
        std::fputs(Usage, stderr);
        return 2;
    }
    if (arguments.gameOptionsPort != 0) {
        for (const auto& [setting, path] : Addresses)
            std::printf("--set\n%s=http://127.0.0.1:%d/%s\n", setting, arguments.gameOptionsPort, path);
        return 0;
    }
    try {
        Serve(arguments);
    } catch (const std::exception& e) {
        std::fprintf(stderr, "server: %s\n", e.what());
        return 1;
    }
}
