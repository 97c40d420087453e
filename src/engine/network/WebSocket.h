#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/network/Url.h"

/// One WebSocket connection. Destroying it sends what is queued, closes it, and delivers nothing more.
class WebSocket {
public:
    struct Message {
        std::string data;
        bool isBinary = false;
    };
    struct Listener {
        std::function<void(Message)> onMessage;
        /// The connection could not be made or has ended.
        std::function<void(std::string reason)> onClosed;
    };

    /// Connects in the background. The listener is called in the inbox phase, never inside this call.
    static std::unique_ptr<WebSocket> Open(const Url& url, Listener listener);
    virtual ~WebSocket() = default;

    virtual void Send(Message message) = 0;

    /// Replaces the network until the engine ends. The stand-in may call the listener at any time; the calls are passed
    /// on in the next inbox phase.
    using StandIn = std::function<std::unique_ptr<WebSocket>(const Url& url, Listener listener)>;
    static void SetStandIn(StandIn standIn);
};
