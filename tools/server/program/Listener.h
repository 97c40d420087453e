#pragma once
// Listener.cpp is slow to compile. Keep this header free of the project's other headers, and change it rarely.

#include <functional>
#include <string>

/// Plain HTTP and WebSocket on one port of 127.0.0.1, on the calling thread.
struct Listener {
    struct Answer {
        int status = 200;
        std::string body;
        double delay = 0;  // seconds
    };
    using Send = std::function<void(std::string data, bool isBinary)>;

    std::function<void(int port)> onListening;
    std::function<Answer(std::string method, std::string target, std::string body)> onRequest;
    /// Returns an id for the new WebSocket. `send` and `close` may be called at any time, also after it has ended.
    std::function<int(Send send, std::function<void()> close)> onOpen;
    std::function<void(int id, std::string data, bool isBinary)> onMessage;
    std::function<void(int id)> onClose;
    /// Called ten times a second. Returning false ends `Run`, as do SIGINT and SIGTERM.
    std::function<bool()> onTick;

    /// Port 0 picks a free one. Throws if the port is taken.
    void Run(int port, const std::string& webSocketPath) const;
};
