#include "server/core/TeamChannel.h"

#include "protocol/core/socket/genericMessage.pb.h"
#include "server/core/Feature.h"

namespace StandIn {
namespace {

using namespace Tessar::Protobuf::Socket::Messages;
using nlohmann::json;

constexpr int PingInterval = 25'000, PingTimeout = 20'000;  // milliseconds

// The first digit is the transport's packet type, the second that of Socket.IO.
const std::string Handshake = "0", Ping = "2", Connect = "40", Leave = "41", ConnectError = "44", BinaryEvent = "451-";
const std::string TeamNamespace = "/team,";

std::string Session(int id) { return json{{"sid", "session" + std::to_string(id)}}.dump(); }

std::string EventStart(const std::string& event) { return BinaryEvent + TeamNamespace + "[\"" + event + "\","; }

void Emit(const TeamChannel::Peer& peer, const std::string& event, std::string bytes) {
    peer.send(EventStart(event) + R"({"_placeholder":true,"num":0}])", false);
    peer.send(std::move(bytes), true);
}

}  // namespace

std::string TeamChannel::IssueToken(int64_t userId, int64_t teamId) {
    std::erase_if(_tickets, [&](const auto& entry) { return entry.second.userId == userId; });
    const std::string token = _server.MakeToken();
    _tickets[token] = {userId, teamId};
    return token;
}

std::set<int64_t> TeamChannel::Online(int64_t teamId) const {
    std::set<int64_t> users;
    for (const auto& [id, connection] : _connections)
        if (connection.isInTeam && connection.ticket->teamId == teamId) users.insert(connection.ticket->userId);
    return users;
}

void TeamChannel::Notify(int64_t userId, int type, const std::string& data) {
    GenericMessage frame;
    frame.set_type(MessageTypes(type));
    frame.set_data(data);
    for (const auto& [id, connection] : _connections)
        if (connection.isInTeam && connection.ticket->userId == userId)
            Emit(connection.peer, "server-notification", Protocol::Encode(frame));
}

void TeamChannel::Disconnect(int64_t userId) {
    std::vector<int> ids;
    for (const auto& [id, connection] : _connections)
        if (connection.ticket && connection.ticket->userId == userId) ids.push_back(id);
    for (const int id : ids) Drop(id);
}

int TeamChannel::Open(Peer peer) {
    const int id = ++_lastId;
    const json handshake = {{"sid", "line" + std::to_string(id)},
                            {"upgrades", json::array()},
                            {"pingInterval", PingInterval},
                            {"pingTimeout", PingTimeout}};
    peer.send(Handshake + handshake.dump(), false);
    _connections[id] = {.peer = std::move(peer), .nextPingTime = _server.NowInMilliseconds() + PingInterval};
    return id;
}

void TeamChannel::Receive(int connectionId, const std::string& data, bool isBinary) {
    const auto found = _connections.find(connectionId);
    if (found == _connections.end()) return;
    Connection& connection = found->second;
    if (isBinary) {
        if (!std::exchange(connection.expectsRequest, false)) return;
        Player* const player = _server.FindPlayer(connection.ticket->userId);
        return player ? AnswerRequest(connectionId, *player, data) : Drop(connectionId);
    }
    if (data.starts_with(Connect + TeamNamespace)) return ConnectTeam(connectionId, connection);
    if (data.starts_with(Connect)) return ConnectRoot(connectionId, connection, data.substr(Connect.size()));
    if (data.starts_with(Leave)) return Drop(connectionId);
    if (data.starts_with(EventStart("client-request"))) connection.expectsRequest = connection.isInTeam;
}

void TeamChannel::ConnectRoot(int id, Connection& connection, const std::string& payload) {
    if (connection.ticket) return;
    json authentication = json::parse(payload, nullptr, false);
    const bool hasToken = authentication.is_object() && authentication["token"].is_string();
    const auto entry = _tickets.extract(hasToken ? authentication["token"].get<std::string>() : "");

    const auto fault = _server.TakeFault(entry ? entry.mapped().userId : 0, [](const Fault& candidate) {
        return candidate.kind == Fault::ChannelRefused || candidate.kind == Fault::ChannelConnectIgnored;
    });
    if (fault && fault->kind == Fault::ChannelConnectIgnored) return;
    if (fault || !entry || authentication["team_id"] != entry.mapped().teamId) {
        const json error = {{"message", "Not authorized"}, {"data", {{"code", 1}, {"message", "Not authorized"}}}};
        return connection.peer.send(ConnectError + error.dump(), false);
    }
    connection.ticket = entry.mapped();
    connection.peer.send(Connect + Session(id), false);
}

// The game shows its token again here, but the root namespace has used it up.
void TeamChannel::ConnectTeam(int id, Connection& connection) {
    Player* const player = connection.ticket ? _server.FindPlayer(connection.ticket->userId) : nullptr;
    if (!player || std::exchange(connection.isInTeam, true)) return;
    connection.peer.send(Connect + TeamNamespace + Session(id), false);
    const int64_t teamId = connection.ticket->teamId;
    _server.ForEachFeature([&](Feature& feature) { feature.OnChannelOpened(*player, teamId); });
}

void TeamChannel::AnswerRequest(int id, Player& player, const std::string& bytes) {
    const auto frame = Protocol::Decode<GenericMessage>(bytes);
    const MessageTypes replyType = frame ? Protocol::ReplyTypeOf(frame->type()) : UNPARSED_MSG;
    if (replyType == UNPARSED_MSG) return;
    const Server::Message *emptyRequest = Protocol::PayloadOf(frame->type()),
                          *emptyReply = Protocol::PayloadOf(replyType);
    const std::unique_ptr<Server::Message> request(emptyRequest->New()), reply(emptyReply->New());
    if (!Protocol::DecodeInto(*request, frame->data())) return;
    _server.AddRecord({player.id, Path, emptyRequest, frame->data()});

    const auto fault = _server.TakeFault(player.id, [&](const Fault& candidate) {
        if (candidate.message) return candidate.message == emptyRequest || candidate.message == emptyReply;
        return candidate.kind == Fault::ChannelDropped || candidate.kind == Fault::ChannelWrongType;
    });
    const auto has = [&](Fault::Kind kind) { return fault && fault->kind == kind; };
    if (has(Fault::ChannelDropped)) return Drop(id);
    if (has(Fault::Silence)) return;
    if (!has(Fault::ResultCode) && !has(Fault::ChannelWrongType)) _server.RunRow(player, *request, reply.get());
    if (has(Fault::AnswerEdited)) fault->edit(*reply);

    GenericMessage answer;
    answer.set_id(frame->id());
    answer.set_type(has(Fault::ChannelWrongType) ? frame->type() : replyType);
    answer.set_resultcode(has(Fault::ResultCode) ? fault->code : 0);
    answer.set_data(has(Fault::GarbageData) ? Fault::Garbage() : Protocol::Encode(*reply));
    SendReply(id, fault, Protocol::Encode(answer));
}

void TeamChannel::SendReply(int id, const std::optional<Fault>& fault, std::string frame) {
    if (!_connections.contains(id)) return;  // the row may have closed it
    Connection& connection = _connections.at(id);
    if (fault) {
        switch (fault->kind) {
            case Fault::ReplyLost:
            case Fault::AnswerMissing: return;
            case Fault::ReplyLate:
                return connection.lateReplies.push_back(
                    {_server.NowInMilliseconds() + int64_t(fault->seconds * 1000), std::move(frame)});
            case Fault::GarbageBody: frame = Fault::Garbage(); break;
            case Fault::CutBody: frame.pop_back(); break;
            case Fault::AnswerDoubled: Emit(connection.peer, "server-response", frame); break;
            default: break;
        }
    }
    Emit(connection.peer, "server-response", std::move(frame));
}

void TeamChannel::Drop(int id) {
    if (const auto found = _connections.find(id); found != _connections.end()) found->second.peer.close();
    Close(id);
}

void TeamChannel::Close(int connectionId) {
    const auto entry = _connections.extract(connectionId);
    if (!entry || !entry.mapped().isInTeam) return;
    const Ticket ticket = *entry.mapped().ticket;
    if (Player* const player = _server.FindPlayer(ticket.userId))
        _server.ForEachFeature([&](Feature& feature) { feature.OnChannelClosed(*player, ticket.teamId); });
}

void TeamChannel::Advance() {
    const int64_t now = _server.NowInMilliseconds();
    for (auto& [id, connection] : _connections) {
        const auto isDue = [now](const auto& late) { return late.first <= now; };
        for (const auto& late : connection.lateReplies)
            if (isDue(late)) Emit(connection.peer, "server-response", late.second);
        std::erase_if(connection.lateReplies, isDue);
        if (now < connection.nextPingTime) continue;
        connection.nextPingTime = now + PingInterval;
        connection.peer.send(Ping, false);
    }
}

}  // namespace StandIn
