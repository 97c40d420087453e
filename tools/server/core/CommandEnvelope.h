#pragma once

#include "protocol/core/request.pb.h"
#include "protocol/core/response.pb.h"
#include "server/core/Server.h"

namespace StandIn {

/// Applies the faults that any HTTP request can have. `answer` is called only if the request gets through.
PlainAnswer AnswerDespite(const std::optional<Fault>& fault, const std::function<PlainAnswer()>& answer);

/// Handles one request of commands: checks the session, then runs the commands in order.
class CommandEnvelope {
public:
    explicit CommandEnvelope(Server& server) : _server(server) {}

    PlainAnswer Answer(const PlainRequest& http);

private:
    using ResultCodes = Tessar::Protobuf::Messages::ResultCodes;
    using GenericMessage = Tessar::Protobuf::Messages::GenericMessage;

    bool Decode(const PlainRequest& http);
    bool Holds(Tessar::Protobuf::Messages::MessageTypes type) const;
    bool Fits(const Fault& fault) const;
    ResultCodes Run();
    Player* LogIn();
    void DamageSession();
    ResultCodes CheckSession(Player* player);
    void RunCommand(Player& player, const GenericMessage& command, Server::Message* request);

    Server& _server;
    Tessar::Protobuf::Messages::Request _request;
    std::vector<std::unique_ptr<Server::Message>> _payloads;  // one per command; null for an unknown type
    std::optional<Fault> _fault;
    Tessar::Protobuf::Messages::Response _response;
};

}  // namespace StandIn
