#pragma once

#include <nlohmann/json_fwd.hpp>

#include "server/core/Server.h"

namespace StandIn {

/// The server's rules and state for one feature of the game. A subclass adds its rows in its constructor and is
/// registered with `REGISTER_FEATURE`; every server then has one of it. See the README for an example.
class Feature {
public:
    explicit Feature(Server& owner) : server(owner) {}
    Feature(const Feature&) = delete;
    virtual ~Feature() = default;

    /// Called about once a second, so that simulated players can act. The clock may have jumped by days.
    virtual void Advance() {}
    /// A player has joined or left the team namespace of the channel.
    virtual void OnChannelOpened(Player& player, int64_t teamId) {}
    virtual void OnChannelClosed(Player& player, int64_t teamId) {}
    /// The player is about to be erased, by the fault `UserForgotten`.
    virtual void OnPlayerForgotten(const Player& player) {}

protected:
    /// Answers a command or a request on the channel; the types of the row's parameters say which.
    template <class Self, class Request, class Reply> void On(void (Self::*row)(Player&, const Request&, Reply&)) {
        server.AddRow(Protocol::Payload<Request>::Empty(), [this, row](Player& player, auto& request, auto* reply) {
            (static_cast<Self*>(this)->*row)(player, Protocol::Payload<Request>::From(request),
                                             Protocol::Payload<Reply>::From(*reply));
        });
    }
    /// Answers plain HTTP requests whose path starts with `path`. The longest match wins.
    template <class Self> void OnPath(std::string path, PlainAnswer (Self::*row)(const PlainRequest&)) {
        server.AddPath(std::move(path), std::bind_front(row, static_cast<Self*>(this)));
    }
    /// Keeps a member in the state file under `key`. Defined in "server/core/Persist.h".
    template <class T> void Persist(std::string key, T& member);

    Server& server;
};

}  // namespace StandIn

/// In the feature's source file, inside namespace `StandIn`.
#define REGISTER_FEATURE(T) static const bool isRegistered##T = Server::Register<T>()
