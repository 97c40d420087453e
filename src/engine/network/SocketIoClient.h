#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/util/Json.h"

/// A Socket.IO client (revision 5) over WebSocket, without acknowledgements. It never reconnects by itself. Handlers
/// run on the main thread and may close or destroy the client; destroying it closes the connection without any event.
///
/// Besides the server's named events, each namespace has "connect" (with `sid`), "disconnect" and "connect_error" (with
/// `message`, and the server's `data`). The root also has "connect_timeout", and "error" for a breach of the protocol.
class SocketIoClient {
public:
    struct Options {
        std::string address;        // http or https, with the server's path and perhaps a query
        float connectTimeout = 10;  // seconds until the server must have answered for every namespace
        /// Returns what a namespace's connect packet carries. All are asked before the first "connect" is delivered.
        std::function<Json(const std::string& space)> authentication;
    };
    /// The first argument of an event.
    struct Argument {
        Json json;
        std::optional<std::string> bytes;  // instead of `json`, if it is binary
    };
    using Handler = std::function<void(const Argument&)>;

    explicit SocketIoClient(Options options);
    SocketIoClient(const SocketIoClient&) = delete;
    ~SocketIoClient();

    /// `Connect` joins the root and every namespace that has a handler.
    void On(const std::string& space, const std::string& event, Handler handler);

    /// Does nothing while connecting or connected.
    void Connect();
    /// Raises "disconnect" inside the call for each connected namespace, the root first.
    void Close();
    /// Dropped unless the namespace is connected.
    void Emit(const std::string& space, const std::string& event, Argument argument);

private:
    class Session;
    std::shared_ptr<Session> _session;
};
