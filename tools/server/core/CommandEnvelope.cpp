#include "server/core/CommandEnvelope.h"

#include "protocol/core/loginRequestMessage.pb.h"
#include "protocol/core/pingResponseMessage.pb.h"
#include "server/core/Feature.h"

namespace StandIn {

using namespace Tessar::Protobuf::Messages;

static bool Concerns(const Fault& fault, MessageTypes type) {
    return !fault.message || fault.message == Protocol::PayloadOf(type) ||
           fault.message == Protocol::PayloadOf(Protocol::ReplyTypeOf(type));
}

PlainAnswer AnswerDespite(const std::optional<Fault>& fault, const std::function<PlainAnswer()>& answer) {
    if (!fault) return answer();
    if (fault->kind == Fault::NoConnection) return {.delivery = PlainAnswer::Delivery::ConnectionFails};
    if (fault->kind == Fault::Silence) return {.delivery = PlainAnswer::Delivery::Never};
    if (fault->kind == Fault::HttpError) return {.status = 500};

    PlainAnswer result = answer();
    if (fault->kind == Fault::ReplyLost) result.delivery = PlainAnswer::Delivery::Never;
    if (fault->kind == Fault::ReplyLate) result.delay = fault->seconds;
    if (fault->kind == Fault::GarbageBody) result.body = Fault::Garbage();
    if (fault->kind == Fault::CutBody && !result.body.empty()) result.body.pop_back();
    return result;
}

PlainAnswer CommandEnvelope::Answer(const PlainRequest& http) {
    const bool isDecoded = Decode(http);
    const auto fault = _fault =
        _server.TakeFault(_request.user().userid(), [this](const Fault& candidate) { return Fits(candidate); });
    return AnswerDespite(fault, [&] {
        _response.set_resultcode(isDecoded ? Run() : RESULT_FAIL_PARSE_ERROR);
        return PlainAnswer{.body = Protocol::Encode(_response)};
    });
}

bool CommandEnvelope::Decode(const PlainRequest& http) {
    if (!Protocol::DecodeInto(_request, http.body)) return false;
    for (const GenericMessage& command : _request.messages()) {
        const Server::Message* const empty = Protocol::PayloadOf(command.type());
        const auto& payload = _payloads.emplace_back(empty ? empty->New() : nullptr);
        if (payload && !Protocol::DecodeInto(*payload, command.data())) return false;
        _server.AddRecord({_request.user().userid(), http.target, empty, command.data()});
    }
    return true;
}

bool CommandEnvelope::Holds(MessageTypes type) const {
    return std::ranges::count(_request.messages(), type, &GenericMessage::type) > 0;
}

bool CommandEnvelope::Fits(const Fault& fault) const {
    const auto isConcerned = [&](const GenericMessage& command) { return Concerns(fault, command.type()); };
    return fault.path.empty() && fault.kind < Fault::ChannelRefused &&
           std::ranges::any_of(_request.messages(), isConcerned);
}

ResultCodes CommandEnvelope::Run() {
    if (_fault && _fault->kind == Fault::ResultCode) return ResultCodes(_fault->code);
    DamageSession();

    const bool isLogin = _request.messages_size() == 1 && Holds(LOGIN_MSG) && _request.user().userid() == 0;
    Player* const player = isLogin ? LogIn() : _server.FindPlayer(_request.user().userid());
    if (const ResultCodes refusal = isLogin ? RESULT_SUCCESS : CheckSession(player)) return refusal;

    for (int i = 0; i < _request.messages_size(); ++i) RunCommand(*player, _request.messages(i), _payloads[i].get());
    // The game would store any other value for user 0.
    _response.set_syncid(isLogin ? -1 : player->syncId);
    return RESULT_SUCCESS;
}

Player* CommandEnvelope::LogIn() {
    const std::string& loginId = static_cast<LoginRequestMessage&>(*_payloads[0]).autologinid();
    // Independent of the seed and the state, so that a wiped server gives the game the id that its save already has.
    SeededRandom ids(0, loginId);
    for (;;) {
        const int64_t id = ids.Between(Player::FirstId, INT32_MAX);
        const auto [entry, isNew] = _server.Players().try_emplace(id, Player{{.id = id}, loginId});
        if (entry->second.loginId == loginId) return &entry->second;
    }
}

void CommandEnvelope::DamageSession() {
    Player* const player = _server.FindPlayer(_request.user().userid());
    if (!_fault || !player) return;
    if (_fault->kind == Fault::TokenRevoked) player->token.clear();
    if (_fault->kind == Fault::OutOfSync) {
        player->deviceId = _fault->data.empty() ? "another device" : _fault->data;
        player->syncId = std::max(player->syncId, _request.syncid());
    }
    if (_fault->kind == Fault::UserForgotten) {
        _server.ForEachFeature([&](Feature& feature) { feature.OnPlayerForgotten(*player); });
        _server.Players().erase(_request.user().userid());
    }
}

ResultCodes CommandEnvelope::CheckSession(Player* player) {
    if (!player) return RESULT_NO_SUCH_USER;
    if (player->token.empty() || player->token != _request.user().token()) return RESULT_INVALID_TOKEN;
    if (player->syncId == _request.syncid()) player->confirmedSyncId = player->syncId;
    if (Holds(SYNC_FULL_MSG)) {
        player->deviceId = _request.deviceid();
        player->syncId = std::max(player->syncId, _request.syncid()) + 1;
        return RESULT_SUCCESS;
    }
    if (player->deviceId.empty()) {
        player->deviceId = _request.deviceid();
        player->syncId = _request.syncid();
    }
    if (player->deviceId != _request.deviceid() || player->syncId != _request.syncid()) {
        _response.set_syncid(player->syncId);
        _response.set_lastdeviceid(player->deviceId);
        return RESULT_OUT_OF_SYNC;
    }
    return RESULT_SUCCESS;
}

void CommandEnvelope::RunCommand(Player& player, const GenericMessage& command, Server::Message* request) {
    const MessageTypes replyType = Protocol::ReplyTypeOf(command.type());
    const Server::Message* const empty = Protocol::PayloadOf(replyType);
    const std::unique_ptr<Server::Message> reply(empty ? empty->New() : nullptr);
    if (request) _server.RunRow(player, *request, reply.get());
    // In any other ping the name would overwrite a change that the game has not sent yet.
    if (command.type() == PING_MSG && Holds(SYNC_FULL_MSG))
        static_cast<PingResponseMessage&>(*reply).set_nickname(player.name);

    // These faults hit one answer only.
    const std::optional<Fault> fault =
        _fault && Concerns(*_fault, command.type()) ? std::exchange(_fault, std::nullopt) : std::nullopt;
    const auto has = [&](Fault::Kind kind) { return fault && fault->kind == kind; };
    if (has(Fault::AnswerMissing)) return;
    if (has(Fault::AnswerEdited) && reply) fault->edit(*reply);

    GenericMessage& answer = *_response.add_messages();
    answer.set_id(command.id());
    answer.set_type(replyType);
    answer.set_data(has(Fault::GarbageData) ? Fault::Garbage() : reply ? Protocol::Encode(*reply) : "");
    if (has(Fault::AnswerDoubled)) *_response.add_messages() = answer;
}

}  // namespace StandIn
