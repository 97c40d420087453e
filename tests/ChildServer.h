#pragma once

#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

/// A server program that lives as long as this object. It must print its port as its first line, and should end when
/// its standard input closes, so that it does not outlive a test that crashes.
class ChildServer {
public:
    explicit ChildServer(std::vector<std::string> command) {
        int ends[2];
        socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
        _line = ends[0];
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        std::vector<char*> arguments;
        for (std::string& word : command) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        const int error = posix_spawn(&_process, arguments[0], &actions, nullptr, arguments.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
        if (error) throw std::runtime_error(command[0] + " could not be started");
        for (char letter = 0; read(_line, &letter, 1) == 1 && letter != '\n';) _port += letter;
    }
    ChildServer(const ChildServer&) = delete;
    ~ChildServer() {
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
        close(_line);
    }

    const std::string& Port() const { return _port; }

private:
    pid_t _process = 0;
    int _line = -1;
    std::string _port;
};
