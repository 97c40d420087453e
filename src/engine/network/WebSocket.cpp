#include "engine/network/WebSocket.h"

#include <atomic>

#include "engine/core/World.h"
#include "engine/network/BeastWebSocket.h"

namespace {

WebSocket::StandIn standIn;
const EngineReset reset([] {
    standIn = nullptr;
    WaitForBeastWebSockets();
});

/// Carries what a connection reports, from any thread, to a listener on the main thread.
class Relay final : public WebSocket {
public:
    Relay(const Url& url, Listener listener) : _listener(std::make_shared<Listener>(std::move(listener))) {
        const std::weak_ptr<Listener> target = _listener;
        const auto onClosed = [target](std::string reason) {
            Post([target, reason = std::move(reason)] {
                if (const auto listener = target.lock()) listener->onClosed(reason);
            });
        };
        // The counter is shared, as posted calls can outlive the Relay; it grows here and shrinks
        // when the main thread takes the message.
        const auto onMessage = [target, onClosed, waiting = std::make_shared<std::atomic<size_t>>()](Message message) {
            if (*waiting > MaxWaitingBytes) return;  // reported already
            const size_t size = message.data.size() + BytesPerMessage;
            if ((*waiting += size) > MaxWaitingBytes) return onClosed("The server sends faster than the game reads.");
            Post([target, waiting, size, message = std::move(message)]() mutable {
                *waiting -= size;
                // The locked pointer keeps the listener alive even if the call destroys the Relay.
                if (const auto listener = target.lock()) listener->onMessage(std::move(message));
            });
        };
        if (!url.IsAllowed())
            onClosed("An unencrypted connection is allowed only on loopback.");
        else
            _connection =
                standIn ? standIn(url, {onMessage, onClosed}) : OpenBeastWebSocket(url, {onMessage, onClosed});
    }

    void Send(Message message) override {
        // Null after a refused address; such messages are dropped.
        if (_connection) _connection->Send(std::move(message));
    }

private:
    // Messages pile up while the game is paused.
    static constexpr size_t MaxWaitingBytes = 32 << 20;
    // Counted on top of the data, so that tiny messages reach the limit too: 131072 empty ones
    // fill the 32 MiB.
    static constexpr size_t BytesPerMessage = 256;

    std::shared_ptr<Listener> _listener;
    std::unique_ptr<WebSocket> _connection;
};

}  // namespace

std::unique_ptr<WebSocket> WebSocket::Open(const Url& url, Listener listener) {
    return std::make_unique<Relay>(url, std::move(listener));
}

void WebSocket::SetStandIn(StandIn replacement) { standIn = std::move(replacement); }
