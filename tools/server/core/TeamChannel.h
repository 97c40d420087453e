#pragma once

#include <set>

#include "server/core/Server.h"

namespace StandIn {

/// The server's end of the Socket.IO channel (revision 5), on top of WebSocket messages that a transport carries.
class TeamChannel {
public:
    static constexpr const char* Path = "/socket/";

    /// One WebSocket. The channel calls these at any time; they must not call back into it.
    struct Peer {
        std::function<void(std::string data, bool isBinary)> send;
        std::function<void()> close;
    };

    explicit TeamChannel(Server& server) : _server(server) {}

    // ---- for features ----

    /// Returns a token that opens one connection.
    std::string IssueToken(int64_t userId, int64_t teamId);
    /// The real players who are connected for that team.
    std::set<int64_t> Online(int64_t teamId) const;
    /// Does nothing if the player is not connected.
    template <class Notification> void Notify(int64_t userId, const Notification& notification) {
        Notify(userId, Protocol::Payload<Notification>::Type(), Protocol::Encode(notification));
    }
    void Notify(int64_t userId, int type, const std::string& data);
    /// Drops the player's connections.
    void Disconnect(int64_t userId);

    // ---- for the transport ----

    /// Returns the id of the connection. Ids of connections that have ended are ignored.
    int Open(Peer peer);
    void Receive(int connectionId, const std::string& data, bool isBinary);
    void Close(int connectionId);
    void Advance();

private:
    struct Ticket {
        int64_t userId = 0;
        int64_t teamId = 0;
    };
    struct Connection {
        Peer peer;
        std::optional<Ticket> ticket;  // set once the root namespace is connected
        bool isInTeam = false;
        bool expectsRequest = false;                               // the next binary message is a request
        int64_t nextPingTime = 0;                                  // milliseconds
        std::vector<std::pair<int64_t, std::string>> lateReplies;  // with the time at which each is due
    };

    void ConnectRoot(int id, Connection& connection, const std::string& payload);
    void ConnectTeam(int id, Connection& connection);
    void AnswerRequest(int id, Player& player, const std::string& bytes);
    void SendReply(int id, const std::optional<Fault>& fault, std::string frame);
    void Drop(int id);

    Server& _server;
    std::map<std::string, Ticket> _tickets;  // by token
    std::map<int, Connection> _connections;
    int _lastId = 0;
};

}  // namespace StandIn
