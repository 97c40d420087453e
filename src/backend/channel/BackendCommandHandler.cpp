/*
 * Turns a command group into one protobuf request, posts it and spreads the response over the
 * commands. `SendRequest` starts the exchange, and the HTTP callback continues in
 * `OnRequestFinished`, which fails the group or has the body decoded. The result code then decides
 * whether the commands end here or the group goes to `TessarBackendService`. `_cancelled` is
 * shared by these steps: once it is set, a late response is dropped.
 */
#include "backend/channel/BackendCommandHandler.h"

#include "app/log/Attempt.h"
#include "backend/channel/BackendService.h"
#include "backend/channel/ReplyReason.h"
#include "backend/channel/TessarBackendService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "engine/network/Http.h"
#include "engine/util/Unicode.h"
#include "protocol/MessageCodec.h"
#include "protocol/MessageText.h"
#include "protocol/core/request.pb.h"
#include "protocol/core/response.pb.h"

static constexpr const char* ContentType = "application/x-protobuf";
static constexpr const char* ForcedLeagueUpdateDeviceId = "forcedclupdate";

// Asked only after `IsSuccess` was false, so `Finished` stands for an exchange that completed with
// an unsuccessful answer. The last return covers values outside the listed states.
static ReplyReason FailureReasonOf(HttpResponse::State state) {
    switch (state) {
        case HttpResponse::State::Finished: return ReplyReason::UnsuccessfulReplyError;
        case HttpResponse::State::Error: return ReplyReason::HttpError;
        case HttpResponse::State::Aborted: return ReplyReason::HttpAborted;
        case HttpResponse::State::ConnectionTimedOut: return ReplyReason::HttpConnectionTimeout;
        case HttpResponse::State::TimedOut: return ReplyReason::HttpTimeout;
    }
    return ReplyReason::HttpDefaultError;
}

void BackendCommandHandler::SendRequest() {
    int id = 0;
    // Numbers the commands afresh for each request, as answers are matched by this id. Three
    // commands get 1, 2 and 3, so an answer with id 0 matches none of them.
    for (const auto& command : _commandGroup.Commands) command->Id = ++id;
    try {
        HttpRequest request{
            .method = HttpRequest::Method::Post,
            .address = BackendService::BaseUri() + BackendService::GetCommandApi(_commandGroup.TimeoutInSeconds),
            .headers = {{"Accept", ContentType}, {"Content-Type", ContentType}},
            .body = SerializeCommands(),
            .connectTimeout = BackendService::ConnectTimeoutInSeconds,
            .timeout = float(_commandGroup.TimeoutInSeconds)};
        LogManager::LogInfo(LogTag::Backend,
                            Format("Request with no:{0} is sent. Commands: {1}", _requestNo, GetCommandNames()));
        // The callback holds only a weak pointer, so a handler that has been released ignores its
        // response. While it runs, `self` keeps the handler alive, because `ReplyReceived` drops
        // the service's own reference halfway through.
        Http::Send(std::move(request), [weak = weak_from_this()](HttpResponse response) {
            if (const auto self = weak.lock()) self->OnRequestFinished(response);
        });
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::Backend,
                             Format("Exception on preparing request no:{0}. message: {1}, trace: {2}, commands: {3}",
                                    _requestNo, std::string(e.what()), "", GetCommandNames()));
        // Frees the slot before the commands fail, so that a request sent from a failure callback
        // goes out at once instead of waiting in the queue. One command that throws while it is
        // being serialized brings the whole group here.
        BackendService::Instance().ReplyCancelled(*this);
        FailCommands(ReplyReason::HttpAborted);
    }
}

void BackendCommandHandler::FailCommands(ReplyReason reason) {
    // Set before the commands fail, so that a response arriving later cannot end them a second
    // time.
    _cancelled = true;
    _commandGroup.FailCommands(reason);
}

std::string BackendCommandHandler::SerializeCommands() {
    UserService& user = UserService::Instance();
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    // Kept as it was sent, because the current user may be another one by the time an
    // authentication failure is logged.
    _userId = user.UserId();

    Messages::Request request;
    request.mutable_user()->set_userid(_userId);
    request.mutable_user()->set_token(user.Token());
    request.set_syncid(properties.SyncId());
    request.set_deviceid(properties.DeviceId());
    for (const auto& command : _commandGroup.Commands) *request.add_messages() = command->CreateBackendGenericMessage();
    return Protocol::Encode(request);
}

std::string BackendCommandHandler::GetCommandNames() const {
    std::string names;
    for (const auto& command : _commandGroup.Commands) {
        if (!names.empty()) names += ',';
        names += std::to_string(command->Id) + "-" + Protocol::LogName(command->MessageType());
    }
    return names;
}

void BackendCommandHandler::OnRequestFinished(const HttpResponse& response) {
    // The commands of a request that timed out or was cleared from the queue have already failed.
    // Going on would end them twice and apply an outdated reply.
    if (_cancelled) return;
    // The slot is freed first, so that what a reply sends goes out at once.
    BackendService::Instance().ReplyReceived(*this);

    const bool isFinished = response.state == HttpResponse::State::Finished;
    LogManager::LogInfo(LogTag::Backend,
                        Format("Request with no:{0} is finished. State: {1}, IsSuccess: {2}", _requestNo,
                               EnumName(response.state), isFinished ? Format("{0}", response.IsSuccess()) : ""));
    if (response.IsSuccess()) return ProcessHTTPResponse(response.body);
    if (response.state == HttpResponse::State::Error)
        LogManager::LogWarning(LogTag::Backend, "Exception: " + response.error + ", trace: ");
    FailCommands(FailureReasonOf(response.state));
}

void BackendCommandHandler::ProcessHTTPResponse(const std::string& body) {
    const auto response = Protocol::Decode<Messages::Response>(body);
    if (!response) {
        LogManager::LogError(LogTag::Backend, Format("Response couldn't be read! Request no: {0}", _requestNo));
        return FailCommands(ReplyReason::UnsuccessfulReplyError);
    }
    // Only `Success` reads the individual answers. The authentication and sync cases pass the
    // whole group to the session and end no command in this class, while an unexpected code fails
    // them all.
    switch (Protocol::OutcomeOf(response->resultcode())) {
        case Protocol::RequestOutcome::Success:
            TessarBackendService::Instance().OnRequestAccepted(_commandGroup);
            // An empty body reads as a success with sync id 0, so a response without any answer is not trusted.
            if (UpdateCommandsWithReplies(*response))
                Attempt(LogTag::Backend, "Storing the sync id", [&] { StoreSyncId(response->syncid()); });
            // Comes after the sync id is stored, because a reply handler may send a new request at
            // once, and `SerializeCommands` puts the stored id into it. A failure to store the id
            // does not keep the commands from ending.
            return EndCommands();
        case Protocol::RequestOutcome::AuthenticationFailure: return AuthenticationFailure();
        case Protocol::RequestOutcome::OutOfSync: return FullSyncNeeded(*response);
        case Protocol::RequestOutcome::Unexpected:
            LogManager::LogError(LogTag::Debug, "Unexpected result code " + Protocol::LogName(response->resultcode()));
            return FailCommands(ReplyReason::UnsuccessfulReplyError);
    }
}

// Matches by id, so the order of the answers does not matter. With commands 1 and 2 and two
// answers that both have id 1, command 1 takes the second answer and command 2 gets none. Command
// 2 is only logged here; it fails later in `OnSuccess`, because it holds no reply.
bool BackendCommandHandler::UpdateCommandsWithReplies(const Messages::Response& response) {
    const auto& answers = response.messages();
    bool isAnswered = false;
    for (const auto& command : _commandGroup.Commands) {
        // Of several answers with one id, the last counts.
        const auto answer = std::find_if(answers.rbegin(), answers.rend(),
                                         [&](const auto& candidate) { return candidate.id() == command->Id; });
        isAnswered |= answer != answers.rend();
        if (answer != answers.rend())
            command->PopulateReply(*answer);
        else
            LogManager::LogError(LogTag::Backend,
                                 Format("Reply couldn't be found in response! Request no: {0}, type: {1}", _requestNo,
                                        Protocol::LogName(command->MessageType())));
    }
    return isAnswered;
}

void BackendCommandHandler::StoreSyncId(int syncId) const {
    // A negative id leaves the stored one as it is.
    if (syncId < 0) return;
    for (const auto& command : _commandGroup.Commands)
        if (command->TakeSyncId(syncId)) return;

    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    if (properties.SyncId() != syncId) properties.SetSyncId(syncId);
}

void BackendCommandHandler::EndCommands() const {
    for (const auto& command : _commandGroup.Commands) {
        // Both checks are made just before each command ends, not once for the group, since the
        // reply of an earlier command can change the user or scope, or cancel a later command.
        if (command->IsCancelled())
            LogManager::LogWarning(LogTag::Backend, Format("Command is cancelled. Id: {0}, Type: {1}", command->Id,
                                                           Protocol::LogName(command->MessageType())));
        else if (command->CheckBounds())
            command->OnSuccess();
        else
            command->Fail(ReplyReason::BoundError);
    }
}

void BackendCommandHandler::FullSyncNeeded(const Messages::Response& response) {
    TessarBackendService& session = TessarBackendService::Instance();
    // The constant must stay in lower case, because only the received id is converted. The flag is
    // set before the full sync is requested, so that it already holds during that call.
    if (ToLower(response.lastdeviceid()) == ForcedLeagueUpdateDeviceId) session.IsForcedRefreshForCL = true;
    LogManager::LogWarning(LogTag::Backend, Format("Full sync needed! Client Sync Id: {0} Backend Sync Id: {1}",
                                                   UserPropertiesDao::Instance().SyncId(), response.syncid()));
    session.RequestFullSync(_commandGroup);
}

void BackendCommandHandler::AuthenticationFailure() {
    LogManager::LogError(LogTag::Backend,
                         Format("Authentication failed because of a wrong user id or token. User id: {0}", _userId));
    TessarBackendService::Instance().SignOut(_commandGroup);
}
